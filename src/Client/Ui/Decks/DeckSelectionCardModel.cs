using System.Reactive.Linq;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Collection;

namespace Fieldmark.Client.Ui.Decks;

/// <summary>A card of the deck that is about to be played.</summary>
public sealed record DeckSelectionCardModel(IObservable<FullCardModel> FullCardModel, CardBoostIndicatorModel? CardBoostIndicatorModel)
{
    public DeckSelectionCardModel(IObservable<CardData?> card, CardBoostIndicatorModel? boost = null)
        : this(card.Select(Cards.FullCardModel.Of), boost) { }

    /// <summary>Shows the card large enough to be read.</summary>
    public Action? OnPressed { get; init; }
}

public sealed class DeckSelectionCardContainerModel(IReadOnlyList<DeckSelectionCardModel>? models = null, bool hasGoalkeeper = false)
    : FrontendCardContainerModel<DeckSelectionCardModel>(models, hasGoalkeeper);
