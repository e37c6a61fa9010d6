namespace Fieldmark.Art;

public enum FieldPosition { Goalkeeper = 1, Defender, Midfielder, Forward }

/// <summary>What a printing is worth looking at twice for: the rarer it is, the warmer its foil.</summary>
public enum Finish { Ordinary, Mint, Sea, Ember, Gold }

/// <summary>Everything about a card that its picture follows from.</summary>
/// <param name="Tier">1 to 9; above that the special tiers. The middle one of those can be played, so it has room for numbers.</param>
/// <param name="Copies">How many exist of a numbered parallel; 0 for an ordinary card.</param>
/// <param name="HasAbility">A card with an ability gives its text a little of the picture's height.</param>
/// <param name="Season">Decides how the card is cut; 0 for a card that belongs to none.</param>
/// <param name="Wave">The colours of a special wave.</param>
public sealed record CardFacts(
    string Id, string FirstName, string Surname, string Club, FieldPosition Position, int Tier, int Copies = 0, bool HasAbility = false,
    int Season = 0, WaveInks? Wave = null)
{
    public const int FirstSpecialTier = 10;

    /// <summary>The whole card is the picture.</summary>
    public bool IsPoster => Tier >= FirstSpecialTier && Tier != FirstSpecialTier + 1;

    public Finish Finish => FinishOf(Copies);

    /// <param name="copies">How many exist of a numbered parallel; 0 for an ordinary card.</param>
    public static Finish FinishOf(int copies) => copies switch
    {
        <= 0 => Finish.Ordinary,
        1 => Finish.Gold,
        <= 5 => Finish.Ember,
        <= 25 => Finish.Sea,
        _ => Finish.Mint,
    };

    /// <summary>The footballer on the card. Face, hair, build and number belong to the name, the pose to the card.</summary>
    public Footballer Footballer => Casting.Of(this);
}
