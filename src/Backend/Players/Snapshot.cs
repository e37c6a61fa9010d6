/*
 * Builds the messages that keep a client's view of its player up to date. Changes compares an
 * earlier state with the later one, part by part, and fills a part of the message where something
 * it depends on differs. The helpers build such a part whole from the later state and not as a
 * difference, with texts already in the client's language. A helper that starts to read another
 * field of the player therefore needs that field in its condition in Changes, or the client keeps
 * the old part. News stands apart and is asked for on its own.
 */
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.V1;
using Google.Protobuf.Collections;
using Google.Protobuf.WellKnownTypes;
using CompetitionStatus = Games.Corvane.TesselMobilePresentation.V1.CompetitionStatus;
using Profile = Games.Corvane.TesselMobilePresentation.Profile.V1.Profile;
using Standing = Games.Corvane.TesselMobilePresentation.Profile.V1.CompetitionStatus;

namespace Fieldmark.Backend.Players;

/// <summary>Tells a client about its player: everything at first, then whole parts as they change.</summary>
public sealed class Snapshot(GameWorld world, PlayerClock clock)
{
    /// <summary>What has changed since <paramref name="before"/>, or everything; in the client's language and currency.</summary>
    public WatchResponse Changes(PlayerState? before, PlayerState after, string? language, string currency)
    {
        var now = clock.Now;
        var isFirst = before is null;
        var message = new WatchResponse();
        // Without an earlier state, before?.Decks is null and differs from the decks, which is how
        // a first message gets its parts without a branch for each.
        if (before?.Decks != after.Decks)
            message.Decks = Decks(after);
        // The name, the equipped avatar and banner, and the league with its record all show in a
        // profile. The number of matches counts as well, since the match that reaches
        // Leagues.MatchesBeforeOpening makes the record appear.
        if (before?.Name != after.Name || before?.Cosmetics != after.Cosmetics
            || before?.Competition != after.Competition || before?.MatchesPlayed != after.MatchesPlayed)
            message.Profile = ProfileOf(after);
        if (before?.FreePackFrom != after.FreePackFrom)
            message.FreePackStatus = new() { OpenableFrom = after.FreePackFrom.ToTimestamp() };
        if (before?.AdPackFrom != after.AdPackFrom)
            message.AdPackStatus = new() { OpenableFrom = after.AdPackFrom.ToTimestamp() };
        if (before?.Challenges != after.Challenges)
            message.Challenges = ChallengesOf(after.Challenges, language);
        // Rewards that hold a look follow from those that the player has.
        if (before?.Pass != after.Pass || before?.Cosmetics != after.Cosmetics)
        {
            // Clients remind their players when the coming one begins.
            var coming = new PassProgress { Period = after.Pass.Period + 1 };
            // The coming pass takes over only the next period, so with period 7 running, the
            // second event is that of period 8 and shows none of the experience or payments of the
            // first.
            message.ChallengeEvents = new() { Events = { PassOf(after, after.Pass, language), PassOf(after, coming, language) } };
        }
        if (before?.Cosmetics != after.Cosmetics)
            message.Cosmetics = CosmeticsOf(after);
        if (before?.Wallet != after.Wallet)
            message.Wallet = new() { Wallet_ = { after.Wallet } };
        // Offers depend on the player's used ones, on his looks and on the time. A new cup week
        // also sends the store again, with the offers of that moment.
        if (before?.UsedOnce != after.UsedOnce || before?.Cosmetics != after.Cosmetics
            || before?.Competition.WeekId != after.Competition.WeekId)
            message.Store = StoreOf(after, language, now);
        if (before?.TransferList != after.TransferList)
            message.TransferList = new()
            {
                Entries = { after.TransferList.Select(id => new TransferList.Types.Entry { CardInstanceId = id }) },
            };
        if (before?.SellOrders != after.SellOrders)
            message.ActiveSellOrders = SellOrdersOf(after);
        if (before?.AcademyStagesDone != after.AcademyStagesDone)
            message.Academy = AcademyOf(after);
        if (before?.Links != after.Links)
            message.AccountConnections = new()
            {
                InfoLinks = { after.Links.Select(link => new InfoLink { AuthKey = link.Key, CreatedAt = link.CreatedAt.ToTimestamp() }) },
            };
        if (before?.Competition != after.Competition || before?.MatchesPlayed != after.MatchesPlayed)
            message.CompetitionEvents = CompetitionOf(after, language);
        // The copies themselves are not in this part, only the points and the level that follow
        // from them for each season.
        if (before?.Cards != after.Cards)
            message.CardCollection = CollectionOf(after);
        // These two depend on the currency, the language and fixed prices, not on the player, so
        // no later change of his state has to send them again.
        if (isFirst)
        {
            message.Printing = PrintingOf(currency, language);
            message.CardReleasePricing = Pricing();
        }
        // The first deck of a season comes with its first day.
        if (isFirst || after.Decks.Any(deck => before!.Decks.All(known => known.Season != deck.Season)))
            message.Seasons = new() { Seasons_ = { world.Seasons.Select(season => SeasonOf(season, language)) } };
        // If nothing differed, this is an empty message and not null.
        return message;
    }

