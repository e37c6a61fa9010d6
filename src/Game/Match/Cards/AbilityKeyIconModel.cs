using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Lists;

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

/// <summary>All abilities of a card, to choose from.</summary>
public sealed class AbilityKeyIconContainerModel : BaseContainerModel<AbilityKeyIconModel>
{
    public AbilityKeyIconContainerModel(CharacterModel character, string? activeId)
    {
        var keys = character.Abilities.Values.Select(ability => new AbilityKeyIconModel(ability, ability.Id == activeId)).ToList();
        if (AbilityIconModel.ExtraSkillFlips(character) is { } flips)
            keys.Add(new AbilityKeyIconModel(flips, false) { Id = $"{character.CardData?.Id}_SKILLFLIPS" });
        Models = keys;
    }
}
