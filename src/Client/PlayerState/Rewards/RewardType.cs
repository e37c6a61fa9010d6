namespace Fieldmark.Client.PlayerState.Rewards;

/// <summary>The kinds of things that a player is given.</summary>
public enum RewardType
{
    CardPack = 0,
    Card = 1,
    Currency = 2,
    Cosmetic = 3,
    Consumable = 4,
    Pass = 5,
}
