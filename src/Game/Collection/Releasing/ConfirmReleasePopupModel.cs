using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Releasing;

namespace Fieldmark.Game.Collection.Releasing;

/// <summary>The question before a release. It follows the offer, so that what it says is what will happen.</summary>
/// <param name="Card">What one copy is released of; without it the question counts the cards of the offer.</param>
public sealed record ConfirmReleasePopupModel(IObservable<ReleaseInfo?> Offer, Action OnReleasePressed, CardData? Card = null)
{
    /// <summary>Asks for one copy of the card, and releases it.</summary>
    public static ConfirmReleasePopupModel Of(CardData card, ICardReleasingService releasing) =>
        new(releasing.GetCardReleaseInfo(card.Id), () => releasing.ReleaseCard(card.Id).Subscribe(), card);
}
