namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>The tiers that a filter offers.</summary>
public enum CardTier
{
    Base = 0,
    Tier2 = 1,
    Tier3 = 2,
    Tier4 = 3,
    Tier5 = 4,
    Tier6 = 5,
    Tier7 = 6,
    Tier8 = 7,
    Tier9 = 8,
    Collector = 9,
    FieldmarkPerformers = 10,
    Exclusive = 11,
}

/// <summary>The waves that a filter offers; cards of the others are only found without it.</summary>
public enum CardWave
{
    Wave1 = 0,
    Wave2 = 1,
    Wave3 = 2,
    Wave4 = 3,
}

/// <summary>Whether a card is another print of one, and how many there are of it.</summary>
public enum Parallels
{
    Yes = 0,
    No = 1,
    V199 = 2,
    V99 = 3,
    V75 = 4,
    V49 = 5,
    V25 = 6,
    V14 = 7,
    V10 = 8,
    V5 = 9,
    V3 = 10,
    V1 = 11,
}

/// <summary>The skills that a filter offers.</summary>
public enum SkillType
{
    Strength = 0,
    Speed = 1,
    Control = 2,
    Accuracy = 3,
    Leadership = 4,
}

/// <summary>The positions that a filter offers.</summary>
public enum PlayerPosition
{
    Goalkeeper = 0,
    Defender = 1,
    Midfielder = 2,
    Forward = 3,
}

/// <summary>How the player's offers for a card stand.</summary>
public enum OfferState
{
    Offers = 0,
    NoOffers = 1,
    Winning = 2,
    NotWinning = 3,
}

/// <summary>How a card is sold.</summary>
public enum BuyType
{
    Auction = 0,
    InstantBuy = 1,
}