    /// <summary>
    /// An item without a code passes the filter; one with a code is left out once the player has
    /// used that code.
    /// </summary>
    public RepeatedField<WatchResponse.Types.NewsItem> News(PlayerState player, string? language) =>
    [
        .. World.News.At(world, clock.Now)
            .Where(item => item.Code is not { } code || !player.HasUsedCode(world, code))
            .Select(item => new WatchResponse.Types.NewsItem
            {
                ItemId = item.Id,
                VisibleFrom = item.VisibleFrom.ToTimestamp(),
                ExpiresAt = item.ExpiresAt.ToTimestamp(),
                Heading = item.Heading.In(language),
                Body = item.Body.In(language),
            }),
    ];

    /// <summary>A player as everybody sees him.</summary>
    public static Profile ProfileOf(PlayerState player) => new()
    {
        DisplayName = player.Name,
        AvatarId = player.Equipped(CosmeticKind.Avatar),
        BannerId = player.Equipped(CosmeticKind.Banner),
        // Who may not compete yet has no record to show.
        Competition = player.MatchesPlayed < Leagues.MatchesBeforeOpening
            ? null
            : StandingOf(player.Competition.League, player.Competition.Record),
    };

    public static Standing StandingOf(int league, CupRecord record) => new()
    {
        CurrentLeague = league,
        CurrentPoints = record.Points,
        CurrentWins = record.Wins,
        CurrentDraws = record.Draws,
        CurrentLoses = record.Losses,
        CurrentGoalDifference = record.GoalDifference,
    };

    /// <summary>
    /// Draws the goods of both the store and the passes. The kind is cast by its number, and C#
    /// does not check such a cast, so a new GoodsKind needs the same number in the message's enum.
    /// </summary>
    public static BundleVisual Picture(IEnumerable<Goods> goods) => new()
    {
        Items =
        {
            goods.Select(item => new BundleVisualItem { Type = (BundleVisualItem.Types.Type)item.Kind, Id = item.Id, Count = item.Count }),
        },
    };

    /// <summary>
    /// A bound that is null leaves its field unset, which the client can tell from a time.
    /// </summary>
    static Schedule Between(DateTimeOffset? start, DateTimeOffset? end) =>
        new() { StartTime = start?.ToTimestamp(), EndTime = end?.ToTimestamp() };

    static WatchResponse.Types.Decks Decks(PlayerState player)
    {
        // The order survives because a protobuf map in C# hands out its entries as they were
        // added. Ids compare as text, so "10" comes before "9".
        var decks = new WatchResponse.Types.Decks();
        // Clients list them as they come here. They were saved all at once, in any order.
        foreach (var season in player.Decks.OrderBy(deck => deck.Season).ThenBy(deck => deck.Id, StringComparer.Ordinal)
            .GroupBy(deck => deck.Season))
        {
            // The map holds this very object, so the decks added to it below end up in the
            // message.
            var ofSeason = decks.SeasonDecks[season.Key] = new();
            foreach (var deck in season)
                ofSeason.Decks[deck.Id] = new Deck { Name = deck.Name, Season = deck.Season, Cards = { deck.CardIds } };
        }
        return decks;
    }

