/*
 * Leads one new player through a fixed row of chapters, from the academy to the end of the cup
 * week, on a single Life that holds his machine, his clock and his habits. Each chapter begins in
 * a freshly started game and usually calls ComeHome or ListenUntil first, which deal with whatever
 * opens by itself. Chapters that move coins or cards note the balance before and compare it
 * afterwards, so chance doesn't matter. ImprovesHisDeck leaves in a field the card that SellsACard
 * then sells.
 */
using Fieldmark.Backend.World;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Frontend.Challenges;
using Fieldmark.Game.Frontend.Competition.Leaderboard;
using Fieldmark.Game.Frontend.Competition.Prizes;
using Fieldmark.Game.Frontend.SeasonPass;
using Fieldmark.Game.Tests.Collection;
using Fieldmark.Game.Tests.Frontend.Home;
using Fieldmark.Game.Tests.Frontend.SeasonPass;
using Fieldmark.Game.Tests.Rewards;
using Fieldmark.Game.Tests.Store;
using Fieldmark.Game.Tests.Trading;
using Fieldmark.Game.Trading.Page;
using Xunit;

namespace Fieldmark.Game.Tests.Whole;

/// <summary>
/// A player's first week, from an empty folder and by the pointer alone. He ends the game after every chapter. The backend is only
/// looked at, and the dice are free: what is asserted holds whatever he draws, and whether he wins or loses.
/// </summary>
public sealed class LifeJourney : IDisposable
{
    const string Name = "Moorland XI";

    /// <summary>Challenges that whoever keeps playing finishes soon, however badly he does it.</summary>
    static readonly Feat[] SureFeats =
        [Feat.MatchPlayed, Feat.DuelWon, Feat.AttackStopped, Feat.DefenderPlaced, Feat.MidfielderPlaced, Feat.ForwardPlaced];

    /// <summary>
    /// A Monday morning, fixed so that every run meets the same calendar whatever the date of the
    /// machine.
    /// </summary>
    readonly Life _life = new(begin: new DateTimeOffset(2026, 11, 16, 9, 0, 0, TimeSpan.Zero));

    /// <summary>The card that has lost its place in the deck.</summary>
    CardData _dropped = null!;

    /// <summary>
    /// Life makes a new game at each restart, so this must be read afresh; one kept in a local
    /// would be disposed after Restart.
    /// </summary>
    TestGame Game => _life.Game;

    public void Dispose() => _life.Dispose();

    [Fact]
    public void A_player_lives_through_his_first_week()
    {
        // The order is part of the test. The friendlies open the cup, the challenge picked early
        // is the one that can be finished later, and BuysCards sees to the copies that
        // OrdersPrintedCards needs.
        Action[] chapters =
        [
            GoesThroughTheAcademy, OpensHisStarterPack, NamesHisTeam, PicksAChallenge, PlaysFriendlies, PlaysInTheCup,
            FinishesAChallenge, TakesARewardOfThePass, VisitsTheStore, BuysAPack, ImprovesHisDeck, SellsACard, BuysCards,
            OrdersPrintedCards, SeesTheWeekEnd,
        ];
        foreach (var chapter in chapters)
        {
            chapter();
            _life.Restart();
        }
        _life.ComeHome();
        Game.See(Name);
    }

    /// <summary>
    /// Explicit tests run only when asked for by name, so the ordinary run takes no pictures. It is
    /// the same journey, with Look switched on.
    /// </summary>
    [Fact(Explicit = true)]
    public void Pictures_of_a_first_week()
    {
        _life.TakesPictures = true;
        A_player_lives_through_his_first_week();
    }

    void GoesThroughTheAcademy()
    {
        Game.Tap("Kick off");
        // Counts the lessons already done, so the first round waits for 0 and the last for one
        // less than all.
        foreach (var done in Enumerable.Range(0, Academy.Stages.Count))
        {
            _life.ListenUntil(() => Game.Shows($"{done} of {Academy.Stages.Count} lessons done"));
            _life.Look($"lesson-{done + 1}");
            Game.Tap("Play");
            _life.PlayTheMatch();
        }
        // Both sides are sorted, so it matters that every stage was done, not in which order they
        // were kept.
        Assert.Equal(Academy.Stages.Order(), Game.Kept.AcademyStagesDone.Order());
    }

    void OpensHisStarterPack()
    {
        _life.ListenUntil(() => Game.Shows("Open all"));
        _life.Look("starter-pack");
        // The pack waits as the first command. Its id is noted before the rewards are taken,
        // because afterwards its disappearance is the sign that the backend has handled it.
        var pack = Game.Kept.Commands[0].Id;
        Assert.Equal(Packs.Starter.Slots.Length, Game.TakeRewards().Count);
        Game.StepUntil(() => Game.Kept.Commands.All(command => command.Id != pack), "The pack being taken");
    }

