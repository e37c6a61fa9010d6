namespace Fieldmark.Client.Navigation;

/// <summary>Lets a dialog that fills the stage come and go as popups do. It lies beside the dialog's loader.</summary>
public sealed class DialogFade : Component, ILocationLoader
{
    readonly Layer _layer = new() { Alpha = 0 };
    readonly NotYet _notYet = new();
    readonly Glide _shown;

    public DialogFade() => _shown = new Glide(this, shown =>
    {
        _layer.Alpha = shown;
        _notYet.Follow(shown);
    });

    public Task NavigateTo(Uri url, Parameters? parameters) => Task.CompletedTask;

    public void OnLoaded(Uri url, Parameters? parameters) { }

    public void OnError(Exception ex) { }

    public void OnFocusGained() => _shown.To(1, Kit.Popup.EnterSeconds).RunOn();

    public void OnFocusLost() => _shown.To(0, Kit.Popup.LeaveSeconds).RunOn();

    protected override void Awake() => this.And(_layer).And(new PopupAudio()).Children(_notYet);
}
