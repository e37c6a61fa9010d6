namespace Fieldmark.Game.Match.Flow;

/// <summary>Clears the panels, hands and controls off the pitch when a duel comes, and all but the panels for whoever picks cards there.</summary>
public sealed class MatchHud : Component
{
    const float Seconds = 0.25f, WayUp = 220, WayDown = 740;

    readonly List<(SceneObject Part, float Way, bool IsOnTable)> _parts = [];
    readonly Glide _gone, _cleared;

    public MatchHud() => (_gone, _cleared) = (new Glide(this, _ => Place()), new Glide(this, _ => Place()));

    public bool IsVisible => _gone.Target == 0;

    /// <summary>Holds what leaves over the upper edge.</summary>
    public SceneObject Upper(params ReadOnlySpan<SceneObject?> parts) => Holder(-WayUp, isOnTable: false).Children(parts);

    /// <summary>Holds what leaves over the lower edge.</summary>
    public SceneObject Lower(params ReadOnlySpan<SceneObject?> parts) => Holder(WayDown, isOnTable: false).Children(parts);

    /// <summary>The same for what lies between the upper panel and the pitch.</summary>
    public SceneObject UpperTable(params ReadOnlySpan<SceneObject?> parts) => Holder(-WayUp, isOnTable: true).Children(parts);

    /// <summary>The same for what lies between the pitch and the lower panel.</summary>
    public SceneObject LowerTable(params ReadOnlySpan<SceneObject?> parts) => Holder(WayDown, isOnTable: true).Children(parts);

    public void Snap(bool isVisible) => _gone.Set(isVisible ? 0 : 1);

    public void Play(bool isVisible) => _ = _gone.To(isVisible ? 0 : 1, Seconds, Ease.In);

    public void ClearTable(bool isCleared)
    {
        if (isCleared != _cleared.Target > 0)
            _ = _cleared.To(isCleared ? 1 : 0, Seconds, Ease.InOut);
    }

    void Place()
    {
        foreach (var (part, way, isOnTable) in _parts)
            part.Moved(0, way * Math.Max(_gone.Value, isOnTable ? _cleared.Value : 0));
    }

    SceneObject Holder(float way, bool isOnTable)
    {
        var holder = new SceneObject("Hud");
        _parts.Add((holder, way, isOnTable));
        return holder;
    }
}
