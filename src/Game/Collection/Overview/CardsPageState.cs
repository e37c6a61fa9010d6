using Fieldmark.Client.Core;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Client.PlayerState.Trading;

namespace Fieldmark.Game.Collection.Overview;

/// <summary>All that one model of the cards page is made of.</summary>
sealed record CardsPageState(
    CardCollectionTab Tab,
    CardsPageState.SeasonState Seasons,
    CardsPageState.CardState Cards,
    CardsPageState.DeckState Decks,
    CardsPageState.PrintingState Printing,
    CardsPageState.ReleaseState Releasing)
{
    /// <param name="Begun">Those that the arrows lead through.</param>
    public sealed record SeasonState(Season Shown, Season[] Begun, bool IsActive, bool HasInfo);

    /// <param name="All">By id, of every season.</param>
    public sealed record CardState(
        FilteredCards Filtered, CardCollectionCardData[] OfSeason, IReadOnlyDictionary<string, CardCollectionCardData> All,
        TransferList TransferList, bool ShowScore);

    /// <param name="ChosenId">What the player asked for; the season may have no such deck.</param>
    public sealed record DeckState(IReadOnlyList<Deck> All, string? ChosenId);

    public sealed record PrintingState(Basket Basket, OrderStatus Status, PrintingSummary? Summary);

    public sealed record ReleaseState(ReleaseInfo? Estimate, int Batch, bool IsRunning);

    public Deck[] SeasonDecks => field ??=
        [.. Decks.All.Where(deck => deck.Season == Seasons.Shown.SeasonNumber).OrderBy(deck => deck.Id, StringComparer.Ordinal)];

    public int DeckIndex => Math.Max(0, Array.FindIndex(SeasonDecks, deck => deck.Id == Decks.ChosenId));

    public Deck Deck => SeasonDecks[DeckIndex];
}
