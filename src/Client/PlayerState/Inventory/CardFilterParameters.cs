namespace Fieldmark.Client.PlayerState.Inventory;

/// <summary>Filter and order of every list of cards. The default value lets everything through, by card number.</summary>
public readonly record struct CardFilterParameters
{
    static readonly CardTier[] Unplayable = [CardTier.Collector, CardTier.Exclusive];

    /// <summary>Texts to look for, separated by commas; a card must have them all.</summary>
    public string? SearchTerm { get; init; }

    public CardTier? Rarity { get; init; }

    /// <summary>Filters are equal only when this is the same array.</summary>
    public CardTier[]? HideRarities { get; init; }

    public CardWave? Wave { get; init; }

    public bool? Printable { get; init; }

    public bool? Owned { get; init; }

    public Parallels? Parallels { get; init; }

    public bool? Boosted { get; init; }

    public SkillType? Skill { get; init; }

    public PlayerPosition? Position { get; init; }

    public bool? InDeck { get; init; }

    /// <summary>The season's number.</summary>
    public int? Season { get; init; }

    public OfferState? OfferState { get; init; }

    public BuyType? BuyType { get; init; }

    public SortType SortType { get; init; }

    public SortDirection SortDirection { get; init; }

    public int MinCopies { get; init; }

    public static CardFilterParameters CardCollectionDefault => new() { Owned = true };

    public static CardFilterParameters CardCollectionSeasonDefault(int? season) => new() { Owned = true, Season = season };

    public static CardFilterParameters OwnedOnly => new() { Owned = true };

    public static CardFilterParameters PrintableOnly => new() { Printable = true };

    public static CardFilterParameters DuplicatesOnly => new() { MinCopies = 2 };

    /// <summary>What can be put into a deck.</summary>
    public static CardFilterParameters OwnedNonCollectorOnly => new() { Owned = true, HideRarities = Unplayable };

    public static CardFilterParameters TradingDefault => new() { SortType = SortType.Price };

    public static CardFilterParameters TradingSeasonDefault(int? season) => new() { Season = season, SortType = SortType.Price };

    /// <summary>
    /// Whether anything is set otherwise that the player sees only in the filter's popup, unlike season, search and order.
    /// </summary>
    public bool IsSetUnlike(CardFilterParameters other) => other != this with
    {
        Season = other.Season, SearchTerm = other.SearchTerm, SortType = other.SortType, SortDirection = other.SortDirection,
    };

    /// <summary>This filter, with whatever the other one says in its place. Only this one says anything about parallels.</summary>
    public CardFilterParameters WithOverride(CardFilterParameters overrideFilter, bool includeSort) => new()
    {
        SearchTerm = string.IsNullOrEmpty(overrideFilter.SearchTerm) ? SearchTerm : overrideFilter.SearchTerm,
        Rarity = overrideFilter.Rarity ?? Rarity,
        HideRarities = overrideFilter.HideRarities ?? HideRarities,
        Wave = overrideFilter.Wave ?? Wave,
        Printable = overrideFilter.Printable ?? Printable,
        Owned = overrideFilter.Owned ?? Owned,
        Parallels = Parallels,
        Boosted = overrideFilter.Boosted ?? Boosted,
        Skill = overrideFilter.Skill ?? Skill,
        Position = overrideFilter.Position ?? Position,
        InDeck = overrideFilter.InDeck ?? InDeck,
        Season = overrideFilter.Season ?? Season,
        OfferState = overrideFilter.OfferState ?? OfferState,
        BuyType = overrideFilter.BuyType ?? BuyType,
        SortType = includeSort ? overrideFilter.SortType : SortType,
        SortDirection = includeSort ? overrideFilter.SortDirection : SortDirection,
        MinCopies = Math.Max(0, Math.Max(MinCopies, overrideFilter.MinCopies)),
    };
}
