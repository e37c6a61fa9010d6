using Fieldmark.Art;

namespace Fieldmark.Game.App.Start;

/// <summary>The first screen: a volley at dusk, the name of the game, and how far the start has come.</summary>
public sealed class StartFrame : Component
{
    static readonly Footballer Star = new()
    {
        Kit = new Art.Kit(new(0xff43b7f0), new(0xff4b1240), Palette.Chalk, new(0xff4b1240))
        {
            Pattern = KitPattern.Stripes, Boots = Palette.Lamp, Number = Palette.Chalk,
        },
        Pose = Pose.Volley, Skin = 3, Hair = Hair.Locs, Beard = Beard.Full, Number = 10, Build = 1.04f, Ball = null,
    };

    public StartFrame()
    {
        this.Blocking().Children(
            new BakedGraphic(DrawPicture),
            new Hill().At(0, 1300, 1080, 620),
            Plain("Fieldmark", Letters.Dela(138), TextAlign.Centre).At(60, 1326, 960, 160),
            Text("start.subtitle", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre).At(60, 1490, 960, 50),
            ProgressBar().Out(out var progress).At(190, 1632, 700, 20),
            Text(StatusStrings.Fallback, Letters.Condensed(40), TextAlign.Centre).Out(out var status).At(60, 1680, 960, 50),
            new SceneObject("Choices").Out(out var choices).At(190, 1560, 700, 256).Hidden(),
            Plain("", Letters.Condensed(30, Palette.Quiet), TextAlign.Centre).Out(out var version).At(60, 1838, 960, 40));
        (Progress, Status, Choices, Version) = (progress, status, choices, version);
    }

    public ProgressBar Progress { get; }

    public Label Status { get; }

    /// <summary>Where buttons go when the player has to choose; bar and status are to be hidden then.</summary>
    public SceneObject Choices { get; }

    public Label Version { get; }

    /// <summary>From the first moment on, so that nothing changes when the start screen takes the place of the splash.</summary>
    protected override void Awake() => Version.Text = VersionOf(Runtime);

    public static string VersionOf(Runtime runtime) => $"Version {runtime.Device.Version}";

    static void DrawPicture(SKCanvas canvas, Vector2 size)
    {
        StartRings.Draw(canvas);
        canvas.Save();
        canvas.Translate(884, 560);
        BallDesign.Match.Draw(canvas, 88);
        canvas.Restore();
        canvas.Translate(508, 874);
        canvas.Scale(1.61f);
        Star.Draw(canvas);
    }

    [TestScene("start")]
    internal static SceneObject Try()
    {
        var frame = new StartFrame();
        frame.Progress.Value = 0.62f;
        frame.Status.LocText = StatusStrings.DataLoading;
        return frame;
    }
}
