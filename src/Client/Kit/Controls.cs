namespace Fieldmark.Client.Kit;

/// <summary>The widgets of the game, each made with one word. Scenes say where they go.</summary>
public static class Controls
{
    /// <summary>One of the game's texts: the label follows the language.</summary>
    public static Label Text(LocTextData text, TextStyle? style = null, TextAlign align = TextAlign.Left) =>
        new() { LocText = text, Style = style ?? Letters.Condensed(), Align = align };

    /// <summary>What players or servers wrote, and numbers: shown as it is.</summary>
    public static Label Plain(string text = "", TextStyle? style = null, TextAlign align = TextAlign.Left) =>
        new() { Text = text, IsPlain = true, Style = style ?? Letters.Condensed(), Align = align };

    /// <summary>The values of a text's named placeholders.</summary>
    public static Dictionary<string, object?> Values(params (string Name, object? Value)[] values) =>
        values.ToDictionary(value => value.Name, value => value.Value);

    /// <summary>A row whose parts begin at the left, in the middle of its height.</summary>
    public static Row SideBySide(float spacing, params ReadOnlySpan<SceneObject?> parts) =>
        new Row { Spacing = spacing, Alignment = new Vector2(0, 0.5f) }.Children(parts);

    public static Shape Icon(string name, float size, SKColor? colour = null) =>
        new Shape { Path = Art.Icons.Path(name), Space = new Vector2(Art.Icons.Size), Colour = colour ?? Palette.Chalk }.Sized(size, size);

    /// <summary>An icon on a disc, of which it takes a good half unless its size is given.</summary>
    public static Box Disc(string icon, float size, SKColor colour, SKColor iconColour, float? iconSize = null)
    {
        var side = iconSize ?? size * 0.58f;
        return new Box { Colour = colour, Radius = size / 2 }.Sized(size, size).Children(Icon(icon, side, iconColour).Centred(side, side));
    }

    /// <summary>A coin drawn in ink, for bright ground on which a golden one would be lost.</summary>
    public static SceneObject CoinMark(float size) => new CustomGraphic(static (painter, size) =>
    {
        painter.Canvas.DrawCircle(size.X / 2, size.Y / 2, size.X * 0.42f, painter.Stroke(Palette.Ink, size.X * 0.14f));
        painter.Canvas.DrawCircle(size.X / 2, size.Y / 2, size.X * 0.16f, painter.Fill(Palette.Ink));
    }).Sized(size, size);

    /// <summary>
    /// A button with a text, and an icon before it if wanted. It fills its place; 84 is the smallest height for a finger.
    /// </summary>
    public static Button Button(LocalizedString text, ButtonLook? look = null, float textSize = 46, string? icon = null)
    {
        var label = Text(text, Letters.Dela(textSize), TextAlign.Centre);
        label.Wrap = false;
        if (icon == null)
            return Pressable(look, label.Fill(new Insets(20, 0)), next => label.Colour = next.Text);
        var picture = Icon(icon, textSize);
        return Pressable(
            look,
            new Row { Spacing = textSize * 0.4f, Alignment = new Vector2(0.5f), Padding = new Insets(20, 0) }.Children(picture, label),
            next => label.Colour = picture.Colour = next.Text);
    }

    /// <summary>A button that shows nothing but an icon.</summary>
    public static Button IconButton(string icon, ButtonLook? look = null, float iconSize = 48)
    {
        var picture = Icon(icon, iconSize).Centred(iconSize, iconSize);
        var button = Pressable(look ?? ButtonLook.Raised, picture, next => picture.Colour = next.Text);
        button.Object.Get<ButtonAudio>()!.AudioEventOnClick = AudioIds.EVENTS.BTN_SMALL_RELEASE;
        return button;
    }

    /// <summary>A button with whatever stands on it.</summary>
    public static Button Pressable(ButtonLook? look, SceneObject content, Action<ButtonLook>? follow = null) =>
        Pressable(new Button(), look, content, follow).And(new ButtonAudio());

    /// <summary>Gives a widget the body of a button, with whatever stands on it.</summary>
    public static T Pressable<T>(T widget, ButtonLook? look, SceneObject content, Action<ButtonLook>? follow = null) where T : Widget
    {
        var holder = new SceneObject("Face", content).Fill(new Insets(0, 0, 0, 10));
        var face = new ButtonFace(look ?? ButtonLook.Main) { Content = holder };
        if (follow != null)
        {
            follow(face.Look);
            face.LookChanged += follow;
        }
        return widget.And(face).Children(holder);
    }

    /// <summary>The round chalk button in the corner of popups.</summary>
    public static Button CloseButton() =>
        new Button().And(new ButtonAudio { AudioEventOnClick = AudioIds.EVENTS.UI_BTN_BACK_RELEASE }).And(new PressLook { Pressed = 0.88f })
            .And(new Box { Colour = Palette.Chalk, Radius = 42 }).Sized(84, 84).Children(Icon("x", 46, Palette.Ink).Centred(46, 46));

    /// <summary>Tabs inside a page.</summary>
    public static Selector Selector(params LocalizedString[] items) => new(items, 36);

    public static Toggle Switch(bool isOn = false)
    {
        var toggle = new Toggle();
        toggle.SetWithoutNotify(isOn);
        return toggle.And(new SwitchLook()).And(new ButtonAudio()).And(new PressLook { Pressed = 0.9f }).Sized(108, 60);
    }