    static Games.Corvane.TesselMobilePresentation.V1.Challenges ChallengesOf(ChallengeBoard board, string? language)
    {
        var message = new Games.Corvane.TesselMobilePresentation.V1.Challenges
        {
            ReplacementsRemaining = board.ReplacementsLeft,
            NextReplacementAvailableAt = board.NextReplacementAt.ToTimestamp(),
        };
        foreach (var open in board.Open)
        {
            // A challenge that is no longer known is not shown. Progress.Did passes over it by the
            // same test, so it doesn't advance either.
            if (World.Challenges.Find(open.ChallengeId) is not { } challenge)
                continue;
            // A challenge that doesn't rest carries the Unix epoch as its end of cooldown. State
            // is what tells the two cases apart, not that time.
            message.Challenges_.Add(new ChallengeInstance
            {
                Id = open.Id,
                Target = challenge.Target,
                Value = open.Value,
                State = open.RestsUntil is null ? ChallengeInstance.Types.State.Active : ChallengeInstance.Types.State.Cooldown,
                CooldownEnds = (open.RestsUntil ?? DateTimeOffset.UnixEpoch).ToTimestamp(),
                DisplayName = challenge.Title.In(language),
                DisplayDescription = challenge.Description.In(language),
                RewardXp = challenge.Xp,
            });
        }
        return message;
    }

    /// <summary>
    /// Levels, names and times come from the definition of the period, experience and premium from
    /// the progress, so one method serves the running pass and the coming one. The player is needed
    /// only to work out what a reward would give him.
    /// </summary>
    ChallengeEventStatus PassOf(PlayerState player, PassProgress progress, string? language)
    {
        var pass = world.PassOf(new(progress.Period));
        return new()
        {
            EventId = pass.Id,
            CurrentXp = progress.Xp,
            PremiumTrackAccessible = progress.HasPremium,
            FreeRewardTrackId = SeasonPass.FreeTrack,
            PremiumRewardTrackId = SeasonPass.PremiumTrack,
            RewardLevels =
            {
                pass.Levels.Select(level =>
                    new ChallengeEventLevel
                    {
                        XpThreshold = level.Xp, FreeReward = Reward(level, level.Free), PremiumReward = Reward(level, level.Premium),
                    }),
            },
            RepeatableReward = new() { StartXp = SeasonPass.RepeatsFrom, EndXp = SeasonPass.RepeatsUntil },
            Schedule = Between(pass.Period.StartsAt, pass.Period.EndsAt),
            DisplayName = pass.Name.In(language),
            DisplayImage = pass.Id,
        };

        ChallengeEventReward Reward(PassLevel level, PassReward reward)
        {
            var earned = SeasonPass.TimesEarned(level, progress.Xp);
            // A level can be earned more than once. Earned 3 times and paid 2 times is still open,
            // and paid 3 times is taken. Without the first test, a reward earned 0 times and paid
            // 0 times would pass for taken. Settlement works out what it owes from the same two
            // numbers.
            var isTaken = earned > 0 && progress.Paid.GetValueOrDefault(reward.Id) >= earned;
            // A taken reward shows what was given for it, or its defined goods where no record of
            // that exists. An open one shows what the player would get now.
            return new()
            {
                Id = reward.Id,
                Claimed = isTaken,
                Visual = Picture(isTaken ? progress.Given.GetValueOrDefault(reward.Id, reward.Goods) : player.WouldGet(reward.Goods)),
            };
        }
    }

    static WatchResponse.Types.Cosmetics CosmeticsOf(PlayerState player)
    {
        var cosmetics = new WatchResponse.Types.Cosmetics();
        foreach (var owned in player.Cosmetics)
        {
            // The player's entry holds only the id and whether it is equipped. The kind comes from
            // the catalogue, so a look that isn't found there is left out.
            if (Cosmetics.Find(owned.Id) is { } cosmetic)
                cosmetics.States.Add(
                    new CosmeticState { Id = owned.Id, Type = (CosmeticState.Types.Type)cosmetic.Kind, Equipped = owned.Equipped });
        }
        return cosmetics;
    }

