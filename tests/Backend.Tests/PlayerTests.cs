using System.Text.Json;
using Fieldmark.Backend.Accounts;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.Tests.World;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.AdPack.V1;
using Games.Corvane.TesselMobilePresentation.Challenge.V1;
using Games.Corvane.TesselMobilePresentation.ChallengeEvent.V1;
using Games.Corvane.TesselMobilePresentation.Codes.V1;
using Games.Corvane.TesselMobilePresentation.Competitive.V1;
using Games.Corvane.TesselMobilePresentation.Cosmetics.V1;
using Games.Corvane.TesselMobilePresentation.Decks.V1;
using Games.Corvane.TesselMobilePresentation.FreePack.V1;
using Games.Corvane.TesselMobilePresentation.Friendly.V1;
using Games.Corvane.TesselMobilePresentation.Profile.V1;
using Games.Corvane.TesselMobilePresentation.Store.V1;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Games.Corvane.TesselMobilePresentation.Training.V1;
using Google.Protobuf;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Time.Testing;
using Xunit;
using ChallengeInstance = Games.Corvane.TesselMobilePresentation.V1.ChallengeInstance;
using Platform = Games.Corvane.TesselMobilePresentation.Store.V1.Store;
using UI = Games.Corvane.TesselMobilePresentation.Ui.V1;

namespace Fieldmark.Backend.Tests;

/// <summary>What a player does between matches, and what the player's screens hear of it.</summary>
public sealed class PlayerTests
{
    [Fact]
    public async Task A_new_player_can_play_at_once()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        using var watching = client.Watch();
        var state = await watching.Next();

        // A client waits for every part, even those with nothing in them.
        foreach (var part in state.GetType().GetProperties().Where(part => part.PropertyType.IsClass && part.CanWrite))
            Assert.True(part.GetValue(state) is not null, part.Name);
        Assert.True(state.Wallet.Wallet_["GOLD"] > 0);
        Assert.Contains(state.Seasons.Seasons_, season => season.Schedule.StartTime.ToDateTimeOffset() <= backend.Time.GetUtcNow());
        Assert.Equal(state.Academy.Stages[0].Id, state.Academy.NextStageId);

        var deck = Assert.Single(Assert.Single(state.Decks.SeasonDecks).Value.Decks);
        var validity = await new TrainingModeService.TrainingModeServiceClient(client.Calls)
            .ValidateDeckAsync(new() { CardIds = { deck.Value.Cards }, Season = deck.Value.Season });
        Assert.Empty(validity.Errors);

