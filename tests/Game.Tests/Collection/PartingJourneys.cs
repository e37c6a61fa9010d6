/*
 * Plays through giving cards away on the Release and Transfer tabs, and checks which copy goes and
 * which stays. A test first cuts the player down to his deck, then gives him known copies, so that
 * the counts of spare ones can be worked out by hand. It acts on the page and compares tiles and
 * messages with the copies, gold and transfer list in game.Kept. Copies in decks, copies on the
 * list and the last copy of a card are treated differently, and most numbers here follow from
 * that.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Collection.Drawers;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Xunit;

namespace Fieldmark.Game.Tests.Collection;

/// <summary>Releasing copies and listing them, without ever losing one that the player wanted.</summary>
public sealed class PartingJourneys
{
    /// <summary>
    /// Counts the saved copies of one card, listed ones included, as digital and printable. So (1,
    /// 2) means one digital copy and two printable ones.
    /// </summary>
    static (int Digital, int Printable) Copies(TestGame game, string cardId)
    {
        var copies = game.Kept.Cards.FindAll(copy => copy.CardId == cardId);
        return (copies.Count(copy => !copy.Printable), copies.Count(copy => copy.Printable));
    }

    static int Gold(TestGame game) => game.Kept.Wallet["GOLD"];

    static void TapStarting(TestGame game, string start) => game.Tap(game.See<Label>(label =>
        label.Text.StartsWith(start, StringComparison.Ordinal) && label.Object.GetInParents<Button>()?.CanBeUsed == true).Text);

    /// <summary>
    /// Works while the Release tab is open, since the cast fails on the drawer of another tab. The
    /// estimate can be null.
    /// </summary>
    static ReleaseInfo? Estimate(TestGame game) => ((CardCollectionReleaseDrawerModel)game.Page().Drawer!).Estimate;

    [Fact]
    public void Single_releases_take_digital_copies_first_also_a_listed_one_and_leave_one()
    {
        using var game = TestGame.AtHome();
        var card = game.KeepOnlyTheDeck()[3];
        game.OpenCards("Release");
        game.See("Nothing to release: you have no spare copies of this season.");
        game.Give(card, digital: 1, printable: 2);
        // The copy from the deck goes on the list. Of four copies, two digital and two printable,
        // one is listed and one has to stay, which makes the two spare ones that the tile shows.
        game.Change(player => player with { TransferList = ["own-" + card] });
        game.StepUntil(() => game.TileOf(card).Model!.CopyCount == 2, "Two spare copies");
        // Gold and reward are read before the first release, as the sum at the end is reckoned
        // from them.
        var (gold, reward) = (Gold(game), game.First(game.Get<ICardReleasingService>().GetCardReleaseInfo(card)).Reward);
        var data = game.First(game.Get<ICardDataService>().OnCardDataUpdated)[card];
        var name = $"{data.FirstName} {data.SecondName} ({(data.Tier == CardTier.Base ? "Base" : $"Tier {(int)data.Tier}")})";

        game.Tap(game.TileOf(card).Action());
        // Declines the first question; the copy must still be there when it is asked again.
        game.Tap("Keep it");
        game.Step(0.5);
        game.Tap(game.TileOf(card).Action());
        game.See($"One digital copy of {name} will be gone for good.");
        game.Look("cards-release-one");
        // The second click must not release a second copy: (2, 2) becomes (1, 2). The digital copy
        // that isn't listed goes first.
        game.DoubleClick(game.PlaceOf($"Get {reward}"));
        game.See($"Released: +{reward} {(reward == 1 ? "coin" : "coins")}");
        game.StepUntil(() => game.TileOf(card).Model!.CopyCount == 1, "One spare copy");
        Assert.Equal((1, 2), Copies(game, card));

        // The popup counts the listed copy too. Three copies less the one that stays make two
        // spare, while the tile in the grid says one.
        game.Tap(game.TileOf(card));
        // The listed one goes before those that can be printed.
        game.See("You have 2 spare copies. A released card is gone for good.");
        game.Look("cards-release-popup");
        game.Tap($"Release 1, +{reward}");
        game.See($"The copy of {name} on your transfer list will be gone for good.");
        game.Tap($"Get {reward}");
        game.StepUntil(() => Copies(game, card) == (0, 2), "The listed copy has gone");
        Assert.Empty(game.Kept.TransferList);
        game.See("You have 1 spare copy. A released card is gone for good.");
        game.Tap($"Release 1, +{reward}");
        game.See($"One printable copy of {name} will be gone for good.");
        game.Tap($"Get {reward}");
        // Before the inventory has heard of it.
        game.Inside(() => game.Get<ICardReleasingService>().ReleaseCard(card).Subscribe());
        game.See("You have no spare copy. The last one stays with you.");
        // Three releases were confirmed, so three rewards are paid. The extra call to the service,
        // made while the last release was still under way, takes neither the last copy nor adds
        // gold.
        Assert.Equal(((0, 1), gold + 3 * reward), (Copies(game, card), Gold(game)));
    }

    [Fact]
    public void A_bulk_release_does_what_its_question_says_and_spares_parallels_and_listed_copies()
    {
        var (failures, gate) = (0, new BehaviorSubject<bool>(true));
        // Holds back every estimate while the gate is closed and lets the first one that passes
        // fail with a timeout. The throw sits inside SelectMany, so it arrives as an error of the
        // stream, and a retry runs the selector again and gets the real answer. That the drawer
        // shows a number at all proves that it asks again.
        using var game = TestGame.AtHome(replace: services => services.Intercept<ITradingApi>((_, answer) =>
            answer is IObservable<EstimateBulkReleaseCardsOutcomeResponse> estimate
                ? gate.FirstAsync(isOpen => isOpen).SelectMany(_ => failures++ == 0 ? throw new TimeoutException() : estimate)
                : answer));
        var deck = game.KeepOnlyTheDeck();
        var cards = game.First(game.Get<ICardDataService>().OnCardDataUpdated);
        var common = deck.Where(id => cards[id].Tier == CardTier.Base).ToArray();
        var better = cards.Values.First(card => card is { Tier: CardTier.Tier2, Variant: null } && card.Season == cards[deck[0]].Season).Id;
        // The parallel of the lowest tier, so that its variant and not its tier is what spares it
        // once the limit is raised.
        var parallel = cards.Values.Where(card => card.Variant != null && card.Season == cards[deck[0]].Season).MinBy(card => card.Tier)!;
        game.Give(common[0], digital: 3);
        game.Give(common[1], digital: 1);
        game.Give(better, digital: 2, printable: 1);
        game.Give(parallel.Id, digital: 3);
        game.Change(player => player with { TransferList = ["own-" + common[1]] });

        game.OpenCards("Release");
        // Up to the Base tier, common[0] has four copies and can spare three. Of common[1] one
        // copy is listed and the other is the last, so it adds none.
        game.See("3 cards, up to 25 per go");
        game.Look("cards-release");
        // Closed before the tier changes, so that the new estimate stays under way. Meanwhile the
        // button must not release anything at a price that belongs to the old choice.
        gate.OnNext(false);
        game.Pick("Base", "Tier 9");
        game.See("Counting your spare cards…");
        Assert.False(game.See<Label>(label => label.Text == "Release, +…").Object.GetInParents<Button>()!.CanBeUsed);
        gate.OnNext(true);
        // The higher limit adds the two digital copies of the better card; its printable one stays
        // as the last. The three parallels are not counted.
        game.See("5 cards, up to 25 per go");

        var (gold, reward) = (Gold(game), Estimate(game)!.Reward);
        game.Tap($"Release, +{reward}");
        game.See("Release 5 cards?");
        game.Look("cards-release-many");
        game.Tap($"Get {reward}");
        game.See($"Released: +{reward} coins");
        game.See("No spare cards up to this tier");
        Assert.Equal(gold + reward, Gold(game));
        // The pairs follow the order of the ids: one copy left of common[0], both of common[1],
        // the printable one of the better card, and all three parallels.
        Assert.Equal([(1, 0), (2, 0), (0, 1), (3, 0)], new[] { common[0], common[1], better, parallel.Id }.Select(id => Copies(game, id)));
    }

    [Fact]
    public void Copies_go_on_the_transfer_list_and_come_back()
    {
        using var game = TestGame.AtHome();
        var card = game.KeepOnlyTheDeck()[3];
        game.OpenCards("Transfer");
        game.See("Nothing to list: your cards of this season are in decks or on the list already.");
        // With the one in the deck these are four copies, three digital and one printable.
        game.Give(card, digital: 2, printable: 1);

        game.Tap(game.TileOf(card));
        game.Look("cards-transfer-popup");
        // Asks for one digital copy, and the second click must not list another.
        game.DoubleClick(game.PlaceOf("Digital only ×3"));
        game.Settle();
        game.See("1 card");

        game.Tap(game.TileOf(card).Action());
        game.Tap("Printable");
        game.See("2 cards");
        game.Look("cards-transfers");

        // One more stays, but a deck holds it.
        game.Tap(game.TileOf(card).Action());
        game.See("Your last spare one?");
        game.Tap("List it");
        game.See("3 cards");
        // The one copy left belongs to the deck, so the grid has nothing more to offer.
        Assert.Empty(game.Listed());

        // The two listed digital copies share a tile with a count of 2, which tells it from that
        // of the printable copy. Pressing it takes one of them back, and the card returns to the
        // grid with a count of 1.
        game.Tap(game.See<CardCollectionCardViewModel>(tile => tile.Model is { CopyCount: 2 }).Action());
        game.See("2 cards");
        Assert.Equal(1, game.TileOf(card).Model!.CopyCount);
    }

    [Fact]
    public void However_fast_he_presses_nobody_lists_his_last_copy_unasked()
    {
        using var game = TestGame.AtHome();
        var deck = game.KeepOnlyTheDeck();
        var cards = game.First(game.Get<ICardDataService>().OnCardDataUpdated);
        var card = cards.Values.First(card => card is { Tier: CardTier.Tier2, Variant: null } && card.Season == cards[deck[0]].Season).Id;
        game.Give(card, digital: 3);
        game.OpenCards("Transfer");
        // Place and model are kept from before the first press. The presses then hit the same spot
        // whatever the grid does, and the old model can be pressed again later.
        var (sell, atFirst) = (game.PlaceOf(game.TileOf(card).Action()), game.TileOf(card).Model!);
        // Eight presses meet three copies. Two are listed and the next raises the question, which
        // the remaining presses must not answer.
        for (var press = 0; press < 8; press++)
        {
            game.Tap(sell);
            game.Step(0.1);
        }
        game.See("Your last spare one?");
        // Escape counts as a no, so the list stays at two.
        game.Key("Escape");
        game.See("2 cards");
        game.Settle();
        // So does a press that met the tile as it was.
        atFirst.OnTransferPressed!();
        game.See("Your last spare one?");
        game.Key("Escape");
        game.Settle();
        Assert.Equal(2, game.Kept.TransferList.Count);
        game.Tap(game.TileOf(card).Action());
        game.Tap("List it");
        game.See("3 cards");
    }

    [Fact]
    public void The_last_whole_team_can_not_be_listed()
    {
        using var game = TestGame.AtHome();
        var deck = game.KeepOnlyTheDeck();
        // Without decks no copy is held back by one, and the 20 cards show up in the grid. Listing
        // any of them would leave fewer than a deck needs, so no tile allows it.
        game.Change(player => player with { Decks = [] });
        game.OpenCards("Transfer");
        game.StepUntil(() => game.Listed().Length == 20, "The cards of the former deck");
        Assert.All(game.Page().CardList, tile => Assert.False(tile.CanTransfer));

        // deck[0] is the goalkeeper and has a message of its own, so another card is needed to see
        // the general one.
        game.Tap(game.TileOf(game.Listed().First(card => card.Id != deck[0]).Id));
        game.See("Still needed");
        game.Tap("OK");
        game.Inside(() =>
        {
            game.Page().CardList.Single(tile => tile.CardId == deck[0]).OnCardPressed!();
            return 0;
        });
        game.See("Your last keeper");
        game.Look("cards-limit");
        game.Tap("OK");

        // No deck takes this one.
        var exclusive = game.First(game.Get<ICardDataService>().OnCardDataUpdated).Values
            .First(card => card.Tier == CardTier.Exclusive && card.Season == game.Listed()[0].Season);
        game.Give(exclusive.Id, digital: 1);
        // A single copy may go here, though the other 20 may not: the limit protects the team and
        // not each last copy.
        game.StepUntil(() => game.Page().CardList.Any(tile => tile.CardId == exclusive.Id && tile.CanTransfer), "A card to sell");
    }
}
