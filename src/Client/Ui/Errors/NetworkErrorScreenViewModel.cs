/*
 * Draws the screen for a lost connection and switches it between two states by the model's
 * RetryCount. While waiting, the arc turns and there is no button; afterwards the arc goes and the
 * retry button appears. IsShown alone decides whether the whole is visible, apart from the model.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;

namespace Fieldmark.Client.Ui.Errors;

/// <summary>
/// Covers the game with a rolling ball while the backend doesn't answer. After some attempts it gives the player a button to press.
/// </summary>
public sealed class NetworkErrorScreenViewModel : ModelView<NetworkErrorScreenModel>, INetworkErrorScreen
{
    /// <summary>The attempts after which it no longer looks as if waiting would do.</summary>
    public const int PatientRetries = 3;

    readonly Label _title = Text("", Letters.Dela(76), TextAlign.Centre);
    readonly Label _description = Text("", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre);
    readonly Label _address = Text("", Letters.Condensed(42), TextAlign.Centre);
    readonly SceneObject _spinner = new Turning().With(new CustomGraphic(DrawArc) { Margin = 10 });
    readonly Button _retryButton = Button("common.retry", textSize: 50);

    public NetworkErrorScreenViewModel()
    {
        // Rings, ball and arc share the centre (540, 760): 110 + 430, 390 + 150 and 188 + 352
        // across, 330 + 430, 610 + 150 and 408 + 352 down. Move them together. It starts hidden
        // until IsShown is set.
        new CoveringScreen(BackButtonDisableReason.ConnectionLost).With(this).Named("Connection lost").Hidden().Blocking()
            .And(new BlurBehind { Brightness = 0.34f })
            .Children(
                new Rings { Discs = [(430, Palette.Panel), (330, Palette.Raised), (232, new SKColor(0xff704a8c))] }.At(110, 330, 860, 860),
                new LoadingBall(150).At(390, 610, 300, 300),
                _spinner.At(188, 408, 704, 704),
                _title.At(60, 1236, 960, 104),
                _description.At(120, 1340, 840, 104),
                _address.At(120, 1456, 840, 52),
                _retryButton.At(290, 1540, 500, 124));
        _retryButton.Clicked += () => Model?.OnRetryClicked();
    }

    public bool IsShown { set => Object.Active = value; }

    protected override void Show(NetworkErrorScreenModel model)
    {
        // With PatientRetries at 3, a count of 2 still waits and a count of 3 brings the button.
        var isWaiting = model.RetryCount < PatientRetries;
        _title.LocText = isWaiting ? "connectionLost.title" : "connectionLost.retryTitle";
        // Once waiting is over, a known FriendsAddress selects the text of the BackendSilent
        // error, and the address itself appears below it.
        _description.LocText = isWaiting ? "connectionLost.description"
            : model.FriendsAddress == null ? "connectionLost.retryDescription" : $"errors.{ErrorCodes.BackendSilent}.description";
        _address.Text = isWaiting ? "" : model.FriendsAddress ?? "";
        _spinner.Active = isWaiting;
        _retryButton.Object.Active = !isWaiting;
    }

    /// <summary>
    /// Skia measures from the right and clockwise, so 215 to 325 degrees is an arc centred on the
    /// top. Half of the 16 wide stroke lies outside the given size.
    /// </summary>
    static void DrawArc(Painter painter, Vector2 size) =>
        painter.Canvas.DrawArc(new SKRect(0, 0, size.X, size.Y), 215, 110, false, painter.Stroke(Palette.Lamp, 16, SKStrokeCap.Round));

    /// <summary>Circles for as long as something may still happen by itself.</summary>
    sealed class Turning : Component
    {
        /// <summary>
        /// Scaled by the frame's time, so the speed doesn't depend on the frame rate.
        /// </summary>
        protected override void Update() => Object.Angle += 120 * Runtime.Time.Delta;
    }
}
