using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Collection.Releasing;

/// <summary>How the buttons say what a release brings.</summary>
static class ReleaseCost
{
    /// <summary>The button is off while the offer is unknown, or holds no card.</summary>
    public static StoreCostModel Of(ReleaseInfo? offer, LocalizedString words, Action? onPressed = null) =>
        new(offer == null ? "…" : Currencies.Price(offer.Reward, offer.CurrencyId ?? ""), onPressed)
        {
            CurrencyId = offer?.CurrencyId ?? CurrencyCodes.Gold, Words = words, CanBuy = offer?.CardCount > 0,
        };
}
