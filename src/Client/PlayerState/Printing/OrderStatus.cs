namespace Fieldmark.Client.PlayerState.Printing;

/// <summary>An order of printed cards, or what one would cost.</summary>
public sealed record OrderStatus
{
    /// <summary>Null as long as it is only an estimate.</summary>
    public string? OrderID { get; init; }

    /// <summary>Copies by card id.</summary>
    public SortedDictionary<string, int> CardIds { get; init; } = [];

    public SortedDictionary<CardPrintingAccessoryType, int> Accessories { get; init; } = [];

    /// <summary>What the order is worth, in hundredths of the currency.</summary>
    public int TrackingTotal { get; init; }
}

/// <summary>What comes with printed cards.</summary>
public enum CardPrintingAccessoryType
{
    MagneticCase = 0,
    FieldmarkBox = 1,
    PennySleeve = 2,
    TopLoader = 3,
    SliderBox = 4,
}
