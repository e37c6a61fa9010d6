namespace Fieldmark.Game.Match.Flow;

/// <summary>Clears the panels, hands and controls off the pitch when a duel comes, and all but the panels for whoever picks cards there.</summary>
public sealed class MatchHud : Component
{
    const float Seconds = 0.25f, WayUp = 220, WayDown = 740;

    readonly List<(BaseTween Hide, bool IsOnTable)> _parts = [];
    bool _isTableCleared;

    public bool IsVisible { get; private set; } = true;

    /// <summary>Holds what leaves over the upper edge.</summary>
    public SceneObject Upper(params ReadOnlySpan<SceneObject?> parts) => Holder(-WayUp, isOnTable: false).Children(parts);

    /// <summary>Holds what leaves over the lower edge.</summary>
    public SceneObject Lower(params ReadOnlySpan<SceneObject?> parts) => Holder(WayDown, isOnTable: false).Children(parts);

    /// <summary>The same for what lies between the upper panel and the pitch.</summary>
    public SceneObject UpperTable(params ReadOnlySpan<SceneObject?> parts) => Holder(-WayUp, isOnTable: true).Children(parts);

    /// <summary>The same for what lies between the pitch and the lower panel.</summary>
    public SceneObject LowerTable(params ReadOnlySpan<SceneObject?> parts) => Holder(WayDown, isOnTable: true).Children(parts);

    public void Snap(bool isVisible)
    {
        IsVisible = isVisible;
        foreach (var (hide, isOnTable) in _parts)
            hide.Snap(IsHidden(isOnTable));
    }

    public void Play(bool isVisible)
    {
        IsVisible = isVisible;
        Move();
    }

    public void ClearTable(bool isCleared)
    {
        _isTableCleared = isCleared;
        Move();
    }

    void Move()
    {
        foreach (var (hide, isOnTable) in _parts)
            hide.SetState(IsHidden(isOnTable)).RunOn();
    }

    bool IsHidden(bool isOnTable) => !IsVisible || isOnTable && _isTableCleared;

    SceneObject Holder(float way, bool isOnTable)
    {
        var hide = new TweenRectPosition
        {
            End = new Vector2(0, way), Curve = new() { Time = Seconds, Direction = Curves.Direction.InOut },
        };
        _parts.Add((hide, isOnTable));
        return new SceneObject("Hud").And(hide);
    }
}
