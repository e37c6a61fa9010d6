namespace Fieldmark.Client.Core;

/// <summary>The currencies in which printed cards are sold.</summary>
public static class CurrencyCodes
{
    public const string Default = "USD";

    public static IReadOnlyList<string> Supported { get; } = ["GBP", "USD", "EUR"];
}
