/*
 * Follows rewards from the backend's message through BundleRewardReader and BundleRewardComparer
 * to the names that players read. The order test turns the sorted rewards into one line of text,
 * so that a single comparison covers selection, order and contents. A small card service makes
 * cards from their ids, so no game has to run for it.
 */
using System.Reactive.Linq;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Game.Rewards;
using Fieldmark.Game.Rewards.Opening;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using Xunit;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Game.Tests.Rewards;

/// <summary>From the backend's award to what is shown, and in which order.</summary>
public class RewardRecordTests
{
    /// <summary>
    /// The test framework creates the class anew for each test, so no test sees another's lines.
    /// </summary>
    readonly RecordingLogger _log = new();

    [Fact]
    public async Task The_best_comes_last_and_what_is_unknown_is_left_out()
    {
        var award = new BundleRewards
        {
            Cards = { ["Tier5"] = 1, ["unknown"] = 2, ["Tier2"] = 3 },
            CollectionValueDeltas = { ["Tier2"] = new() { PointsDelta = 50 } },
            Packs =
            {
                Pack("seven", new() { Cards = { ["Tier7"] = 1, ["Tier3"] = 1 }, Currency = { ["GOLD"] = 5 }, Passes = { "ignored" } }),
                Pack("five", new() { Cards = { ["Tier5"] = 1 } }),
                new PackRewards { PackId = "empty" },
            },
            Currency = { ["TICKET"] = 2 },
            Cosmetics = { new CosmeticReward { Id = "odd", Type = (CosmeticReward.Types.Type)5 } },
            Passes = { "pass" },
        };

        var rewards = await new BundleRewardReader(new CardsByTier(), _log).BundleRewardsToBundleRewardDataList(award);

        // The three copies of Tier2 become three rewards, and only the first carries the 50
        // points. Packs come after single rewards, ordered by their best card: none, 5, 7. The
        // unknown card, the odd cosmetic and the pass inside a pack are missing. Pack contents are
        // not sorted here, so GOLD, Tier3, Tier7 shows that the reader does it.
        Assert.Equal(
            "TICKET pass Tier2+50 Tier2+0 Tier2+0 Tier5+0 empty() five(Tier5+0) seven(GOLD Tier3+0 Tier7+0)",
            string.Join(' ', rewards.Order(BundleRewardComparer.Instance).Select(Tell)));
        Assert.Contains("warning: Unhandled cosmetic reward type: odd - 5", _log.All);

        static PackRewards Pack(string id, BundleRewards contents) => new() { PackId = id, Rewards = contents };

        // Rewards with an image id are told by it, cards by tier and gained points, packs with
        // their contents in brackets.
        static string Tell(BundleRewardData reward) => reward switch
        {
            PackRewardData pack => $"{pack.PackId}({string.Join(' ', pack.Contents.Select(Tell))})",
            SingleRewardData single => single.ImageId ?? $"{single.Tier}+{single.CollectionValueDelta}",
            _ => "",
        };
    }

    /// <summary>
    /// Covers plural and singular, a count before a pack's name only when there are several, and a
    /// pack without a name of its own, which falls back to the general word.
    /// </summary>
    [Theory]
    [InlineData("GOLD", AssetType.CurrencyLarge, 100, "100 coins", "100 Münzen")]
    [InlineData("TICKET", AssetType.Currency, 1, "1 ticket", "1 Ticket")]
    [InlineData("avatar-12", AssetType.Avatar, 1, "Avatar", "Avatar")]
    [InlineData("PACK_SEASON", AssetType.Pack, 3, "3 × Season pack", "3 × Saisonpackung")]
    [InlineData("PACK_OF_NEXT_YEAR", AssetType.Pack, 1, "Pack", "Packung")]
    [InlineData("pass-7", AssetType.PassLarge, 1, "Premium", "Premium")]
    public void Rewards_have_names_not_ids(string id, AssetType type, int count, string english, string german)
    {
        var name = RewardNames.Of(new(id, type, count));

        Assert.Equal((english, german), (In("en"), In("de")));

        // Starts a runtime for each language, so the same name is looked up in both.
        string In(string language)
        {
            using var runtime = Ui.SpeakingRuntime.Start(_log, language);
            return runtime.Texts.Get(name.LocString!.Value, name.Arguments);
        }
    }

    [Fact]
    public void A_flare_with_one_spot_has_it_on_the_light()
    {
        var flare = new SimpleLensFlare(bokehAmount: 1) { Light = new(30, 40) };

        // With a single spot there is no second one to space it against; it must sit at exactly
        // (30, 40).
        Assert.Equal(flare.Light, flare.PlaceOf(0));
    }

    /// <summary>A card's id is the name of its tier.</summary>
    sealed class CardsByTier : ICardDataService
    {
        public IObservable<IReadOnlyDictionary<string, CardData>> OnCardDataUpdated =>
            Observable.Never<IReadOnlyDictionary<string, CardData>>();

        /// <summary>
        /// An id that is no tier, such as "unknown", gives null rather than an error, which is how
        /// the reader meets a card it does not know.
        /// </summary>
        public IObservable<CardData?> GetCard(string id) =>
            Observable.Return(Enum.TryParse<CardTier>(id, out var tier) ? CardData.GetExampleWithTier(tier) : null);
    }
}