    void NamesHisTeam()
    {
        _life.ComeHome();
        _life.Restart();
        _life.ListenUntil(() => Game.Shows("Take this name"));
        Game.Write(Game.See<TextField>(), Name);
        _life.Look("name");
        Game.Tap("Take this name");
        _life.ComeHome();
        Game.See(Name);
        _life.Look("home");
    }

    void PicksAChallenge()
    {
        _life.ComeHome();
        Game.Tap("Challenges");
        Game.See("2 swaps left");
        _life.Look("challenges");
        // Swaps until at least one open challenge is sure to be finished by playing on, since
        // FinishesAChallenge would otherwise have no certain end. When the swaps are used up, a
        // day passes and brings new ones.
        while (!Game.Kept.Challenges.Open.Any(open => SureFeats.Contains(Challenges.Find(open.ChallengeId)!.Feat)))
        {
            if (Game.Kept.Challenges.ReplacementsLeft == 0)
            {
                _life.Restart(after: TimeSpan.FromDays(1));
                _life.ComeHome();
                Game.Tap("Challenges");
            }
            Game.Step(0.5);
            // A slot that is still fetching its replacement is passed over, so no swap is asked
            // for twice.
            var slot = Game.See<ChallengeSlotViewModel>(slot => slot.Model is { CanRefresh: true, IsRefreshing: false });
            var before = slot.Model!.Challenge.Id;
            Game.TapIn(slot, "Replace");
            Game.StepUntil(() => slot.Model.Challenge.Id != before, "Another challenge");
        }
    }

    void PlaysFriendlies()
    {
        for (var played = 0; played < Leagues.MatchesBeforeOpening; played++)
        {
            // The coach has something to say about the first challenge that is done.
            _life.ComeHome();
            Game.TurnTo(MatchType.Competitive);
            // Looked at before each match, so the count starts at 0. That the last friendly
            // counted too shows in PlaysInTheCup, where the cup is open.
            Game.See($"{played} of {Leagues.MatchesBeforeOpening} friendlies finished");
            _life.Play(MatchType.Friendly);
        }
        _life.Look("after-friendlies");
    }

    void PlaysInTheCup()
    {
        _life.ComeHome();
        _life.Play(MatchType.Competitive);
        Game.See("4 of 5 cup energy");
        _life.Look("cup");
        Game.TapAtHome("Table");
        var row = Game.See<LeaderboardEntryViewModel>(row => row.Model!.Entry.IsPlayer).Model!.Entry;
        // Win, draw or loss is left to chance; only the sum of one match is certain.
        Assert.Equal(1, row.Wins + row.Draws + row.Loses);
        Game.See(Name);
        _life.Look("table");
    }

    void FinishesAChallenge()
    {
        _life.ComeHome();
        // A challenge that is done gets a time to rest until, which ends the loop. It can take
        // several friendlies, but a sure feat is among the open ones.
        while (Game.Kept.Challenges.Open.All(open => open.RestsUntil == null))
            _life.Play(MatchType.Friendly);
        Game.Tap("Challenges");
        Game.See("until the next challenge");
        _life.Look("challenge-done");
        // The full cooldown passes after the last challenge was finished, so every slot must be
        // filled again, not just the first to rest.
        _life.Wait(Challenges.Cooldown);
        Game.StepUntil(() => Game.Seen<ChallengeSlotViewModel>().Count(slot => slot.Model!.Active) == Challenges.Slots, "New challenges");
    }

    void TakesARewardOfThePass()
    {
        _life.ComeHome();
        Game.Tap("Rewards!");
        var tile = Game.RewardAt(xp: 100, isPaid: false);
        _life.Look("pass");
        Game.Tap(tile);
        Assert.Equal(40, Assert.Single(Game.TakeRewards()).Amount);
        // The tile is looked up again in every round, so that the wait sees the present state even
        // if the tile has been replaced.
        Game.StepUntil(() => Game.RewardAt(100, isPaid: false).Model!.RewardState == SeasonPassRewardState.Claimed, "The tick");
        // An exact sum, which holds only while no earlier chapter earns or spends coins. Moving
        // such a chapter in front of this one would break it.
        Game.WaitForCoins(Economy.StartingGold + 40);
        _life.Look("pass-taken");
    }

