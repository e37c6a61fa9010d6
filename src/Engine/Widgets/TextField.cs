using System.Globalization;
using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Widgets;

/// <summary>What may be typed into a field.</summary>
public enum ContentType
{
    Standard,
    Integer,
    Alphanumeric,
    EmailAddress,
}

/// <summary>Takes one line of text from the player.</summary>
public sealed class TextField : Widget, ITextTarget, IPointerClick, IDrag, IPotentialDrag
{
    const float Tremble = 24;

    string _text = "";
    int _caret, _anchor;
    bool _editing;
    string _before = "";
    double _blinkFrom;

    /// <summary>A press has chosen the whole text, and a hand that trembles doesn't choose less.</summary>
    bool _hasChosenAll;

    /// <summary>Shows the text; it must not shrink or wrap.</summary>
    public required Label Label { get; init; }

    /// <summary>Shown while there is no text.</summary>
    public SceneObject? Placeholder { get; init; }

    /// <summary>A thin line that stands where the next letter goes.</summary>
    public SceneObject? Caret { get; init; }

    /// <summary>Lies behind the chosen part of the text.</summary>
    public SceneObject? Selection { get; init; }

    public ContentType ContentType { get; set; }

    /// <summary>Longest text in visible characters; 0 for any.</summary>
    public int MaxLength { get; set; }

    /// <summary>Whoever turns to the field wants another text, so the first press chooses all of it. Numbers always do so.</summary>
    public bool IsWrittenAnew { get; set; }

    public string Text
    {
        get => _text;
        set
        {
            if (Put(value))
                Changed?.Invoke(_text);
        }
    }

    public bool IsEditing => _editing;

    /// <summary>Raised with every change.</summary>
    public event Action<string>? Changed;

    /// <summary>Raised when the player is done: with Return, or by turning to something else.</summary>
    public event Action<string>? Ended;

    /// <summary>Raised after <see cref="Ended"/> when the player was done with Return, and so wants what he has typed to be used.</summary>
    public event Action? Confirmed;

    bool ITextTarget.WantsText => _editing;

    SKRect ITextTarget.CaretOnStage => Caret?.StageRect ?? Object.StageRect;

    /// <summary>Changes the text without telling anybody.</summary>
    public void SetWithoutNotify(string text) => Put(text);

    /// <summary>Takes what is typed from now on, as if the player had pressed the field.</summary>
    public void Focus()
    {
        Runtime.Input.Selected = Object;
        Begin();
        Show();
    }

    public override void OnPress(PointerData pointer)
    {
        base.OnPress(pointer);
        if (!CanBeUsed)
            return;
        _hasChosenAll = !_editing && (IsWrittenAnew || ContentType == ContentType.Integer);
        Begin();
        (_anchor, _caret) = _hasChosenAll ? (0, _text.Length) : (IndexAt(pointer), IndexAt(pointer));
        Show();
    }

    public void OnClick(PointerData pointer) { }

    public void OnPotentialDrag(PointerData pointer) => pointer.UsesThreshold = false;

    public void OnDrag(PointerData pointer)
    {
        if (!_editing || _hasChosenAll && Vector2.Distance(pointer.PressPosition, pointer.Position) < Tremble)
            return;
        if (_hasChosenAll)
            _anchor = IndexAt(pointer);
        _hasChosenAll = false;
        _caret = IndexAt(pointer);
        Show();
    }

    public void OnText(string text)
    {
        if (_editing)
            Insert(text);
    }

    public void OnKey(string key)
    {
        if (!_editing)
            return;
        var input = Runtime.Input;
        var control = input.IsDown("Left Ctrl") || input.IsDown("Right Ctrl");
        var command = control || input.IsDown("Left GUI") || input.IsDown("Right GUI");
        var selecting = input.IsDown("Left Shift") || input.IsDown("Right Shift");
        switch (key)
        {
            case "Left" or "Right" when control: Go(NextWord(key == "Left" ? -1 : 1), selecting); break;
            case "Left": Go(command ? 0 : _anchor != _caret && !selecting ? Math.Min(_anchor, _caret) : Step(-1), selecting); break;
            case "Right": Go(
                command ? _text.Length : _anchor != _caret && !selecting ? Math.Max(_anchor, _caret) : Step(1), selecting); break;
            case "Home" or "Up": Go(0, selecting); break;
            case "End" or "Down": Go(_text.Length, selecting); break;
            case "Backspace": Remove(Step(-1)); break;
            case "Delete": Remove(Step(1)); break;
            case "A" when command: (_anchor, _caret) = (0, _text.Length); break;
            case "C" when command && _anchor != _caret: Runtime.Device.Clipboard = Chosen; break;
            case "X" when command && _anchor != _caret:
                Runtime.Device.Clipboard = Chosen;
                Insert("");
                break;
            case "V" when command: Insert(Runtime.Device.Clipboard); break;
            case "Return":
                Runtime.Input.Selected = null;
                Confirmed?.Invoke();
                break;
            case "Escape":
                Text = _before;
                Runtime.Input.Selected = null;
                break;
        }
        if (_editing)
            Show();
    }

    public void OnTurnedFrom() => End();

    protected override void Awake() => Show();

