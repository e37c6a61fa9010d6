using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>A number on a card.</summary>
public sealed class CardStatModel
{
    /// <summary>No number yet: the first one after it doesn't count as a change.</summary>
    public CardStatModel() { }

    public CardStatModel(int value) : this(value, value) { }

    public CardStatModel(CharacterStat stat) : this(stat.Value, stat.BaseValue) { }

    public CardStatModel(CardStat stat) : this(stat.Value, stat.BaseValue) { }

    CardStatModel(int value, int baseValue) => (Value, BaseValue, IsInitialised) = (value, baseValue, true);

    public int Value { get; set; }

    /// <summary>As it is printed.</summary>
    public int BaseValue { get; }

    /// <summary>Decides the colours.</summary>
    public CardTier Tier { get; set; }

    public bool IsInitialised { get; }
}
