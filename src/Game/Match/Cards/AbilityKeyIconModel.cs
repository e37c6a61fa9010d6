using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Cards;

/// <summary>An ability that the player can choose in the card detail, to read about it or to use it.</summary>
public sealed class AbilityKeyIconModel(AbilityIconModel abilityIconModel, bool selected)
{
    public AbilityKeyIconModel(AbilityModel? abilityModel, bool selected) : this(new AbilityIconModel(abilityModel), selected) =>
        (AbilityModel, Id) = (abilityModel, abilityModel?.Id);

    public AbilityIconModel AbilityIconModel { get; } = abilityIconModel;

    /// <summary>None for the extra flips, which are no ability of the state.</summary>
    public AbilityModel? AbilityModel { get; }

    public string? Id { get; init; }

    public bool Selected { get; set; } = selected;

    public int Number => AbilityIconModel.Number ?? 0;

    public Action? OnSelected { get; set; }
}
