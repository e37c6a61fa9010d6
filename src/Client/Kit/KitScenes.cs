/*
 * Builds sample scenes that show the kit's widgets with fixed values. Each method marked with
 * TestScene takes no arguments and returns the root of a newly built tree, so the scenes share no
 * state. The sheet of controls also serves as the background of the popup scene, and the small
 * helpers at the end of a scene or of the class make nameplates, pictures and buttons with literal
 * text. Only the celebration reacts to a press with code written here.
 */
namespace Fieldmark.Client.Kit;

/// <summary>The kit to look at and to press.</summary>
static class KitScenes
{
    /// <summary>
    /// The popup scene calls this too, so a change here shows in both.
    /// </summary>
    [TestScene("kit-controls")]
    static SceneObject ControlSheet()
    {
        (SKColor Colour, string Name)[] colours =
        [
            (Palette.Ink, "Ink"), (Palette.Ground, "Ground"), (Palette.Panel, "Panel"), (Palette.Raised, "Raised"),
            (Palette.Flare, "Flare"), (Palette.Lamp, "Lamp"), (Palette.Sky, "Sky"), (Palette.Chalk, "Chalk"),
            (Palette.Turf, "Turf"), (Palette.Go, "Go"), (Palette.Quiet, "Quiet text"), (Palette.Line, "Line"),
        ];
        // Twelve swatches in four columns fill the place: 4 * 242 + 3 * 16 = 1016 across, and
        // three rows take 392 of the 400 down. A thirteenth colour would start a fourth row, which
        // reaches into the heading below.
        var swatches = new Grid { CellSize = new Vector2(242, 120), Spacing = new Vector2(16), Columns = 4 }.At(32, 100, 1016, 400);
        // The sum of the three channels, at most 765, picks a readable text colour: (200, 100, 40)
        // gives 340, so its name is dark, while (100, 100, 100) gives 300 and gets light text.
        foreach (var (colour, name) in colours)
            swatches.Children(new Box { Colour = colour, Radius = 24 }.Children(
                Plain(name, Letters.Bold(36, colour.Red + colour.Green + colour.Blue > 330 ? Palette.Ink : Palette.Chalk))
                    .Fill(new Insets(18, 50, 8, 8))));
        var off = Write("Off", ButtonLook.Raised);
        off.Interactable = false;
        // The slider, the bar and the dropdown are handed out while the arguments are evaluated,
        // so the last step can give them values. Until then the dropdown has nothing chosen and
        // shows its hint.
        return Page(
            Plain("Colour", Letters.Dela(46)).At(32, 32, 500, 60),
            swatches,
            Plain("Dela 3:1", Letters.Dela(110)).At(32, 520, 1016, 130),
            Plain("SOFIA SANS EXTRA CONDENSED", Letters.Figures(84)).At(32, 650, 1016, 90),
            Plain("Sofia Sans Condensed carries every sentence. Матч. Αγώνας.").At(32, 740, 1016, 60),
            new Grid { CellSize = new Vector2(330, 116), Spacing = new Vector2(14, 20), Columns = 3 }.At(32, 830, 1020, 260).Children(
                Write("Play", ButtonLook.Main), Write("Redeem", ButtonLook.Lamp), Write("Edit", ButtonLook.Raised),
                Write("Free", ButtonLook.Go), Write("Open all", ButtonLook.Chalk), off),
            new Selector(["settings.music", "common.yes", "common.no"], 36).At(32, 1110, 1016, 96),
            Switch(true).At(32, 1240, 108, 60), Switch().At(160, 1240, 108, 60), Slider().Out(out var slider).At(300, 1240, 330, 60),
            ProgressBar().Out(out var bar).At(680, 1260, 368, 20),
            Dropdown("English", "Deutsch", "日本語").Out(out var dropdown).At(32, 1340, 500, 92),
            Field("codes.hint").At(560, 1340, 488, 92),
            ListRow(Icon("trophy", 48, Palette.Lamp), Plain("A row of a list").Grow(), Plain("27", Letters.Figures(56)))
                .At(32, 1460, 1016, 112),
            Perforation().At(32, 1590, 1016, 10),
            IconButton("gear-six").At(32, 1620, 120, 94), CloseButton().At(180, 1624, 84, 84), Badge().At(290, 1640, 44, 44),
            new LoadingBall(60).At(400, 1616, 120, 120))
            .Then(() =>
            {
                (slider.Value, bar.Value, dropdown.Selected) = (0.7f, 0.6f, 0);
            });
    }

    [TestScene("kit-popup")]
    static SceneObject PopupOverPage()
    {
        // The page comes first among the children and the popup after it, so that the popup lies
        // over a full screen of controls.
        var page = ControlSheet();
        return new SceneObject("Scene", page, Frames.Popup("settings.title",
            SettingRow("music-notes", "settings.music", Slider().Out(out var music), Switch(true)),
            SettingRow("translate", "settings.language", Dropdown("English").Out(out var language)),
            Separator(),
            Labelled("codes.label", Field("codes.hint")),
            Gap(),
            Button("common.ok").Tall(124)).Blurred()).Then(() => (music.Value, language.Selected) = (0.6f, 0));
    }

