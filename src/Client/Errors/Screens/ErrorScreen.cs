/*
 * Builds the full-screen error view: a drawn scene of a beaten goalkeeper above, and the title,
 * description, codes and buttons below. Build calls Compose for the tree of objects and then
 * adjusts three of its texts; the view model it returns holds the parts that change with the
 * error. The tree starts hidden, so whoever builds it must supply a model and activate it, as Show
 * does for the test scenes. These scenes cover the variants that the model's flags and click
 * handlers bring about.
 */
using Fieldmark.Art;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui;

namespace Fieldmark.Client.Errors.Screens;

/// <summary>A goalkeeper who comes too late, and what happened.</summary>
static class ErrorScreen
{
    /// <summary>
    /// Has no ball of his own, because DrawMiss puts one out of his reach.
    /// </summary>
    static readonly Footballer Goalkeeper = new()
    {
        Kit = new Kit(Palette.Turf, Palette.Chalk, Palette.Chalk, Palette.Turf)
        {
            Pattern = KitPattern.Band, Boots = Palette.Lamp,
        },
        Pose = Pose.Save, Skin = 3, Hair = Hair.Buzz, Beard = Beard.Stubble, Number = 1, Ball = null,
    };

    public static ErrorScreenViewModel Build()
    {
        var view = Compose();
        // Long titles take two smaller lines.
        view.Title.SmallestScale = 0.6f;
        view.Description.VerticalAlign = 0;
        view.Code.Wrap = false;
        return view;
    }

    /// <summary>
    /// The out variables are filled while the children are built, before With hands them to the
    /// view model. The codes panel spans 1470 to 1562 and both the update and the community button
    /// begin at 1500, so only one of these three can be visible without covering another; the
    /// dismiss button at 1680 is clear of them all.
    /// </summary>
    static ErrorScreenViewModel Compose() => new CoveringScreen(BackButtonDisableReason.ErrorScreen).Named("Error").Hidden().Blocking()
        .Children(
            new Mask().Children(
                new Box { Colour = Palette.Panel },
                new Rings
                {
                    Centre = new Vector2(620, 640),
                    Discs =
                    [
                        (780, new SKColor(0xff432858)),
                        (640, new SKColor(0xff4f3166)),
                        (500, new SKColor(0xff623e7c)),
                        (360, new SKColor(0xff805c9e)),
                    ],
                },
                new BakedGraphic(DrawMiss)),
            new Hill().At(0, 1130, 1080, 790),
            Text("errors.fallback.title", Letters.Dela(84), TextAlign.Centre).At(40, 1140, 1000, 120).Out(out var title),
            Text("errors.fallback.description", Letters.Condensed(46, Palette.Quiet), TextAlign.Centre).At(110, 1262, 860, 190)
                .Out(out var description),
            new Button().And(new ButtonAudio()).And(new PressLook()).And(Panel(24)).At(190, 1470, 700, 92).Out(out var codes).Children(
                new Row { Spacing = 16, Padding = new Insets(32, 0), Alignment = new Vector2(0, 0.5f) }.Fill().Children(
                    Plain(style: Letters.Bold(36)).Out(out var code),
                    Plain(style: Letters.Condensed(36, Palette.Quiet)).Grow().Out(out var instance),
                    Icon("copy", 40))),
            Button("errorScreen.update").At(190, 1500, 700, 124).Out(out var update),
            Button("errorScreen.community", ButtonLook.Raised).At(190, 1500, 700, 116).Out(out var community),
            Button("errorScreen.startAgain", textSize: 54).At(190, 1680, 700, 132).Out(out var dismiss))
        .With(new ErrorScreenViewModel
        {
            Title = title, Description = description, Codes = codes, Code = code, InstanceId = instance,
            UpdateButton = update, CommunityButton = community, DismissButton = dismiss,
        });

    [TestScene("error")]
    static SceneObject Plainly() =>
        Show(new("7f3a91c2-4a1e-4b52-9d0c-0d2f8a6b1c55", "invalid_data", "errors.invalid_data.title", "errors.invalid_data.description")
        {
            OnDismissClicked = static () => { },
        });

    /// <summary>
    /// Puts an address where the other scenes have an identifier or nothing, together with the
    /// wording for trying again.
    /// </summary>
    [TestScene("error-address")]
    static SceneObject Address() =>
        Show(new("192.168.178.120:24001:27310", "backend_unknown", "errors.backend_unknown.title", "errors.backend_unknown.description")
        {
            TriesAgain = true, OnDismissClicked = static () => { },
        });

    [TestScene("error-version")]
    static SceneObject TooOld() =>
        Show(new("", "client_version_error", "errors.client_version_error.title", "errors.client_version_error.description")
        {
            IsVersionError = true, OnUpdateAppClicked = static () => { }, OnDismissClicked = static () => { },
        });

    /// <summary>
    /// Leaves OnUpdateAppClicked unset, unlike the scene before it, to show a version error that
    /// has no page to lead to.
    /// </summary>
    [TestScene("error-version-no-page")]
    static SceneObject TooOldWithoutPage() => Show(
        new("", "client_version_error", "errors.client_version_error.title", "errors.client_version_error.description")
        {
            IsVersionError = true, OnDismissClicked = static () => { },
        });

    [TestScene("error-maintenance")]
    static SceneObject Maintenance() =>
        Show(new("", "generic_maintenance_mode", "errors.generic_maintenance_mode.title", "errors.generic_maintenance_mode.description")
        {
            IsMaintenanceMode = true, StartsAgain = true, OnCommunityClicked = static () => { }, OnDismissClicked = static () => { },
        });

    /// <summary>
    /// The model goes in before the screen is activated, so that the fade begins with the right
    /// texts in place.
    /// </summary>
    static SceneObject Show(ErrorScreenModel model)
    {
        var screen = Build();
        screen.Model = model;
        screen.Object.Active = true;
        return screen;
    }

    /// <summary>
    /// Both strokes run by the same offset, 70 to the right and 90 up, so they lie parallel behind
    /// the ball as its trail.
    /// </summary>
    static void DrawMiss(SKCanvas canvas, Vector2 size)
    {
        using var trail = new SKPaint
        {
            Color = Palette.Chalk.WithAlpha(140), StrokeWidth = 12, StrokeCap = SKStrokeCap.Round, IsAntialias = true,
        };
        canvas.DrawLine(742, 318, 812, 228, trail);
        canvas.DrawLine(786, 366, 856, 276, trail);
        canvas.Save();
        canvas.Translate(350, 900);
        canvas.Scale(1.5f);
        Goalkeeper.Draw(canvas);
        // Undoes the goalkeeper's shift and scale before the ball is placed. Without this its 936,
        // 214 would land at 350 + 1.5 × 936 = 1754 and 900 + 1.5 × 214 = 1221, beyond the right
        // edge of a layout 1080 wide.
        canvas.Restore();
        canvas.Translate(936, 214);
        BallDesign.Match.Draw(canvas, 84);
    }
}
