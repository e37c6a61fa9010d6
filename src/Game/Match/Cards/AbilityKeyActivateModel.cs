using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Flow;

namespace Fieldmark.Game.Match.Cards;

/// <summary>An ability that the player pays for, and whether he can.</summary>
public sealed class AbilityKeyActivateModel(AbilityKeyIconModel key, int currentEnergy)
{
    public AbilityModel? AbilityModel { get; } = key.AbilityModel;

    public int CurrentEnergy { get; } = currentEnergy;

    public int Cost => AbilityModel?.State.Cost ?? 0;

    public bool Used => AbilityModel?.State.Used ?? false;

    public bool CanActivate => AbilityModel?.CanActivate ?? false;

    public AbilityActiveType ActiveType => AbilityModel?.State.ActiveType ?? AbilityActiveType.Invalid;

    /// <summary>The rule that keeps it from being used now, other than its price and that it was used already.</summary>
    public Refusal? Refusal { get; init; }

    public Action? Activate { get; set; }
}
