namespace Fieldmark.Client.Navigation;

/// <summary>
/// Comes in softly over everything else. Meanwhile nothing opens by itself below it, and the back key moves nothing there.
/// </summary>
sealed class CoveringScreen : Component
{
    readonly Layer _layer = new();
    readonly Glide _shown;
    readonly BackButtonDisableReason _reason;
    ISceneNavigator? _navigator;
    IPopupGate? _gate;
    IDisposable? _hold;

    public CoveringScreen(BackButtonDisableReason reason)
    {
        _reason = reason;
        _shown = new Glide(this, shown => _layer.Alpha = shown);
        this.And(_layer);
    }

    void Initialise(ISceneNavigator? navigator, IPopupGate? gate) => (_navigator, _gate) = (navigator, gate);

    protected override void OnEnable()
    {
        _navigator?.DisableBackButton(_reason, true);
        _hold = _gate?.Hold();
        _shown.Set(0);
        _shown.To(1, 0.2f).RunOn();
    }

    protected override void OnDisable()
    {
        _navigator?.DisableBackButton(_reason, false);
        _hold?.Dispose();
    }
}
