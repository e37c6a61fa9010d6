namespace Fieldmark.Client.Kit;

/// <summary>Shows the chosen one of some values, and all of them in a list when it is pressed.</summary>
public sealed class Dropdown : Component
{
    const float OptionHeight = 80, LongestList = 800, Gap = 8;

    readonly Label _label;
    readonly Shape _caret;
    readonly Box _box;
    readonly Button _button;
    IReadOnlyList<string> _options = [];
    SceneObject? _list;
    int _selected = -1;

    public Dropdown()
    {
        _label = Plain("", Letters.Condensed(38)).Fill(new Insets(26, 0, 76, 0));
        _label.Wrap = false;
        _caret = Icon("caret-down", 36, Palette.Quiet).Centred(36, 36, 1, 0.5f, -44);
        _box = new Box { Colour = Palette.Ink, Radius = 24 };
        _button = new Button();
        this.And(_box).And(_button).And(new ButtonAudio()).And(new PressLook()).Children(_label, _caret);
        _button.Clicked += Open;
    }

    /// <summary>Ready texts. Setting them keeps the chosen place, where there still is one, and tells nobody.</summary>
    public IReadOnlyList<string> Options
    {
        get => _options;
        set
        {
            _options = value;
            SetWithoutNotify(Math.Min(_selected, value.Count - 1));
        }
    }

    /// <summary>-1 for none.</summary>
    public int Selected
    {
        get => _selected;
        set
        {
            if (_selected == value)
                return;
            SetWithoutNotify(value);
            Changed?.Invoke(value);
        }
    }

    /// <summary>Shown while nothing is chosen.</summary>
    public string Hint
    {
        get;
        set
        {
            field = value;
            SetWithoutNotify(_selected);
        }
    } = "";

    /// <summary>A filter that is set stands out from those that let everything through.</summary>
    public bool IsHighlighted
    {
        set
        {
            _box.Colour = value ? Palette.Chalk : Palette.Ink;
            _label.Colour = value ? Palette.Ink : Palette.Chalk;
            _caret.Colour = value ? Palette.Ink : Palette.Quiet;
        }
    }

    public bool Interactable
    {
        get => _button.Interactable;
        set => _button.Interactable = value;
    }

    public bool IsOpen => _list != null;

    public event Action<int>? Changed;

    public void SetWithoutNotify(int selected)
    {
        _selected = selected;
        _label.Text = selected >= 0 && selected < _options.Count ? _options[selected] : Hint;
    }

    public void Close()
    {
        _list?.Destroy();
        _list = null;
    }

    protected override void OnDisable() => Close();

    void Open()
    {
        if (_options.Count == 0 || IsOpen)
            return;
        var field = Object.StageRect;
        var height = Math.Min(_options.Count * OptionHeight + 2 * Gap, LongestList);
        // Below the field if there is room, else above it, and never beyond the stage.
        var top = field.Bottom + Gap + height <= Stage.Height - 32 ? field.Bottom + Gap : Math.Max(32, field.Top - Gap - height);
        var options = new Column().Tall(_options.Count * OptionHeight);
        for (var i = 0; i < _options.Count; i++)
            options.Children(Option(i).Tall(OptionHeight));
        var scroll = new ScrollView { Content = options }.And(new Mask { Radius = 16 }).Blocking().Fill(Gap).Children(options);
        var outside = new Button();
        outside.Clicked += Close;
        // One press of the key closes one thing, and that is what was opened last.
        outside.And(new BackKeyButton());
        _list = outside.Named("Dropdown list").Children(
            new Box
            {
                Colour = Palette.Ink, Radius = 24, Edge = 4, EdgeColour = Palette.Raised, Shadow = new Shadow(0, 12, 40, Palette.Shadow),
            }
                .Blocking().At(field.Left, top, field.Width, height).Children(scroll));
        // On top of everything, wherever the field itself lies.
        Object.Scene!.Add(_list);
        if (_selected > 0)
            scroll.ScrollTo(Axis.Vertical, _selected * OptionHeight - height / 2 + OptionHeight / 2);
    }

    SceneObject Option(int index)
    {
        var chosen = index == _selected;
        var button = new Button().And(new ButtonAudio()).And(new PressLook());
        button.Clicked += () =>
        {
            Close();
            Selected = index;
        };
        var label = Plain(_options[index], Letters.Condensed(38, chosen ? Palette.Ink : Palette.Chalk)).Fill(new Insets(20, 0));
        label.Wrap = false;
        return button.And(new Box { Colour = chosen ? Palette.Chalk : SKColors.Transparent, Radius = 16 }).Children(label);
    }
}
