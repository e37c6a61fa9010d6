using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Navigation;

/// <summary>
/// Lets one screen follow on another without a gap: what was there stays in sight as a picture, until the next can be shown. Behind a popup
/// the screen is blurred and dimmed.
/// </summary>
public sealed class ScreenshotBackgroundScreenViewModel : ModelView<ScreenshotBackgroundScreenModel>
{
    readonly BlurBehind _blur = new() { Alpha = 0 };
    readonly HitArea _blurArea;
    readonly Glide _blurred, _shown;

    public ScreenshotBackgroundScreenViewModel()
    {
        _blurred = new Glide(this, Blur);
        _shown = new Glide(this, Fade);
        _blurArea = _blur.With(new HitArea { Enabled = false });
        RawImage.And(new HitArea());
        this.Children(_blur.Hidden());
    }

    /// <summary>Belongs in front of all that changes, while the rest lies between a screen and its popup.</summary>
    public RawImage RawImage { get; } = new RawImage { Sampling = new(SKFilterMode.Linear) }.Hidden();

    /// <summary>A popup comes, or goes. From the moment it is on its way the screen can't be pressed.</summary>
    public Task SetBlurred(bool isBlurred)
    {
        if (_blurArea.Enabled == isBlurred)
            return Task.CompletedTask;
        _blurArea.Enabled = isBlurred;
        _blur.Object.Active |= isBlurred;
        return _blurred.To(isBlurred ? 1 : 0, isBlurred ? Kit.Popup.EnterSeconds : Kit.Popup.LeaveSeconds);
    }

    /// <summary>Hides the screen behind a picture of it. The one before may still be fading, and is no part of it.</summary>
    public void Cover(Func<SKImage> capture)
    {
        Model = new();
        Model = new(capture());
    }

    /// <summary>Whether its picture hides everything.</summary>
    public bool IsWhole => _shown.Value >= 1;

    /// <summary>Holds on to a picture that still hides everything. Answers false when there is none.</summary>
    public bool Keep()
    {
        if (!IsWhole)
            return false;
        _shown.Set(1);
        return true;
    }

    /// <summary>
    /// The picture gives way to what lies behind it. Until it has gone it takes all presses, which were meant for what it shows.
    /// </summary>
    public void Reveal(float delay = 0)
    {
        if (_shown.Value > 0)
            _shown.To(0, Kit.Popup.LeaveSeconds, delay: delay).RunOn();
    }

    protected override void Show(ScreenshotBackgroundScreenModel model)
    {
        RawImage.Picture?.Dispose();
        RawImage.Picture = model.Screenshot;
        var stage = Runtime.Stage;
        var corner = stage.FromWindow(stage.Pixels.Location);
        RawImage.At(corner.X, corner.Y, stage.Pixels.Width / stage.Scale, stage.Pixels.Height / stage.Scale);
        _shown.Set(model.Screenshot == null ? 0 : 1);
    }

    protected override void OnDestroy() => RawImage.Picture?.Dispose();

    void Blur(float blurred)
    {
        _blur.Alpha = blurred;
        _blur.Object.Active = blurred > 0;
    }

    void Fade(float shown)
    {
        RawImage.Alpha = shown;
        RawImage.Object.Active = shown > 0;
        // Its picture is as large as the window.
        if (shown <= 0 && Model?.Screenshot != null)
            Model = new();
    }
}