    /// <summary>
    /// Two popups share one page, each in a half that is 960 high. Their buttons are discarded, so
    /// nothing is subscribed to them here.
    /// </summary>
    [TestScene("kit-questions")]
    static SceneObject Questions() => Page(
        Frames.Question("common.confirm", "fallback.description", "common.no", "common.yes", out _, out _).At(0, 0, 1080, 960),
        Frames.Notice("fallback.title", "fallback.description", "common.ok", out _).At(0, 960, 1080, 960));

    /// <summary>
    /// Two plate heights, and one name too long for its plate, to show how the text copes.
    /// </summary>
    [TestScene("kit-dialog")]
    static SceneObject DialogPage() =>
        Dialog("settings.legal", out _,
            Nameplate("Mirela_K", 196).At(32, 180, 872, 196),
            Nameplate("Osric_77", 158).At(32, 400, 1016, 158),
            Nameplate("Ein Name, der wirklich viel zu lang ist, um hineinzupassen", 158).At(32, 580, 1016, 158),
            Button("common.confirm", textSize: 56).At(40, 1744, 1000, 128));

    [TestScene("kit-loading")]
    static SceneObject LoadingPage() => Loading("loading.data");

    /// <summary>
    /// The name is also passed to both drawing calls, so the pictures are made for that name.
    /// </summary>
    static NameplateFrame Nameplate(string name, float height)
    {
        var plate = new NameplateFrame(height);
        plate.Name.Text = name;
        plate.Strip.Children(
            Icon("trophy", 36, Palette.Lamp), Plain("League 4", Letters.Figures(40)), Plain("27", Letters.Figures(44)),
            Plain("pts", Letters.Condensed(30, Palette.Quiet)));
        plate.Banner.Picture = Draw(1000, 200, canvas => Art.Poster.DrawBanner(canvas, name));
        plate.Avatar.Picture = Draw(200, 200, canvas => Art.Portrait.DrawAvatar(canvas, name));
        return plate;
    }

    /// <summary>
    /// The surface lives only for this call, so the callback must not keep the canvas. The snapshot
    /// remains usable after the surface is disposed.
    /// </summary>
    static SKImage Draw(int width, int height, Action<SKCanvas> draw)
    {
        using var surface = Runtime.CreateSurface(new SKSizeI(width, height));
        draw(surface.Canvas);
        return surface.Snapshot();
    }

    [TestScene("kit-celebration")]
    static SceneObject Celebration()
    {
        var rings = RingsAround(new Vector2(540, 820), 1180, 230, Art.Inks.Dusk);
        rings.Opened = 0;
        var opening = new Glide(rings, opened => rings.Opened = opened);
        var button = Button("common.retry").At(40, 1744, 1000, 128);
        button.Clicked += () =>
        {
            // Back to the start first: after one run the value stands at 8, and a second press
            // would have no way left to go.
            opening.Set(0);
            // The time grows with the distance, 8 * 0.06 = 0.48, and the linear ease gives each
            // ring the same share. Change both eights together.
            opening.To(8, 8 * 0.06f, Ease.Linear).RunOn();
        };
        // Later children cover earlier ones: the hill hides the lower part of rings and strips,
        // and the button stands on it. The hill's middle reaches 55 above its place, to 1245.
        var page = Page(rings, new PaperStrips(), new Hill().At(0, 1300, 1080, 620), button);
        // Starts the animation through the same handler as a press, so it runs once without anyone
        // touching the button.
        page.Attach(new OnStart(button.Click));
        return page;
    }

    [TestScene("kit-ribbons")]
    static SceneObject Ribbons()
    {
        (SKColor Colour, string Above, string Title, string Below)[] ribbons =
        [
            (Palette.Flare, "Your turn, Mirela_K", "Positioning", ""),
            (Palette.Sky, "Osric_77's turn", "Fast phase", "One pass or one fast card"),
            (Ribbon.OwnAbility, "Ama Quillard", "Playmaker", "Discard a card, then draw one"),
            (Ribbon.OpponentAbility, "Sefa Brannik", "Captain", "+1 energy"),
            (Palette.Chalk, "", "Loose ball", ""), (Palette.Lamp, "", "First strike", "Two more and the match is lost"),
        ];
        var page = Page();
        for (var i = 0; i < ribbons.Length; i++)
        {
            // Steps of 290 leave 66 between ribbons 224 high; the sixth is moved by 230 + 5 * 290
            // = 1680.
            var ribbon = Frames.Ribbon(ribbons[i].Colour, 224).Moved(0, 230 + i * 290);
            ribbon.Say(ribbons[i].Above, ribbons[i].Title, ribbons[i].Below);
            page.Add(ribbon);
        }
        return page;
    }

    /// <summary>
    /// The button's own text parameter takes a localisation key, so literal words are put on its
    /// label afterwards.
    /// </summary>
    static Button Write(string text, ButtonLook look)
    {
        var button = Button("", look, 54);
        button.Label().Text = text;
        return button;
    }
}