    protected override void OnDisable()
    {
        base.OnDisable();
        End();
    }

    protected override void Update()
    {
        if (_editing && Caret != null)
            Caret.Active = (Runtime.Time.UnscaledNow - _blinkFrom) % 1.06 < 0.53;
    }

    string Chosen => _text[Math.Min(_anchor, _caret)..Math.Max(_anchor, _caret)];

    void Begin()
    {
        if (_editing)
            return;
        (_editing, _before) = (true, _text);
    }

    void End()
    {
        if (!_editing)
            return;
        _editing = false;
        _anchor = _caret;
        Show();
        Ended?.Invoke(_text);
    }

    bool Put(string text)
    {
        text = Allowed(text);
        if (MaxLength > 0)
            text = Cut(text, MaxLength);
        if (_text == text)
            return false;
        _text = text;
        (_caret, _anchor) = (Keep(_caret), Keep(_anchor));
        Show();
        return true;
    }

    /// <summary>The same place in a new text, which may be shorter or have an emoji there.</summary>
    int Keep(int index) => index >= _text.Length ? _text.Length : char.IsLowSurrogate(_text[index]) ? index + 1 : index;

    void Insert(string text)
    {
        var (start, end) = (Math.Min(_anchor, _caret), Math.Max(_anchor, _caret));
        text = Allowed(text);
        if (MaxLength > 0)
            text = Cut(text, MaxLength - LengthOf(_text[..start] + _text[end..]));
        var whole = _text[..start] + text + _text[end..];
        _caret = _anchor = start + text.Length;
        Text = whole;
    }

    void Remove(int to)
    {
        if (_anchor == _caret)
            _anchor = to;
        Insert("");
    }

    void Go(int index, bool selecting)
    {
        _caret = index;
        if (!selecting)
            _anchor = index;
    }

    /// <summary>One visible character on, so that none is ever cut in two.</summary>
    int Step(int direction)
    {
        var starts = StringInfo.ParseCombiningCharacters(_text);
        if (direction > 0)
            return Array.Find(starts, i => i > _caret) is > 0 and var next ? next : _text.Length;
        return Array.FindLast(starts, i => i < _caret);
    }

    /// <summary>Where the next word begins, or the one before.</summary>
    int NextWord(int direction)
    {
        var index = _caret;
        if (direction > 0)
        {
            while (index < _text.Length && !char.IsWhiteSpace(_text[index]))
                index++;
            while (index < _text.Length && char.IsWhiteSpace(_text[index]))
                index++;
            return index;
        }
        while (index > 0 && char.IsWhiteSpace(_text[index - 1]))
            index--;
        while (index > 0 && !char.IsWhiteSpace(_text[index - 1]))
            index--;
        return index;
    }

    string Allowed(string text) => string.Concat(text.Where(c => !char.IsControl(c) && ContentType switch
    {
        ContentType.Integer => char.IsAsciiDigit(c),
        ContentType.Alphanumeric => char.IsAsciiLetterOrDigit(c),
        ContentType.EmailAddress => !char.IsWhiteSpace(c),
        _ => true,
    }));

    /// <summary>Half an emoji would be no text any more, and servers refuse it.</summary>
    static string Cut(string text, int length) =>
        length >= LengthOf(text) ? text : length <= 0 ? "" : new StringInfo(text).SubstringByTextElements(0, length);

    static int LengthOf(string text) => new StringInfo(text).LengthInTextElements;

    int IndexAt(PointerData pointer)
    {
        var point = Label.Object.FromStage(pointer.Position) - Label.TextCorner;
        return Label.Layout.IndexAt(point.X, point.Y);
    }

    void Show()
    {
        Label.IsPlain = true;
        Label.Text = _text;
        if (Placeholder != null)
            Placeholder.Active = _text.Length == 0;
        if (!IsLive || !_editing)
        {
            if (Caret != null)
                Caret.Active = false;
            if (Selection != null)
                Selection.Active = false;
            Move(0);
            return;
        }
        _blinkFrom = Runtime.Time.UnscaledNow;
        float caret = Label.Layout.CaretAt(_caret).X, anchor = Label.Layout.CaretAt(_anchor).X;
        // A long text slides as far as is needed to keep the caret in view, and never shows room behind its end that letters could fill.
        var room = (Label.Object.Parent?.Width ?? Label.Object.Width) - 8;
        var furthest = Math.Min(0, room - Label.Layout.CaretAt(_text.Length).X);
        Move(Math.Clamp(Math.Clamp(Label.Object.Corner.X, -caret, Math.Max(-caret, room - caret)), furthest, 0));
        if (Caret != null)
        {
            Caret.Active = true;
            Caret.Corner = Caret.Corner with { X = Label.Object.Corner.X + caret - Caret.Width / 2 };
        }
        if (Selection == null)
            return;
        Selection.Active = _anchor != _caret;
        Selection.Width = Math.Abs(caret - anchor);
        Selection.Corner = Selection.Corner with { X = Label.Object.Corner.X + Math.Min(caret, anchor) };
    }

    void Move(float x)
    {
        if (Label.Object.Corner.X != x)
            Label.Object.Corner = Label.Object.Corner with { X = x };
    }
}
