/*
 * Builds the scene for releasing copies of one card, and keeps its model up to date. CreateModel
 * joins the card, the chosen card back and the release offer, and needs the services from
 * Initialise. A press on the model's button releases nothing yet: it opens the question, which
 * then releases through the service.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Collection.Releasing;

/// <summary>Releases copies of the card that is named by "CardId". The popup stays, and follows what is left.</summary>
public sealed class CardCollectionReleaseCardLocationLoader(ConfirmReleasePopupViewModel question)
    : BaseScreenLocationLoader<CardCollectionReleaseCardViewModel, CardCollectionReleaseCardModel>
{
    ICardDataService _cards = null!;
    ICardReleasingService _releasing = null!;
    ICosmeticsService _cosmetics = null!;

    public static SceneObject Build()
    {
        // The loader and the scene must get the same instance, or the loader would open a popup
        // that isn't in the scene.
        var question = new ConfirmReleasePopupViewModel();
        return new CardCollectionReleaseCardLocationLoader(question) { ViewModel = new(), NavigateBackOnError = true }
            .AsScene("Release", question);
    }

    void Initialise(ICardDataService cards, ICardReleasingService releasing, ICosmeticsService cosmetics) =>
        (_cards, _releasing, _cosmetics) = (cards, releasing, cosmetics);

    protected override Task<IObservable<CardCollectionReleaseCardModel>?> CreateModel(Parameters? parameters)
    {
        var cardId = CardPopup.CardIdOf(parameters, this);
        // CombineLatest waits until all three streams have sent a value, so there is no model
        // before the offer is known. A null card ends the stream with an error.
        return AtOnce(_cards.GetCard(cardId)
            .Select(card => card ?? throw new InvalidIdClientException(this))
            .CombineLatest(_cosmetics.SelectedCardBackId, _releasing.GetCardReleaseInfo(cardId), ModelOf));
    }

    CardCollectionReleaseCardModel ModelOf(CardData card, string? cardBackId, ReleaseInfo offer) =>
        new(FullCardModel.Of(card), cardBackId, offer)
        {
            OnReleasePressed = () => question.Open(ConfirmReleasePopupModel.Of(card, _releasing)),
        };
}
