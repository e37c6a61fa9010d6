/*
 * Fades its layer in whenever it is enabled and holds the back button disabled under the given
 * reason until it is disabled again; without a navigator only the fade remains.
 */
using Fieldmark.Client.Navigation;

namespace Fieldmark.Client.Errors.Screens;

/// <summary>Comes in softly over everything else, and keeps the back key from moving what lies behind.</summary>
sealed class CoveringScreen : Component
{
    readonly Layer _layer = new();
    readonly Glide _shown;
    readonly BackButtonDisableReason _reason;
    ISceneNavigator? _navigator;

    public CoveringScreen(BackButtonDisableReason reason)
    {
        _reason = reason;
        _shown = new Glide(this, shown => _layer.Alpha = shown);
        this.And(_layer);
    }

    void Initialise(ISceneNavigator? navigator) => _navigator = navigator;

    protected override void OnEnable()
    {
        _navigator?.DisableBackButton(_reason, true);
        // Starts from nothing each time, or a second showing would begin at the opacity the last
        // one reached.
        _shown.Set(0);
        _shown.To(1, 0.2f).RunOn();
    }

    protected override void OnDisable() => _navigator?.DisableBackButton(_reason, false);
}
