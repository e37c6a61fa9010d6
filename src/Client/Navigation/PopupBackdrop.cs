namespace Fieldmark.Client.Navigation;

/// <summary>Blurs and dims the screen below a popup, and keeps it from being pressed from the moment the popup is on its way.</summary>
public sealed class PopupBackdrop : Component
{
    readonly Glide _shown;

    public PopupBackdrop()
    {
        var blur = new BlurBehind();
        _shown = new Glide(this, shown => blur.Alpha = shown);
        this.And(blur).Blocking().Hidden();
    }

    public Task Leave() => _shown.To(0, Ui.Kit.Popup.LeaveSeconds);

    protected override void OnEnable()
    {
        _shown.Set(0);
        _ = _shown.To(1, Ui.Kit.Popup.EnterSeconds);
    }
}
