using Fieldmark.Client.Navigation;

namespace Fieldmark.Client.Ui.Panels;

/// <summary>The frame of popups that only explain something.</summary>
public static class InfoPopup
{
    /// <summary>Its title is filled in later, and may be what a server wrote.</summary>
    public static Popup Build(params ReadOnlySpan<SceneObject?> content)
    {
        var popup = Frame(Plain("", Letters.Dela(68)), out var done, content);
        done.And(new NavigationButton());
        return popup.Closable();
    }

    /// <summary>The same for one inside a screen, which has to be closed by its screen.</summary>
    public static Popup Frame(Label title, out Button done, params ReadOnlySpan<SceneObject?> content) =>
        new(title, null, [.. content, Gap(), done = Button("common.ok").Tall(124)]);

    public static Label Sentence(LocTextData text) => Text(text, Letters.Condensed(42));

    /// <summary>One thing to know, with a sign for it.</summary>
    public static Row Fact(string icon, Label text)
    {
        text.Style = Letters.Condensed(38);
        return new Row { Spacing = 24, Padding = new Insets(24), Alignment = new Vector2(0, 0.5f) }
            .And(new Box { Colour = Palette.Ink, Radius = 24 })
            .Children(
                Disc(icon, 76, Palette.Panel, Palette.Lamp),
                new Column { Alignment = new Vector2(0, 0.5f) }.Wide(690).Children(text));
    }
}
