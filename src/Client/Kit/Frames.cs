namespace Fieldmark.Client.Kit;

/// <summary>The frames that many screens share.</summary>
public static class Frames
{
    /// <summary>The ground of every page, with its faint rings.</summary>
    public static SceneObject Page(params ReadOnlySpan<SceneObject?> content) =>
        new Box { Colour = Palette.Ground }.Named("Page").Children(new Mask().Children(new GroundRings { Colour = Palette.GroundRing }))
            .Children(content);

    /// <summary>A page on top of the others: back button, title, content.</summary>
    public static SceneObject Dialog(LocalizedString title, out Button back, params ReadOnlySpan<SceneObject?> content)
    {
        var page = Dialog(out var label, out back, content);
        label.LocText = title;
        return page;
    }

    /// <summary>The same for a page whose title depends on what it shows.</summary>
    public static SceneObject Dialog(out Label title, out Button back, params ReadOnlySpan<SceneObject?> content)
    {
        title = Title("", 64);
        back = IconButton("arrow-left").At(32, 40, 88, 88);
        back.Object.Get<ButtonAudio>()!.AudioEventOnClick = AudioIds.EVENTS.UI_BTN_BACK_RELEASE;
        return Page(back, title.At(144, 40, 900, 88)).Children(content);
    }

    /// <summary>A popup as high as its content.</summary>
    public static Popup Popup(LocalizedString title, params ReadOnlySpan<SceneObject?> content) => new(Title(title, 68), null, content);

    /// <summary>Asks before something is done. The safe answer is at the left.</summary>
    /// <param name="height">Has room for two lines.</param>
    public static Popup Question(
        LocTextData title, LocTextData sentence, LocalizedString safe, LocalizedString other,
        out Button safeButton, out Button otherButton, float height = 430)
    {
        safeButton = Button(safe, ButtonLook.RaisedOnPanel).Wide(404);
        otherButton = Button(other).Wide(420);
        var answers = new Row { Spacing = 16 }.Tall(116).Children(safeButton, otherButton);
        return new Popup(Title(title, 60), height, Sentence(sentence), answers);
    }

    /// <summary>Says something that only has to be acknowledged.</summary>
    public static Popup Notice(LocTextData title, LocTextData sentence, LocalizedString ok, out Button okButton)
    {
        okButton = Button(ok).Tall(116);
        var popup = new Popup(Title(title, 60), 430, Sentence(sentence), okButton);
        popup.CloseButton.Hidden();
        popup.BackButton = okButton;
        return popup;
    }

    /// <summary>While the player waits: a ball that rolls on the spot, and a line that says for what.</summary>
    public static SceneObject Loading(LocTextData text) => Page(
        new LoadingBall().Centred(150, 150, y: -40), Text(text, Letters.Condensed(40), TextAlign.Centre).Centred(900, 50, y: 100));

    /// <summary>A slanted band across the screen with up to three lines.</summary>
    public static Ribbon Ribbon(SKColor colour, float height = 176) => new(colour, height);

    static Label Title(LocTextData text, float size) => Text(text, Letters.Dela(size));

    static Label Sentence(LocTextData text)
    {
        var sentence = Text(text, Letters.Condensed(44, Palette.Quiet)).Grow();
        sentence.VerticalAlign = 0;
        return sentence;
    }
}
