namespace Fieldmark.Game.Frontend.Competition;

/// <summary>Stands in for a page that waits for the backend, so that home doesn't show through. Only a long wait gets a ball.</summary>
public sealed class WaitingPage : Component
{
    readonly Glide _sign;

    public WaitingPage()
    {
        var layer = new Layer();
        _sign = new Glide(this, shown => layer.Alpha = shown);
        this.Children(Page(), Loading("loading.fallback").And(layer));
    }

    protected override void OnEnable()
    {
        _sign.Set(0);
        _sign.To(1, 0.2f, delay: 0.4f).RunOn();
    }
}
