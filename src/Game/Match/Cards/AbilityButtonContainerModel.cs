using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Cards;

/// <summary>What the player can activate on one of his cards on the pitch.</summary>
public sealed class AbilityButtonContainerModel : BaseContainerModel<AbilityButtonModel>
{
    public AbilityButtonContainerModel(CharacterModel character) => Models = character is { IsPlayer: true, Position: not null }
        ? [.. character.Abilities.Values.Where(IsPaidFor).Select(static ability => new AbilityButtonModel(ability))]
        : [];

    static bool IsPaidFor(AbilityModel ability) => ability.State.Type == AbilityType.Activate;
}