        using var commands = client.WatchCommands();
        var pack = Assert.Single((await commands.Next()).RewardsAwarded.Rewards.Packs);
        Assert.Equal(UI.WatchResponse.PayloadOneofCase.Sync, (await commands.Next()).PayloadCase);
        var cards = await client.Cards();
        Assert.Equal("PACK_STARTER", pack.PackId);
        Assert.Superset(pack.Rewards.Cards.Keys.ToHashSet(), cards.Select(card => card.CardId).ToHashSet());
        Assert.Equal(cards.Count, cards.Select(card => card.InstanceId).Distinct().Count());
    }

    [Fact]
    public async Task Every_device_sees_every_change()
    {
        await using var backend = await TestBackend.Start();
        using var first = await backend.NewPlayer();
        using var second = first.SecondDevice();
        using var watching = second.Watch();
        var before = await watching.Next();
        var season = before.Decks.SeasonDecks.Keys.Single();

        await new ProfileService.ProfileServiceClient(first.Calls).SetDisplayNameAsync(new() { DisplayName = "Ann O’Brien" });
        // With the straight apostrophe, so that nobody can look like her by the other one.
        Assert.Equal("Ann O'Brien", (await watching.Next()).Profile.DisplayName);

        await new DecksService.DecksServiceClient(first.Calls).UpsertDeckAsync(new() { Deck = new() { Id = "deck-2", Season = season } });
        await watching.Next();
        await new DecksService.DecksServiceClient(first.Calls).UpsertDeckAsync(new() { Deck = new() { Id = "deck-1", Season = season } });
        var decks = await watching.Next();
        Assert.Equal(["deck-0", "deck-1", "deck-2"], decks.Decks.SeasonDecks[season].Decks.Keys);
        Assert.Null(decks.Profile);
        Assert.Equal(before.NewsItems, decks.NewsItems);

        await new StoreService.StoreServiceClient(first.Calls).PurchaseItemAsync(new() { StoreItemId = "season-pack" });
        var bought = await watching.Next();
        Assert.Equal(before.Wallet.Wallet_["GOLD"] - 120, bought.Wallet.Wallet_["GOLD"]);
        Assert.NotNull(bought.CardCollection);
        using var commands = second.WatchCommands();
        var reward = await commands.Next(command => command.RewardsAwarded?.Rewards.Packs[0].PackId == "PACK_SEASON");

        // Shown on one device is shown on all.
        await new UI.UICommandService.UICommandServiceClient(first.Calls).CompleteAsync(new() { Ids = { reward.Id } });
        using var again = second.WatchCommands();
        await again.Next(command => command.RewardsAwarded?.Rewards.Packs[0].PackId == "PACK_STARTER");
        await new CodesService.CodesServiceClient(first.Calls).RedeemAsync(new() { CodeId = " kick-off " });
        Assert.NotEqual(reward.Id, (await again.Next()).Id);
    }

    [Fact]
    public async Task A_repeated_call_happens_once()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var store = new StoreService.StoreServiceClient(client.Calls);
        client.Headers["zqv-request-id"] = Guid.NewGuid().ToString();
        await Task.WhenAll(
            Enumerable.Range(0, 4).Select(_ => store.PurchaseItemAsync(new() { StoreItemId = "keeper-pack" }).ResponseAsync));
        await backend.StartAgain();
        using var later = client.On(backend.Running.GrpcPort);
        store = new(later.Calls);
        await store.PurchaseItemAsync(new() { StoreItemId = "keeper-pack" });
        using var watching = later.Watch();
        Assert.Equal(Economy.StartingGold - 20, (await watching.Next()).Wallet.Wallet_["GOLD"]);

        // Another call is another purchase.
        later.Headers["zqv-request-id"] = Guid.NewGuid().ToString();
        await store.PurchaseItemAsync(new() { StoreItemId = "keeper-pack" });
        Assert.Equal(Economy.StartingGold - 40, (await watching.Next()).Wallet.Wallet_["GOLD"]);
    }

    [Fact]
    public async Task What_is_refused_changes_nothing()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var calls = client.Calls;
        using var watching = client.Watch();
        var state = await watching.Next();
        var cards = await client.Cards();
        var deck = state.Decks.SeasonDecks.Single().Value.Decks["deck-0"];
        var season = deck.Season;
        // The starter pack may have brought a second copy of some.
        var lonely = deck.Cards.First(id => cards.Count(card => card.CardId == id) == 1);

        await Name("", "display_name_length");
        await Name("   ", "display_name_length");
        await Name(new string('x', 21), "display_name_length");
        await Name("<size=900>Big</size>", "display_name_characters");
        await Name("a\uFFFE", "display_name_characters");
        await Name("a\u202Eb", "display_name_characters");
        // Letters and marks that nobody sees: without a name, and with a friend's.
        await Name("\u3164", "display_name_characters");
        await Name("Ann\u034F", "display_name_characters");
        await Name("Ann\uFE0F", "display_name_characters");
        await Name("Ann\u2D7F", "display_name_characters");
        await Buy("nothing", "offer_unavailable");
        await Buy("team-pack-of-last-year", "offer_unavailable");
        await Buy("welcome-bundle", "offer_unavailable");
        await Buy("star-pack", "not_enough_currency");
        await Refused.With("receipt_invalid", async () => await new StoreService.StoreServiceClient(calls)
            .RedeemPurchaseAsync(new() { Store = Platform.Development, Receipt = ByteString.CopyFromUtf8(client.Token) }));
        await Refused.With("code_unknown", async () => await new CodesService.CodesServiceClient(calls).RedeemAsync(new() { CodeId = "" }));
        await Refused.With("cosmetic_unknown", async () =>
            await new CosmeticsService.CosmeticsServiceClient(calls).EquipCosmeticAsync(new() { CosmeticId = "back-14" }));
        await Refused.With("challenge_not_replaceable", async () =>
            await new ChallengeService.ChallengeServiceClient(calls).ReplaceChallengeAsync(new() { ChallengeId = "x" }));
        await Refused.With("last_copy_in_deck", async () => await new TradingService.TradingServiceClient(calls)
            .ReleaseCardAsync(new() { CardInstanceId = cards.Single(card => card.CardId == lonely).InstanceId }));
        await Refused.With("card_unknown", async () =>
            await new TradingService.TradingServiceClient(calls).ReleaseCardAsync(new() { CardInstanceId = "1 or 1=1" }));
        await Deck(new() { Id = "deck-9", Season = season }, "deck_unknown");
        await Deck(new() { Id = "deck-1", Season = 77 }, "season_unknown");
        await Deck(new() { Id = "deck-1", Season = season, CardIds = { "CARD_X" } }, "deck_season");
        await Deck(new() { Id = "deck-1", Season = season, CardIds = { deck.Cards[0], deck.Cards[0] } }, "deck_duplicate");
        await Refused.With("sell_order_gone", async () => await new TradingService.TradingServiceClient(calls).BuyNowAsync(new()));

        using var fresh = client.Watch();
        Assert.Equal(state, await fresh.Next());
        Assert.Equal(cards, await client.Cards());

        Task Name(string name, string code) =>
            Refused.With(code, async () =>
                await new ProfileService.ProfileServiceClient(calls).SetDisplayNameAsync(new() { DisplayName = name }));
        Task Buy(string offer, string code) =>
            Refused.With(code, async () =>
                await new StoreService.StoreServiceClient(calls).PurchaseItemAsync(new() { StoreItemId = offer }));
        Task Deck(Deck saved, string code) =>
            Refused.With(code, async () => await new DecksService.DecksServiceClient(calls).UpsertDeckAsync(new() { Deck = saved }));
    }

    [Fact]
    public async Task What_was_paid_for_comes_once()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        using var other = await backend.NewPlayer();
        using var http = new HttpClient { BaseAddress = new($"http://127.0.0.1:{backend.Running.FilePort}") };
        using var bought = await http.PostAsync($"DevelopmentStore/purchases?product=gold_450&account={client.Id}", null);
        using var receipt = JsonDocument.Parse(await bought.Content.ReadAsStringAsync());
        var request = new RedeemPurchaseRequest
        {
            Store = Platform.Development, Receipt = ByteString.CopyFromUtf8(receipt.RootElement.GetProperty("Payload").GetString()),
        };

        await Refused.With("receipt_invalid", async () =>
            await new StoreService.StoreServiceClient(other.Calls).RedeemPurchaseAsync(request));
        for (var time = 0; time < 2; time++)
            await new StoreService.StoreServiceClient(client.Calls).RedeemPurchaseAsync(request);
        using var watching = client.Watch();
        Assert.Equal(Economy.StartingGold + 450, (await watching.Next()).Wallet.Wallet_["GOLD"]);
    }

    [Fact]
    public async Task The_pass_pays_what_is_earned()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var pass = new ChallengeEventService.ChallengeEventServiceClient(client.Calls);
        using var watching = client.Watch();
        var track = (await watching.Next()).ChallengeEvents.Events[0];
        var first = track.RewardLevels[0];
        await Refused.With("reward_not_reached", () => Claim(track.FreeRewardTrackId, first.FreeReward.Id));

        // Two rounds of the stretch that repeats.
        var last = track.RewardLevels[^1];
        var round = track.RepeatableReward.EndXp - track.RepeatableReward.StartXp;
        await backend.Change(client, player => player with { Pass = player.Pass with { Xp = last.XpThreshold + round } });
        await Refused.With("season_pass_needed", () => Claim(track.PremiumRewardTrackId, first.PremiumReward.Id));
        await Refused.With("reward_unavailable", () => Claim(track.FreeRewardTrackId, first.PremiumReward.Id));
        await Claim(track.FreeRewardTrackId, first.FreeReward.Id);
        await Refused.With("reward_taken", () => Claim(track.FreeRewardTrackId, first.FreeReward.Id));
        await Claim(track.FreeRewardTrackId, last.FreeReward.Id);
        var claimed = await watching.Next(state => state.ChallengeEvents?.Events[0].RewardLevels[0].FreeReward.Claimed == true);
        Assert.False(claimed.ChallengeEvents.Events[0].RewardLevels[^1].FreeReward.Claimed);
        await Claim(track.FreeRewardTrackId, last.FreeReward.Id);
        await Refused.With("reward_taken", () => Claim(track.FreeRewardTrackId, last.FreeReward.Id));

        async Task Claim(string line, string reward) =>
            await pass.ClaimRewardAsync(new() { EventId = track.EventId, RewardTrackId = line, RewardId = reward });
    }

    [Fact]
    public async Task A_finished_match_counts_once()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var results = backend.Running.Services.GetRequiredService<MatchResults>();
        var player = (await backend.Running.Services.GetRequiredService<PlayerStore>().Find(client.Id))!;
        using var watching = client.Watch();
        Assert.Null((await watching.Next()).Profile.Competition);
        await results.Report(player, new("academy", GameMode.Academy, MatchOutcome.Lost) { Stage = Academy.Stages[0] });
        Assert.Equal(Academy.Stages[1], (await watching.Next(state => state.Academy is not null)).Academy.NextStageId);
        for (var match = 1; match <= Leagues.MatchesBeforeOpening; match++)
            await results.Report(player, new($"friendly {match}", GameMode.Friendly, MatchOutcome.Drawn));
        for (var time = 0; time < 3; time++)
            await results.Report(player, new("cup", GameMode.Competitive, MatchOutcome.Won) { GoalDifference = 3 });

        using var fresh = client.Watch();
        var state = await fresh.Next();
        Assert.Equal(3, state.Profile.Competition.CurrentPoints);
        Assert.Equal(3, state.Profile.Competition.CurrentGoalDifference);
        Assert.Equal(Leagues.MaximumEnergy - 1, state.CompetitionEvents.Events[0].Energy.CurrentEnergy);
        using var commands = client.WatchCommands();
        var dialogue = await commands.Next(command => command.ManagerSequenceTriggered is not null);
        Assert.Contains(dialogue.ManagerSequenceTriggered.SequenceId, ManagerDialogues.All.Select(known => known.Id));
        Assert.Equal(
            3, (await commands.Next(command => command.CompetitionPointsChanged is not null)).CompetitionPointsChanged.PointsAwarded);
        backend.Time.Advance(Leagues.EnergyEvery);
        Assert.Equal(
            Leagues.MaximumEnergy,
            (await fresh.Next(state => state.CompetitionEvents is not null)).CompetitionEvents.Events[0].Energy.CurrentEnergy);
    }

    /// <summary>While the other news are told he can already play in it.</summary>
    [Fact]
    public async Task A_player_hears_of_the_cup_before_he_hears_of_challenges()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        await backend.Change(client, state => state with { MatchesPlayed = Leagues.MatchesBeforeOpening - 1 });
        var player = (await backend.Running.Services.GetRequiredService<PlayerStore>().Find(client.Id))!;
        await backend.Running.Services.GetRequiredService<MatchResults>().Report(player, new("friendly", GameMode.Friendly, MatchOutcome.Won)
        {
            Feats = Enum.GetValues<Feat>().ToDictionary(feat => feat, _ => 1000),
        });
        using var commands = client.WatchCommands();
        // The first pack may hold the rarest card, of which the manager speaks too.
        var first = await commands.Next(command =>
            command.ManagerSequenceTriggered is { SequenceId: not "tier-nine" } || command.ChallengeClaimed is not null);
        Assert.Equal("competition-unlocked", first.ManagerSequenceTriggered?.SequenceId);
        await commands.Next(command => command.ChallengeClaimed is not null);
    }

    [Fact]
    public async Task Only_friendlies_against_the_computer_make_it_better_or_worse()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var results = backend.Running.Services.GetRequiredService<MatchResults>();
        var player = (await backend.Running.Services.GetRequiredService<PlayerStore>().Find(client.Id))!;
        await results.Report(player, new("person", GameMode.Friendly, MatchOutcome.Won));
        await results.Report(player, new("training", GameMode.Training, MatchOutcome.Won) { Rival = ("Edda", -1) });
        Assert.Equal(0, player.State!.FriendlyForm);
        await results.Report(player, new("one", GameMode.Friendly, MatchOutcome.Won) { Rival = ("Edda", -1) });
        await results.Report(player, new("two", GameMode.Friendly, MatchOutcome.Won) { Rival = ("Edda", -1) });
        Assert.Equal(2, player.State!.FriendlyForm);
        // Whoever gives up has lost, too.
        await results.Report(player, new("three", GameMode.Friendly, MatchOutcome.Lost) { Rival = ("Edda", 3), Conceded = true });
        Assert.Equal((1, 3), (player.State!.FriendlyForm, player.State.MatchesPlayed));
    }

    [Fact]
    public async Task An_invalid_deck_says_what_is_wrong()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        using var watching = client.Watch();
        var deck = (await watching.Next()).Decks.SeasonDecks.Single().Value.Decks["deck-0"];
        var world = new GameWorld(backend.Time);
        var owned = (await client.Cards()).Select(card => card.CardId).ToHashSet();
        var foreign = world.Running.Cards.First(card => !owned.Contains(card.Id) && !card.IsGoalkeeper).Id;
        var old = world.Seasons[0].Cards.First(card => !card.IsGoalkeeper).Id;

        Assert.Equal(["deck_size", "deck_goalkeeper"], await Errors([]));
        Assert.Equal(["deck_size"], await Errors(deck.Cards.SkipLast(1)));
        Assert.Equal(["deck_goalkeeper", "deck_duplicate"], await Errors(deck.Cards.Skip(1).Append(deck.Cards[1])));
        Assert.Equal(["deck_not_owned"], await Errors(deck.Cards.SkipLast(1).Append(foreign)));
        Assert.Equal(["deck_season", "deck_not_owned"], await Errors(deck.Cards.SkipLast(1).Append(old)));

        // A deck of a season that is over is still good for a friendly, but not for the cup.
        var last = Starter.Cards(world.Seasons[0], client.Id).Select(card => card.Id).ToList();
        await backend.Change(client, player => player with { Cards = [.. last.Select(id => new OwnedCard(id, id, false))] });
        Assert.Equal(["deck_season_over"], await Errors(last, world.Seasons[0].Number));
        Assert.Empty((await new FriendlyModeService.FriendlyModeServiceClient(client.Calls)
            .ValidateDeckAsync(new() { CardIds = { last }, Season = world.Seasons[0].Number })).Errors);

        async Task<IEnumerable<string>> Errors(IEnumerable<string> cards, int? season = null) =>
            (await new CompetitiveModeService.CompetitiveModeServiceClient(client.Calls)
            .ValidateDeckAsync(new() { CardIds = { cards }, Season = season ?? deck.Season })).Errors.Select(error => error.ReasonCode);
    }

    [Fact]
    public async Task What_takes_time_comes_with_time()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var free = new FreePackService.FreePackServiceClient(client.Calls);
        var ads = new AdPackService.AdPackServiceClient(client.Calls);
        await free.ClaimAsync(new());
        await ads.ClaimAsync(new());
        await Refused.With("pack_not_ready", async () => await free.ClaimAsync(new()));
        await Refused.With("pack_not_ready", async () => await ads.ClaimAsync(new()));
        backend.Time.Advance(Economy.FreePackEvery);
        await free.ClaimAsync(new());
        await ads.ClaimAsync(new());

        // Two challenges can be swapped a day, then the player has to wait for midnight.
        var challenges = new ChallengeService.ChallengeServiceClient(client.Calls);
        using var watching = client.Watch();
        var start = await watching.Next();
        var board = start.Challenges;
        Assert.Equal(Challenges.ReplacementsADay, board.ReplacementsRemaining);
        for (var left = Challenges.ReplacementsADay - 1; left >= 0; left--)
        {
            await challenges.ReplaceChallengeAsync(new() { ChallengeId = board.Challenges_.First(IsActive).Id });
            var next = (await watching.Next(state => state.Challenges is not null)).Challenges;
            Assert.Equal(left, next.ReplacementsRemaining);
            Assert.Equal(3, next.Challenges_.Select(challenge => challenge.DisplayName).Distinct().Count());
            board = next;
        }
        await Refused.With("challenge_not_replaceable", async () =>
            await challenges.ReplaceChallengeAsync(new() { ChallengeId = board.Challenges_.First(IsActive).Id }));
        backend.Time.Advance(TimeSpan.FromDays(1));
        Assert.Equal(2, (await watching.Next(state => state.Challenges is not null)).Challenges.ReplacementsRemaining);

        // Nobody asks, and still a new week comes to the open screen.
        backend.Time.Advance(TimeSpan.FromDays(7));
        var week = await watching.Next(state => state.CompetitionEvents is not null);
        Assert.NotEqual(start.CompetitionEvents.Events[0].WeekId, week.CompetitionEvents.Events[0].WeekId);

        // One about packs may be done by now.
        static bool IsActive(ChallengeInstance challenge) => challenge.State == ChallengeInstance.Types.State.Active;
    }

    [Fact]
    public async Task Time_that_passes_just_before_a_stream_begins_to_wait_is_noticed()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var player = (await backend.Running.Services.GetRequiredService<PlayerStore>().Find(client.Id))!;
        var clock = new PlayerClock(new SlowTime(backend.Time.GetUtcNow()));
        Assert.True(await clock.ChangeOrDue(player, player.State!, Task.Delay(-1), default).WaitAsync(TimeSpan.FromSeconds(30)));
    }

    /// <summary>A busy machine: a week goes by before a timer runs.</summary>
    sealed class SlowTime(DateTimeOffset start) : FakeTimeProvider(start)
    {
        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
        {
            Advance(TimeSpan.FromDays(7));
            return base.CreateTimer(callback, state, dueTime, period);
        }
    }

    [Fact]
    public async Task A_clock_that_was_wrong_for_a_while_costs_nothing()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        await backend.Change(client, player =>
            player with { Pass = player.Pass with { Xp = 77 }, Competition = player.Competition with { Record = new(1, 2, 3, 4) } });
        var now = backend.Time.GetUtcNow();
        backend.Time.AdjustTime(now.AddYears(-3));
        await backend.Change(client, player => player);
        backend.Time.AdjustTime(now);
        using var watching = client.Watch();
        var state = await watching.Next();
        Assert.Equal(77, state.ChallengeEvents.Events[0].CurrentXp);
        Assert.Equal(5, state.CompetitionEvents.Events[0].CurrentPoints);
    }

    [Fact]
    public async Task Surplus_cards_turn_into_the_gold_that_was_promised()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        await backend.Change(client, player => player with
        {
            Cards = player.Cards.AddRange(player.Cards.Select(card => card with { Id = card.Id + "-2" }))
                .AddRange(player.Cards.Select(card => card with { Id = card.Id + "-3" })),
        });
        var trading = new TradingService.TradingServiceClient(client.Calls);
        using var watching = client.Watch();
        var before = await watching.Next();
        var cards = await client.Cards();
        var season = before.Seasons.Seasons_.Single(season => season.SeasonNumber == before.Decks.SeasonDecks.Keys.Single()).SeasonId;
        await trading.AddToTransferListAsync(new() { CardInstanceId = cards[0].InstanceId });

        var promise = await trading.EstimateBulkReleaseCardsOutcomeAsync(new() { SeasonId = season, UpToTier = "Tier 2", Batch = 25 });
        await trading.BulkReleaseCardsAsync(new() { SeasonId = season, UpToTier = "Tier 2", Batch = 25 });
        var after = await watching.Next(state => state.Wallet is not null);
        var left = await client.Cards();
        Assert.Equal(25, promise.CardsReleased);
        Assert.Equal(cards.Count - 25, left.Count);
        Assert.Equal(before.Wallet.Wallet_["GOLD"] + promise.CoinsAwarded, after.Wallet.Wallet_["GOLD"]);
        Assert.Equal(cards.Select(card => card.CardId).ToHashSet(), left.Select(card => card.CardId).ToHashSet());
        Assert.Contains(left, card => card.InstanceId == cards[0].InstanceId);
    }

    [Fact]
    public void A_bulk_release_that_ends_within_a_card_takes_its_digital_copy_and_not_one_that_can_be_printed()
    {
        var (world, season) = (Calendar.World, Calendar.World.Running);
        var card = season.CardsOf(CardTier.Base)[0].Id;
        var player = new PlayerState { Id = "ann", CreatedAt = Calendar.Now, Cards = [new("a", card, true), new("b", card, true), new("c", card, false)] };
        Assert.Equal("c", Assert.Single(player.Surplus(world, Snapshot.IdOf(season), "Tier 2", batch: 1)).Id);
    }

    [Fact]
    public async Task The_table_has_the_player_in_its_place()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        using var watching = client.Watch();
        var competition = (await watching.Next()).CompetitionEvents.Events[0];
        using var table =
            new Watching<WatchCompetitionLeaderboardResponse>(new CompetitiveModeService.CompetitiveModeServiceClient(client.Calls)
            .WatchCompetitionLeaderboard(new() { CompetitionId = competition.Id, WeekId = competition.WeekId }));
        var rows = (await table.Next()).Leaderboard.Brackets.SelectMany(bracket => bracket.Entries).ToList();
        Assert.Equal(Enumerable.Range(1, rows.Count), rows.Select(row => row.Position));
        Assert.Single(rows, row => row.IsPlayer);
        Assert.Equal(rows.Select(row => row.Points).OrderDescending(), rows.Select(row => row.Points));

        // Whoever loses against the player has lost in the table, too.
        var results = backend.Running.Services.GetRequiredService<MatchResults>();
        var rival = rows.First(row => !row.IsPlayer);
        await results.Report(
            (await backend.Running.Services.GetRequiredService<PlayerStore>().Find(client.Id))!,
            new("cup", GameMode.Competitive, MatchOutcome.Won) { GoalDifference = 3, Rival = (rival.Profile.DisplayName, -3) });
        var after = (await table.Next()).Leaderboard.Brackets.SelectMany(bracket => bracket.Entries)
            .Single(row => row.Profile.DisplayName == rival.Profile.DisplayName);
        Assert.Equal((rival.Wins, rival.Loses + 1, rival.GoalDifference - 3), (after.Wins, after.Loses, after.GoalDifference));
    }

    [Fact]
    public async Task People_who_have_met_in_the_cup_follow_each_other_in_their_tables()
    {
        await using var backend = await TestBackend.Start();
        var results = backend.Running.Services.GetRequiredService<MatchResults>();
        var player = await NewPlayer();
        var friend = await NewPlayer();
        await Play(player, MatchOutcome.Won, friend);
        await Play(friend, MatchOutcome.Won, null);
        Assert.Equal(new CupRecord(1, 0, 1, 0), RowOf(friend, player)!.Record);
        Assert.Equal(Rows(player), Rows(friend));
        using var device = new TestClient(backend.Running.GrpcPort);
        device.SignIn(backend.Running.Services.GetRequiredService<Tokens>().Access(friend.Id));
        await new ProfileService.ProfileServiceClient(device.Calls).SetDisplayNameAsync(new() { DisplayName = "Ann" });
        Assert.Equal(Rows(player), Rows(friend));
        var face = Cosmetics.Of(CosmeticKind.Avatar).Last().Id;
        await backend.Change(device, state => state with { Cosmetics = state.Cosmetics.Add(new(face, false)) });
        await new CosmeticsService.CosmeticsServiceClient(device.Calls).EquipCosmeticAsync(new() { CosmeticId = face });
        Assert.Equal(face, RowOf(friend, player)!.Rival.AvatarId);

        // A table has its people from one league.
        var champion = await NewPlayer(league: 1);
        await Play(player, MatchOutcome.Lost, champion);
        Assert.Null(RowOf(champion, player));
        Assert.Null(RowOf(player, champion));

        // However many he meets, there is somebody left for the computer to be.
        for (var met = 0; met < Leagues.Places; met++)
            await Play(player, MatchOutcome.Drawn, await NewPlayer());
        Assert.Equal(Leagues.Places, Table(player).Count);
        Assert.Single(Table(player), row => !row.IsPerson);

        async Task<Player> NewPlayer(int league = Leagues.Lowest)
        {
            using var client = await backend.NewPlayer();
            await backend.Change(client, state => state with
            {
                Name = $"Friend {client.Id}", Competition = state.Competition with { League = league },
            });
            return (await backend.Running.Services.GetRequiredService<PlayerStore>().Find(client.Id))!;
        }

        async Task Play(Player one, MatchOutcome outcome, Player? other)
        {
            var match = Guid.NewGuid().ToString();
            var rival = Table(one).First(row => !row.IsPerson).Rival.Name;
            await results.Report(one, new(match, GameMode.Competitive, outcome)
            {
                Opponent = other?.Id, Rival = other is null ? (rival, 0) : null,
            });
            if (other is not null)
                await results.Report(other, new(match, GameMode.Competitive, MatchOutcome.Won - (int)outcome) { Opponent = one.Id });
        }

        IReadOnlyList<TableRow> Table(Player player) => player.State!.TableOf(player.State!.Competition, backend.Time.GetUtcNow());

        IEnumerable<(int, Rival, CupRecord)> Rows(Player player) => Table(player).Select(row => (row.Place, row.Rival, row.Record));

        TableRow? RowOf(Player who, Player whose) => Table(whose).SingleOrDefault(row => row.Rival.Name == who.State!.Name);
    }

    [Fact]
    public async Task Nobody_suffers_from_a_friend_who_deletes_his_account_while_he_is_told_something()
    {
        await using var backend = await TestBackend.Start();
        var players = backend.Running.Services.GetRequiredService<PlayerStore>();
        using var one = await backend.NewPlayer();
        using var other = await backend.NewPlayer();
        var friend = (await players.Find(other.Id))!;
        Task deleting, telling;
        using (await friend.Turns.Next())
            (deleting, telling) = (players.Delete(friend), players.TellOpponents((await players.Find(one.Id))!, friend.Id));
        await deleting;
        await telling;
        Assert.Null(friend.State);
    }

    [Fact]
    public async Task The_table_of_the_last_week_stands_as_it_ended()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        await backend.Change(client, player => player with { Competition = player.Competition with { Record = new(4, 1, 0, 7) } });
        using var watching = client.Watch();
        var last = (await watching.Next()).CompetitionEvents.Events[0];
        backend.Time.Advance(TimeSpan.FromDays(7));
        var now = (await watching.Next(state => state.CompetitionEvents is not null)).CompetitionEvents.Events[0];

        backend.Renew(client);
        Assert.Equal(13, await PointsIn(last.WeekId));
        Assert.Equal(0, await PointsIn(now.WeekId));
        backend.Time.Advance(TimeSpan.FromDays(7));
        backend.Renew(client);
        // Until the player has seen how it ended, however long ago that was.
        Assert.Equal(13, await PointsIn(last.WeekId));
        await backend.Change(client, player => player with { Commands = [] });
        await Refused.With("competition_unknown", () => PointsIn(last.WeekId));

        async Task<int> PointsIn(string week)
        {
            using var table =
                new Watching<WatchCompetitionLeaderboardResponse>(new CompetitiveModeService.CompetitiveModeServiceClient(client.Calls)
                .WatchCompetitionLeaderboard(new() { CompetitionId = last.Id, WeekId = week }));
            return (await table.Next()).Leaderboard.Brackets.SelectMany(bracket => bracket.Entries).Single(row => row.IsPlayer).Points;
        }
    }

    [Fact]
    public async Task A_new_season_begins_while_the_backend_runs()
    {
        await using var backend = await TestBackend.Start();
        using var first = await backend.NewPlayer();
        using var before = first.Watch();
        var running = (await before.Next()).Decks.SeasonDecks.Keys.Single();
        var files = await Files();

        backend.Time.Advance(new DateTimeOffset(2027, 8, 1, 0, 0, 0, TimeSpan.Zero) - backend.Time.GetUtcNow());
        using var second = await backend.NewPlayer();
        using var after = second.Watch();
        var state = await after.Next();
        Assert.Equal(running + 1, state.Decks.SeasonDecks.Keys.Single());
        Assert.Equal(running + 2, state.Seasons.Seasons_.Max(season => season.SeasonNumber));
        var later = await Files();
        Assert.Contains($"passes/{state.ChallengeEvents.Events[0].DisplayImage}.png", later.Keys);
        Assert.NotEqual(files["card-data.json"], later["card-data.json"]);

        async Task<Dictionary<string, string>> Files()
        {
            using var http = new HttpClient();
            using var manifest =
                JsonDocument.Parse(await http.GetStringAsync($"http://127.0.0.1:{backend.Running.FilePort}/LiveAssets/Manifest.json"));
            return manifest.RootElement.GetProperty("FileEntries").EnumerateObject()
                .ToDictionary(file => file.Name, file => file.Value.GetProperty("Etag").GetString()!);
        }
    }
}
