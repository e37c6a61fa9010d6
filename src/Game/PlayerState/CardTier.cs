namespace Fieldmark.Game.PlayerState;

/// <summary>How rare a card is, from common to unique.</summary>
public enum CardTier
{
    Invalid = 0,
    Base = 1,
    Tier2 = 2,
    Tier3 = 3,
    Tier4 = 4,
    Tier5 = 5,
    Tier6 = 6,
    Tier7 = 7,
    Tier8 = 8,
    Tier9 = 9,
    Collector = 10,
    FieldmarkPerformers = 11,
    Exclusive = 12,
}
