using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Localisation;
using Fieldmark.Engine.Text;

namespace Fieldmark.Engine.Widgets;

/// <summary>Shows a text in the room of its object: wrapped, shrunk and cut off as far as it is allowed to be.</summary>
public sealed class Label : Graphic, ILayoutElement
{
    string _text = "";
    LocTextData? _locText;
    TextStyle _style = new();
    TextFit _fit = new();
    bool _plain, _hasColour;
    TextLayout? _layout;
    Vector2 _room;

    /// <summary>A ready text. It may hold markup unless the label is plain.</summary>
    public string Text
    {
        get => _text;
        set
        {
            _locText = null;
            Set(ref _text, value ?? "");
        }
    }

    /// <summary>One of the game's texts; the label follows the selected language. None when a ready text is shown.</summary>
    public LocTextData? LocText
    {
        get => _locText;
        set
        {
            if (_locText.Equals(value))
                return;
            _locText = value;
            if (value == null)
                Set(ref _text, "");
            else if (IsPlaced)
                Localise();
        }
    }

    public TextStyle Style
    {
        get => _style;
        set => Set(ref _style, value);
    }

    /// <summary>For whatever other people wrote: nothing in it is markup.</summary>
    public bool IsPlain
    {
        get => _plain;
        set => Set(ref _plain, value);
    }

    public TextAlign Align
    {
        get => _fit.Align;
        set => Set(ref _fit, _fit with { Align = value });
    }

    /// <summary>Where the text stands in its height: 0 at the top, 0.5 in the middle, 1 at the bottom.</summary>
    public float VerticalAlign { get; set; } = 0.5f;

    public bool Wrap
    {
        get => _fit.Wrap;
        set => Set(ref _fit, _fit with { Wrap = value });
    }

    /// <summary>0 for as many as there is room for.</summary>
    public int MaxLines
    {
        get => _fit.MaxLines;
        set => Set(ref _fit, _fit with { MaxLines = value });
    }

    /// <summary>The smallest part of its size to which the text may shrink before it is cut off.</summary>
    public float SmallestScale
    {
        get => _fit.SmallestScale;
        set => Set(ref _fit, _fit with { SmallestScale = value });
    }

    /// <summary>
    /// Draws the letters in this paint instead of their colour: for metal and patterns. It stays the property of whoever set it.
    /// </summary>
    public SKPaint? Paint { get; set; }

    /// <summary>The text in its place, for whoever needs to know where its letters are.</summary>
    public TextLayout Layout
    {
        get
        {
            if (_layout == null || _room != Object.Size)
            {
                _room = Object.Size;
                _layout = Runtime.Fonts.Layout(
                    _text, _style, _fit with { Width = Math.Max(0, _room.X), Height = Math.Max(0, _room.Y) }, _plain);
            }
            return _layout;
        }
    }

    /// <summary>The upper left corner of the laid-out text in the object's space.</summary>
    public Vector2 TextCorner => new(0, (Object.Height - Layout.Size.Height) * VerticalAlign);

    public LayoutSize Measure(Axis axis)
    {
        if (_text.Length == 0 || Object.Scene == null)
            return new LayoutSize(0, 0, -1);
        var width = axis == Axis.Vertical ? Object.Width : (float?)null;
        var size = Runtime.Fonts.Layout(_text, _style, _fit with { Width = width, Height = null }, _plain).Size;
        // A hair more, or rounding would wrap what was measured to fit.
        return axis == Axis.Horizontal
            ? new LayoutSize(0, MathF.Ceiling(size.Width) + 1, -1)
            : new LayoutSize(size.Height, size.Height, -1);
    }

    protected internal override void Draw(Painter painter, Vector2 size)
    {
        if (_text.Length == 0)
            return;
        var corner = TextCorner;
        if (painter.Trace is { } trace)
        {
            trace.Note(_hasColour);
            trace.Note(Layout, painter.Canvas, SKRect.Create(corner, Layout.Size), Paint ?? painter.Fill(Colour));
        }
        else if (Paint != null)
            Layout.Draw(painter.Canvas, corner.X, corner.Y, Paint);
        else
            Layout.Draw(painter.Canvas, corner.X, corner.Y, _hasColour ? Colour : null);
    }

    // Letters reach a little beyond the lines they stand on.
    protected internal override SKRect GetBounds() =>
        _text.Length == 0
            ? SKRect.Empty
            : SKRect.Inflate(Object.Rect, _style.Size * 0.3f, _style.Size * 0.4f);

    protected override void ColourChanged() => _hasColour = true;

    protected override void OnEnable() => Localise();

    /// <summary>Says the text anew, in what is now the selected language.</summary>
    internal void Localise()
    {
        if (_locText is not { } data || Object.Scene?.Runtime is not { } runtime)
            return;
        Set(ref _text, runtime.Texts.Get(data.LocString ?? default, data.Arguments));
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        _layout = null;
        if (!IsPlaced)
            return;
        BoundsChanged();
        Object.MarkForLayout();
    }
}