    void VisitsTheStore()
    {
        _life.ComeHome();
        var (coins, cards) = (Game.Coins(), Game.Cards());
        Game.InStore();
        _life.ComeHome();
        _life.Look("store");
        Game.Tap(Game.Choose("Welcome bundle", "$2.99"));
        Game.See("Test purchase");
        _life.Look("test-purchase");
        Game.Tap("Confirm");
        Game.TakeRewards();
        _life.ComeHome();
        Game.Tap(Game.ButtonOf("Free pack"));
        Game.TakeRewards();
        _life.ComeHome();
        // Only the beginning is compared, since the rest of the text depends on the time left.
        Game.See<Label>(label => label.Text.StartsWith("Next in", StringComparison.Ordinal));
        _life.Look("store-after");
        // The 300 coins and 12 cards are what the bundle and the free pack bring together.
        Assert.Equal((coins + 300, cards + 12), (Game.Coins(), Game.Cards()));
    }

    void BuysAPack()
    {
        _life.ComeHome();
        var (coins, cards) = (Game.Coins(), Game.Cards());
        var buy = Game.InStore().Choose("Season pack", "120");
        _life.Look("pack-question");
        Game.Tap(buy);
        Game.See("Open all");
        // The condition does the work as well: each round taps the middle to go on, waits half a
        // second, and ends when the last card has brought the button.
        Game.StepUntil(() =>
        {
            Game.Tap(Opening.Middle);
            Game.Step(0.5);
            return Game.Shows("Continue");
        }, "The last card");
        Assert.Equal(5, Game.Summary().Count);
        Game.StepUntil(() => Game.FaceUp().Count() == 5, "The cards side by side");
        _life.Look("pack");
        Game.Tap("Continue");
        _life.ComeHome();
        Assert.Equal((coins - 120, cards + 5), (Game.Coins(), Game.Cards()));
    }

    void ImprovesHisDeck()
    {
        _life.ComeHome();
        Game.OpenCards();
        _life.ReadHelp("Your collection");
        _life.Look("cards");
        Game.OpenTab("Decks");
        _life.ReadHelp("Your decks");
        Game.Tap(Game.Named("Handle"));
        Game.Step(0.5);
        _life.Look("deck");
        var cards = Game.First(Game.Get<ICardDataService>().OnCardDataUpdated);
        // Goalkeepers are left out on both sides, so that one outfield player takes the place of
        // another and the deck stays whole.
        var best = Game.Listed().Where(IsOutfield).MaxBy(card => card.Tier)!;
        // The weakest card of which he has a single copy. With a second copy, SellsACard could not
        // end with none left.
        _dropped = Game.Kept.Decks[0].CardIds.Select(id => cards[id])
            .Where(card => IsOutfield(card) && Game.CopiesOf(card) == 1).MinBy(card => card.Tier)!;
        Game.Tap(Game.TileOf(_dropped.Id, isSmall: true).Action());
        Game.See("19/20");
        Game.Tap(Game.Named("Handle"));
        Game.Search(best);
        Game.Tap(Game.TileOf(best.Id).Action());
        Game.See("20/20");
        _life.Look("deck-better");
        Game.Tap("Home");
        Game.StepUntil(() => Game.Kept.Decks[0].CardIds.Contains(best.Id), "The deck on the backend");
        // Makes sure that the deck really got better, which needs a stronger card outside it than
        // the weakest one inside.
        Assert.True(best.Tier > _dropped.Tier);

        static bool IsOutfield(CardData card) => card.Position != PlayerPosition.Goalkeeper;
    }

    void SellsACard()
    {
        _life.ComeHome();
        var coins = Game.Coins();
        Game.OpenCards("Transfer");
        _life.ReadHelp("Transfer list");
        Game.Search(_dropped);
        Game.Tap(Game.TileOf(_dropped.Id).Action());
        Game.Tap("List it");
        Game.See("1 card");
        Game.StepUntil(() => Game.Kept.TransferList.Count == 1, "The copy on the list");
        _life.Look("transfer");

        Game.Tap("Market");
        _life.ReadHelp("The market");
        Game.Tap("Sell");
        _life.ReadHelp("Selling");
        // Casts from the client's tier to the backend's by number, so both enums must keep the
        // same numbering.
        var tier = (Backend.World.CardTier)_dropped.Tier;
        // One and a half times the lowest price, multiplied before dividing so that only the final
        // half is dropped: 25 would give 75 / 2 = 37.
        var price = Market.LowestPrice(tier) * 3 / 2;
        Game.Sell(_dropped, price);
        _life.Look("for-sale");

        _life.Restart(after: TimeSpan.FromHours(14));
        _life.ListenUntil(() => Game.Shows("Sold!"));
        _life.Look("sold");
        Game.Tap("Nice");
        _life.ComeHome();
        // The seller gets the price less the tax. He had one copy, so none remains.
        Assert.Equal((coins + price - Market.TaxOf(tier, price), 0), (Game.Coins(), Game.CopiesOf(_dropped)));
    }

