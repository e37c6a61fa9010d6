using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Match.Cards;

/// <summary>What an ability does, and whether it does it now.</summary>
public sealed class AbilityKeyDescriptionModel(AbilityType abilityType, AbilityActiveType abilityActiveType)
{
    public AbilityKeyDescriptionModel(AbilityKeyIconModel key, CardAbility? cardAbility)
        : this(key.AbilityIconModel.Type, key.AbilityIconModel.ActiveType) => (CardAbility, Number) = (cardAbility, key.Number);

    /// <summary>The kind of ability whose texts are shown.</summary>
    public AbilityType Title { get; } = abilityType;

    public AbilityActiveType Status { get; } = abilityActiveType;

    /// <summary>What is printed on the card.</summary>
    public CardAbility? CardAbility { get; }

    public int? Number { get; set; }
}
