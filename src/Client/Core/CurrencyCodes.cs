namespace Fieldmark.Client.Core;

/// <summary>The currencies in which printed cards are sold.</summary>
public static class CurrencyCodes
{
    /// <summary>The game's own coins.</summary>
    public const string Gold = "GOLD";

    public const string Default = "USD";

    public static IReadOnlyList<string> Supported { get; } = ["GBP", "USD", "EUR"];
}