    static WatchResponse.Types.Store StoreOf(PlayerState player, string? language, DateTimeOffset now)
    {
        var store = new WatchResponse.Types.Store();
        foreach (var (index, section) in Store.Sections.Index())
        {
            // Order is the position in Store.Sections, counted from 0, so moving a section there
            // moves it for clients. A missing subtitle becomes an empty text, because string
            // fields of protobuf messages throw on null.
            store.Categories.Add(new StoreCategory
            {
                Id = section.Id,
                Title = section.Title.In(language),
                Subtitle = section.Subtitle?.In(language) ?? "",
                Order = index,
                ItemsStyle = section.Wide ? "wide" : "",
            });
        }
        // The free pack is added behind the filter, so it stays in the list whatever the player
        // has used up.
        foreach (var offer in Store.Offers(now).Where(offer => !player.HasUsedUp(offer)).Append(Store.FreePack))
        {
            // An offer with a product id names only that external item and no amount; any other
            // costs one amount of one currency. The picture shows what this player would get,
            // which may differ from the goods as defined.
            store.Items.Add(new StoreItem
            {
                StoreItemId = offer.Id,
                PlacementId = offer.Placement,
                Cost = offer.ProductId is { } product
                    ? new() { ExternalStoreItemId = product }
                    : new() { Currency = new() { Amounts = { { offer.Currency, offer.Price } } } },
                BundleVisual = Picture(player.WouldGet(offer.Goods)),
                DisplayName = offer.Name.In(language),
                DisplayDescription = player.DescriptionOf(offer)?.In(language) ?? "",
                DisplayAdditionalText = offer.Contents?.In(language) ?? "",
                DisplayBannerText = offer.Ribbon?.In(language) ?? "",
                ImageId = offer.ImageId ?? "",
                Schedule = Between(offer.StartsAt, offer.EndsAt),
            });
        }
        store.CurrencyUpsellItems[Currencies.Gold] = new()
        {
            Items = { Store.GoldUpsells.Select(upsell =>
                new CurrencyUpsellItems.Types.UpsellItem { StoreItemId = upsell.OfferId, CurrencyMax = upsell.Amount }) },
        };
        return store;
    }

    /// <summary>
    /// The next stage is the first in the list that isn't done, not the one after the last done:
    /// with the first and third done, it is the second. When all are done it is empty.
    /// </summary>
    static WatchResponse.Types.Academy AcademyOf(PlayerState player) => new()
    {
        NextStageId = Academy.Stages.FirstOrDefault(stage => !player.AcademyStagesDone.Contains(stage)) ?? "",
        Stages = { Academy.Stages.Select(stage => new AcademyStage { Id = stage, Complete = player.AcademyStagesDone.Contains(stage) }) },
    };

    static WatchResponse.Types.CompetitionEvents CompetitionOf(PlayerState player, string? language)
    {
        var standing = player.Competition;
        // The standing must name a week that CupWeek.Find knows, since the lines below use the
        // result without a test.
        var week = CupWeek.Find(standing.WeekId)!;
        // Clients remind their players when the coming cup begins.
        var coming = new CupWeek(new(week.Cup.Number + 1), 1);
        // The coming cup is shown with the present league and energy but an empty record. During
        // week 3 of cup 4, the second event is week 1 of cup 5.
        return new()
        {
            LockStatus = new() { MatchesPlayed = player.MatchesPlayed, MatchesRequired = Leagues.MatchesBeforeOpening },
            Events = { CupOf(week, standing, language), CupOf(coming, standing with { Record = new(0, 0, 0, 0) }, language) },
        };
    }