    public static Slider Slider(float min = 0, float max = 1, bool wholeNumbers = false)
    {
        var fill = new Box { Colour = Palette.Flare, Radius = 10 }.Fill();
        var handle = new Box { Colour = Palette.Chalk, Radius = 26 }.Centred(52, 52, 0);
        return new Slider { Min = min, Max = max, WholeNumbers = wholeNumbers, Handle = handle, Fill = fill }.Sized(330, 60)
            .And(new ButtonAudio { AudioEventOnClick = null }).And(new PressLook { Target = handle, Pressed = 1.15f })
            .Children(new Box { Colour = Palette.Ink, Radius = 10 }.Tied(new Vector2(0, 0.5f), new Vector2(1, 0.5f)).Out(out var line)
                .Children(fill, handle))
            .Then(() => line.Object.SizeDelta = new Vector2(0, 20));
    }

    public static Dropdown Dropdown(params string[] options) => new Dropdown { Options = options }.Sized(420, 84);

    /// <summary>A field for one line of text.</summary>
    public static TextField Field(LocalizedString? hint = null, ContentType type = ContentType.Standard, TextStyle? style = null)
    {
        style ??= Letters.Condensed(40);
        // As wide as any text may get: the field slides it instead of shrinking it.
        var text = new Label { Style = style, Wrap = false, SmallestScale = 1 }.Wide(20_000);
        var caret = new Box { Colour = Palette.Flare, Radius = 2 }.Centred(4, style.Size * 1.2f, 0);
        var selection = new Box { Colour = Palette.Line, Radius = 6 }.Centred(0, style.Size * 1.3f, 0);
        var placeholder = hint is { } key ? Text(key, style with { Colour = Palette.Quiet }) : null;
        return new TextField { Label = text, Caret = caret, Selection = selection, Placeholder = placeholder, ContentType = type }
            .And(new Box { Colour = Palette.Ink, Radius = 24 }).And(new ButtonAudio { AudioEventOnClick = null })
            .Children(new Mask().Fill(new Insets(28, 0)).Children(placeholder, selection, text, caret));
    }

    /// <summary>A control with its name above it.</summary>
    public static SceneObject Labelled(LocalizedString name, ISceneItem control, float height = 92)
    {
        control.Tall(height);
        return new Column { Spacing = 4 }.Tall(height + 46)
            .Children(Text(name, Letters.Condensed(34, Palette.Quiet)).Tall(42), control.Object);
    }

    /// <summary>Icon, name, and controls at the right edge: 96 high.</summary>
    public static SceneObject SettingRow(string icon, LocalizedString name, params ReadOnlySpan<SceneObject?> controls)
    {
        var label = Text(name, Letters.Condensed(42)).Grow();
        label.Wrap = false;
        return SideBySide(24, Icon(icon, 48, Palette.Quiet), label, SideBySide(48, controls)).Tall(96);
    }

    public static Box Panel(float radius = 32) => new() { Colour = Palette.Panel, Radius = radius };

    /// <summary>A row of a list, with its parts side by side.</summary>
    public static Row ListRow(params ReadOnlySpan<SceneObject?> parts) =>
        new Row { Spacing = 22, Padding = new Insets(28, 0), Alignment = new Vector2(0, 0.5f) }.And(Panel(24)).Tall(112).Children(parts);

    /// <summary>Lets a group that grows downwards be dragged and wheeled.</summary>
    public static ScrollView Scrolling(ISceneItem content)
    {
        content.Tall(0).Around(0.5f, 0).And(new ContentSizeFitter { VerticalFit = FitMode.PreferredSize });
        var list = new ScrollView { Content = content.Object };
        return list.And(new Mask()).And(new ScrolledEdge { List = list }).Children(content.Object);
    }

    /// <summary>A thin line between groups.</summary>
    public static SceneObject Separator() =>
        new SceneObject("Separator", new Box { Colour = Palette.Line }.Centred(0, 3).Tied(new Vector2(0, 0.5f), new Vector2(1, 0.5f)))
            .Tall(32);

    /// <summary>Free space between groups of a column or a row.</summary>
    public static SceneObject Gap(float size = 12) => new SceneObject("Gap").Sized(size, size);

    /// <summary>The rings behind whatever matters, from the outermost colour to the innermost.</summary>
    public static Rings RingsAround(Vector2 centre, float outermost, float innermost, IReadOnlyList<SKColor> colours)
    {
        var discs = new (float, SKColor)[colours.Count];
        for (var i = 0; i < discs.Length; i++)
            discs[i] = (float.Lerp(outermost, innermost, i / Math.Max(1f, discs.Length - 1)), colours[i]);
        return new Rings { Discs = discs, Centre = centre };
    }

    /// <summary>Sets off a sum, or parts a ticket from its stub.</summary>
    public static Dots Perforation(Axis along = Axis.Horizontal, float radius = 3.5f, float step = 16, SKColor? colour = null) =>
        new() { Along = along, Radius = radius, Step = step, Colour = colour ?? Palette.Line };

    public static ProgressBar ProgressBar(SKColor? colour = null) => new() { Colour = colour ?? Palette.Lamp };

    /// <summary>A small mark at the corner of something that has news.</summary>
    public static Box Badge(string text = "!") =>
        new Box { Colour = Palette.Lamp, Radius = 22 }.Sized(44, 44).Children(Plain(text, Letters.Dela(26, Palette.Ink), TextAlign.Centre));

    /// <summary>The label of a button, for texts that change.</summary>
    public static Label Label(this Button button) => button.Object.FindAll<Label>().First();

    /// <summary>Other colours for a button.</summary>
    public static void SetLook(this Widget button, ButtonLook look) => button.Object.Get<ButtonFace>()!.Look = look;

    /// <summary>For what can only be done to an item once it is whole.</summary>
    internal static T Then<T>(this T item, Action action)
    {
        action();
        return item;
    }
}
