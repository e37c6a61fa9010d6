using Fieldmark.Client.Navigation;

namespace Fieldmark.Client.PlayerState.Store;

/// <summary>The way to the popup that tells a player what he lacks, and offers it.</summary>
public static class NotEnoughCurrency
{
    public const string Route = "/frontend/not-enough-currency", MissingCurrencies = "missingCurrencies";

    /// <param name="missing">By currency, how much the player is short.</param>
    public static void ShowNotEnoughCurrency(this INavigationService navigation, Dictionary<string, int> missing) =>
        navigation.PushState(Route, new Parameters { { MissingCurrencies, missing } });
}
