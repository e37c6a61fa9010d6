namespace Fieldmark.Game.Match.Flow;

/// <summary>Clears the panels, hands and controls off the pitch when a duel comes.</summary>
public sealed class MatchHud : Component
{
    const float Seconds = 0.25f, WayUp = 220, WayDown = 740;

    readonly List<(SceneObject Part, float Way)> _parts = [];
    readonly Glide _gone;

    public MatchHud() => _gone = new Glide(this, gone =>
    {
        foreach (var (part, way) in _parts)
            part.Moved(0, way * gone);
    });

    /// <summary>Holds what leaves over the upper edge.</summary>
    public SceneObject Upper(params ReadOnlySpan<SceneObject?> parts) => Holder(-WayUp).Children(parts);

    /// <summary>Holds what leaves over the lower edge.</summary>
    public SceneObject Lower(params ReadOnlySpan<SceneObject?> parts) => Holder(WayDown).Children(parts);

    public void Snap(bool isVisible) => _gone.Set(isVisible ? 0 : 1);

    /// <summary>Nobody waits for it: the duel's curtain closes meanwhile.</summary>
    public void Leave()
    {
        if (_gone.Target == 1)
            return;
        this.PostSound(AudioIds.EVENTS.UI_WIPEHUD_BIG_OUT);
        _ = _gone.To(1, Seconds, Ease.In);
    }

    SceneObject Holder(float way)
    {
        var holder = new SceneObject("Hud");
        _parts.Add((holder, way));
        return holder;
    }
}