    /// <summary>
    /// The schedule spans the whole cup, while the number, the record and the end of the energy
    /// gain belong to the week. Without a next energy time, that field stays unset.
    /// </summary>
    static CompetitionStatus CupOf(CupWeek week, CompetitionStanding standing, string? language) => new()
    {
        Id = week.CupId,
        WeekId = week.Id,
        Schedule = Between(week.Cup.StartsAt, week.Cup.EndsAt),
        CurrentWeek = week.Number,
        TotalWeekCount = EventPeriod.Weeks,
        DisplayName = week.Name.In(language),
        CurrentLeague = standing.League,
        CurrentPoints = standing.Record.Points,
        CurrentWins = standing.Record.Wins,
        CurrentDraws = standing.Record.Draws,
        CurrentLoses = standing.Record.Losses,
        CurrentGoalDifference = standing.Record.GoalDifference,
        Energy = new()
        {
            CurrentEnergy = standing.Energy,
            MaximumEnergy = Leagues.MaximumEnergy,
            MoreEnergyAt = standing.NextEnergyAt?.ToTimestamp(),
            EnergyGainWindowEnd = week.EnergyReturnsUntil.ToTimestamp(),
        },
    };

    /// <summary>
    /// Each season of the world gets an entry, also one of which the player has no cards. The
    /// points are worked out once, as the level is derived from them too.
    /// </summary>
    WatchResponse.Types.CardCollection CollectionOf(PlayerState player) => new()
    {
        Seasons =
        {
            world.Seasons.Select(season => (season.Number, Points: player.PointsIn(world, season.Number)))
                .Select(season =>
                    new SeasonCardCollection
                    {
                        Season = season.Number, Points = season.Points, Level = Economy.CollectionLevel(season.Points),
                    }),
        },
    };

    /// <summary>
    /// The card is read from the copy that the order itself holds, not looked up among the player's
    /// cards.
    /// </summary>
    static ActiveSellOrders SellOrdersOf(PlayerState player) => new()
    {
        Orders =
        {
            player.SellOrders.Select(order => new ActiveSellOrders.Types.ActiveSellOrder
            {
                SellOrderId = order.Id,
                ExpiresAt = order.ExpiresAt.ToTimestamp(),
                CardId = order.Copy.CardId,
                Printable = order.Copy.Printable,
                CurrencyId = Currencies.Gold,
                BuyNowAmount = order.Price,
                CancelAmount = order.CancelFee(),
            }),
        },
    };

    /// <summary>
    /// The gold for a tier comes from the same Economy.ReleaseGold that Releasing.Worth pays by,
    /// and the batch number is the one that caps Surplus, so what a client shows agrees with what a
    /// release does.
    /// </summary>
    static WatchResponse.Types.CardReleasePricing Pricing() => new()
    {
        BulkReleaseBatchNum = Economy.ReleaseBatch,
        TransactionTaxRatio = Economy.SaleTaxRatio,
        MinimumPriceRatio = Economy.MinimumPriceRatio,
        MinimumTransactionTaxRatio = Economy.MinimumSaleTaxRatio,
        Tiers = { System.Enum.GetValues<CardTier>()
            .Select(tier => new CardReleaseTier { Tier = tier.Text(), CoinsAwarded = Economy.ReleaseGold(tier) }) },
    };

    /// <summary>
    /// Prices go out as finished texts. Each tier needs a text of its own, as ToDictionary throws
    /// on a key that comes twice.
    /// </summary>
    static PrintingSummary PrintingOf(string currency, string? language) => new()
    {
        MinimumOrderPrice = Printing.Text(Printing.MinimumOrder, currency, language),
        CardTierPrice = { System.Enum.GetValues<CardTier>()
            .ToDictionary(tier => tier.Text(), tier => Printing.Text(Printing.PriceOf(tier), currency, language)) },
        ShippingCountries = { Printing.Countries.ToDictionary(country => country.Key, country => country.Value.In(language)) },
    };

    /// <summary>
    /// Season 3 goes out as "season-3". Releasing.Surplus finds the season of a request by
    /// comparing with IdOf, so the id here must come from there too.
    /// </summary>
    static SeasonInfo SeasonOf(Season season, string? language) => new()
    {
        SeasonId = IdOf(season),
        SeasonNumber = season.Number,
        DisplayName = new Words($"Season {season.Number}", $"Saison {season.Number}").In(language),
        Schedule = Between(season.StartsAt, season.EndsAt),
        Currency = Currencies.Ticket,
    };

    /// <summary>How messages name a season.</summary>
    public static string IdOf(Season season) => $"season-{season.Number}";
}
