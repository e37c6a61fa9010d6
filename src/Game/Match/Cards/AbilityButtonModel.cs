using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Cards;

/// <summary>An ability that can be activated with one press.</summary>
public sealed class AbilityButtonModel(AbilityModel ability)
{
    public string Id { get; } = ability.Id;

    public bool CanActivate { get; } = ability.CanActivate;

    public bool Used { get; } = ability.State.Used;

    public int Cost { get; } = ability.State.Cost;

    public Action? Activate { get; set; }
}
