namespace Fieldmark.Client.Core;

/// <summary>Currencies that the game names by itself.</summary>
public static class CurrencyCodes
{
    /// <summary>The game's own coins.</summary>
    public const string Gold = "GOLD";

    public const string Default = "USD";
}
