using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>The place for a card that is discarded.</summary>
/// <param name="Active">The player holds such a card.</param>
/// <param name="IsHovered">He holds it over the place.</param>
public sealed record DiscardZoneModel(bool Active, bool IsHovered)
{
    public DiscardZoneModel(GameModel game) : this(game.InputState?.CardToDiscard != null, game.InputState?.Discarding == true) { }

    public Action<SceneObject>? ItemDropped { get; set; }
}