    /// <summary>Six printable copies make the smallest order. Packs may have brought them, but he buys one in any case.</summary>
    void BuysCards()
    {
        _life.ComeHome();
        Game.OpenMarket(TradingTab.Buy);
        _life.ReadHelp("Buying");
        Game.Tap("Filter");
        Game.Step(0.5);
        _life.Look("filter");
        Game.Filter("Printing", "Ready to print");
        Game.Tap("Show cards");
        // The pattern asks for at least one offer, because All is true of an empty list and would
        // end the wait before anything has loaded.
        Game.StepUntil(() => Game.Offers() is [_, ..] offers && offers.All(offer => offer.IsPrintable), "Only printable copies");
        Game.Settle();
        _life.Look("market");
        do
        {
            // Noted anew in each round, since every purchase is checked by itself.
            var (coins, cards) = (Game.Coins(), Game.Cards());
            var offer = Game.Offers()[0];
            Game.Tap(Game.Tile(offer.CardData, offer.Price));
            Game.Tap($"Buy for {offer.Price}");
            Game.See("It’s yours!");
            _life.Look("bought");
            // Until the bought offer is gone from the top, the next round could pick it a second
            // time.
            Game.StepUntil(() => Game.Offers()[0].SellOrderId != offer.SellOrderId, "A market without the offer");
            _life.ComeHome();
            Assert.Equal((coins - offer.Price, cards + 1), (Game.Coins(), Game.Cards()));
        }
        while (Printable < 6);
    }

    void OrdersPrintedCards()
    {
        _life.ComeHome();
        var (printable, cards) = (Printable, Game.Cards());
        Game.OpenCards("Print");
        _life.ReadHelp("Printed cards");
        for (var count = 1; count <= 6; count++)
        {
            // The list is read again before each tap, because putting a copy into the basket may
            // change what stands first.
            Game.Tap(Game.TileOf(Game.Listed()[0].Id).Action());
            Game.See(count == 1 ? "1 card" : $"{count} cards");
            Game.Step(0.5);
        }
        // The price brings rows with it, which would push the countries from under the pointer.
        var basket = Game.Get<ICardPrintingService>().OnOrderStatusChanged;
        // The token serves as the sign that the price has come. While it is null the comparison is
        // false, so the wait goes on.
        Game.StepUntil(() => Game.First(basket).VerificationToken?.Length > 0, "The basket's price");
        _life.Look("print");
        Game.Tap(Game.Named("Basket"));
        Game.Pick("Choose a delivery country", "Austria");
        Game.PlaceOf("Check out");
        _life.Look("basket");
        Game.CheckOut();
        Game.AnswerInBrowser("approve");
        Game.Tap("Pay");
        Game.See("Thank you!");
        _life.Look("thanks");
        Game.Tap("OK");
        Game.Tap("Orders");
        Game.See("Complete");
        _life.Look("orders");
        // Printing uses up the right to print six copies but takes no card away.
        Assert.Equal((printable - 6, cards), (Printable, Game.Cards()));
    }

    void SeesTheWeekEnd()
    {
        // Advances by what is left of the cup week and 9 hours more: with 60 hours left, that
        // makes 69.
        _life.Restart(after: CupWeek.At(_life.Now).EndsAt - _life.Now + TimeSpan.FromHours(9));
        _life.ListenUntil(() => Game.Seen<LeaderboardEntryViewModel>().Any());
        _life.Look("week-over");
        // Noted before the tap, as the button is gone afterwards. Both outcomes are possible, and
        // the choice decides the next two buttons and whether there is anything to take.
        var hasWon = Game.Shows("See your prizes");
        Game.Tap(hasWon ? "See your prizes" : "Continue");
        Game.See<CompetitionWeeklyPrizesViewModel>();
        _life.Look("prizes");
        Game.Tap(hasWon ? "Collect" : "Continue");
        if (hasWon)
            Assert.NotEmpty(Game.TakeRewards());
        _life.ComeHome();
        Game.TurnTo(MatchType.Competitive);
        Game.See("5 of 5 cup energy");
        _life.Look("new-week");
        // The record counts one week only, so the cup match played earlier must no longer be in
        // it.
        Assert.Equal(0, Game.Kept.Competition.Record.Matches);
    }

    /// <summary>
    /// Counts copies, not kinds: three printable copies of one card make three.
    /// </summary>
    int Printable => Game.Kept.Cards.Count(copy => copy.Printable);
}
