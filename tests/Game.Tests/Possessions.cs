/*
 * Compares what the client's state and the screen show with what the backend keeps, and steps the
 * game until they agree.
 */
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Tests.PlayerState;

namespace Fieldmark.Game.Tests;

/// <summary>What the player owns, as far as his game knows.</summary>
static class Possessions
{
    /// <summary>
    /// Gives -1 before a wallet has come but 0 for a wallet without gold, so waiting for 0 coins
    /// does not end too early.
    /// </summary>
    public static int Coins(this TestGame game) => game.Now(player => player.OnWalletChanged)?.GetValueOrDefault("GOLD") ?? -1;

    public static int Cards(this TestGame game) => game.Now(player => player.OnCardInventoryChanged)?.CardInstances.Length ?? -1;

    public static void WaitForCoins(this TestGame game, int coins) => game.StepUntil(() => game.Coins() == coins, $"{coins} coins");

    public static void WaitForWhatTheBackendHas(this TestGame game) =>
        game.StepUntil(() => HasWhatTheBackendHas(game), "The backend's wallet and cards on the screen");

    /// <summary>
    /// Cards must match both ways, whatever their order. A currency that only the client has is
    /// noticed just where a purse shows it, since the backend's amount then counts as 0.
    /// </summary>
    static bool HasWhatTheBackendHas(TestGame game)
    {
        var kept = game.Kept;
        var copies = game.Now(state => state.OnCardInventoryChanged)?.CardInstances.Select(copy => copy.Id) ?? [];
        var wallet = game.Now(state => state.OnWalletChanged);
        return copies.ToHashSet().SetEquals(kept.Cards.Select(copy => copy.Id))
            && kept.Wallet.All(coins => wallet?.GetValueOrDefault(coins.Key) == coins.Value)
            && game.Seen<CurrencyItemViewModel>()
                .All(purse => purse.Model!.CurrencyAmount == kept.Wallet.GetValueOrDefault(purse.Model.CurrencyId));
    }
}
