/*
 * Builds the covering screen of a lost connection: discs, a ball, a turning arc, two texts and a
 * retry button, the changing ones gathered in a NetworkErrorScreenViewModel. The screen starts
 * hidden, and its Model decides whether the arc or the button is seen. The test scenes differ only
 * in the retry count they pass to Show.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui;

namespace Fieldmark.Client.Errors.Screens;

/// <summary>The game behind a ball that rolls until the backend answers.</summary>
static class NetworkErrorScreen
{
    public static NetworkErrorScreenViewModel Build() =>
        new CoveringScreen(BackButtonDisableReason.ConnectionLost).Named("Connection lost").Hidden().Blocking()
        .And(new BlurBehind { Brightness = 0.34f })
        .Children(
            new Rings { Discs = [(430, Palette.Panel), (330, Palette.Raised), (232, new SKColor(0xff704a8c))] }.At(110, 330, 860, 860),
            new LoadingBall(150).At(390, 610, 300, 300).Out(out var ball),
            new Turning().With(new CustomGraphic(DrawArc) { Margin = 10 }).At(188, 408, 704, 704).Out(out var arc),
            Text("connectionLost.title", Letters.Dela(76), TextAlign.Centre).At(60, 1236, 960, 104).Out(out var title),
            Text("connectionLost.description", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre).At(120, 1340, 840, 104)
                .Out(out var description),
            Button("common.retry", textSize: 50).At(290, 1540, 500, 124).Out(out var retry))
        .With(new NetworkErrorScreenViewModel { Title = title, Description = description, Spinner = arc, RetryButton = retry });

    [TestScene("connection-lost")]
    static SceneObject Waiting() => Show(0);

    [TestScene("connection-lost-retry")]
    static SceneObject Offering() => Show(NetworkErrorScreenViewModel.PatientRetries);

    static SceneObject Show(int retryCount)
    {
        var screen = Build();
        screen.Object.Active = true;
        // With a count of 3 the button shows; pressing it sets a model with count 0, which brings
        // the arc back and hides the button.
        screen.Model = new NetworkErrorScreenModel(retryCount, () => screen.Model = new NetworkErrorScreenModel(0, static () => { }));
        return new SceneObject("Scene", Frames.Page(Text("connectionLost.retryTitle", Letters.Dela(84)).At(32, 40, 1000, 200)), screen);
    }

    /// <summary>
    /// From 215 degrees, a sweep of 110 ends at 325, so the arc is centred on 270, the top of the
    /// circle.
    /// </summary>
    static void DrawArc(Painter painter, Vector2 size) =>
        painter.Canvas.DrawArc(new SKRect(0, 0, size.X, size.Y), 215, 110, false, painter.Stroke(Palette.Lamp, 16, SKStrokeCap.Round));

    /// <summary>Circles for as long as something may still happen by itself.</summary>
    sealed class Turning : Component
    {
        /// <summary>
        /// Scaled by the frame's time, 120 degrees a second make a full turn in three seconds at
        /// any frame rate.
        /// </summary>
        protected override void Update() => Object.Angle += 120 * Runtime.Time.Delta;
    }
}
