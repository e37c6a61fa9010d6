/*
 * Plays reward openings and saves films and pictures of them for people to judge; nothing is
 * asserted about their looks. Being explicit, the tests run only when asked for. Each awards
 * rewards to a game at home, then taps its way on and saves under names that tell the step.
 */
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Game.Rewards.Card;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using Xunit;
using Type = Games.Corvane.TesselMobilePresentation.Ui.V1.CosmeticReward.Types.Type;

namespace Fieldmark.Game.Tests.Rewards;

/// <summary>The motion of an opening, to be looked at.</summary>
public class OpeningFilms
{
    [Fact(Explicit = true)]
    public void A_pack()
    {
        using var game = TestGame.AtHome();
        game.Award(new() { Packs = { game.Pack(1, 3, 5, 9, 10) }, StartingCollectionValue = 1240 });
        game.SaveFilm("pack-comes", 0.5, 6);
        game.Step(2);
        game.WaitForPictures();
        game.SavePicture("pack-closed");
        game.Tap(Opening.Middle);
        game.SaveFilm("pack-tears", 2.8, 18);
        // A pack shows its lowest tier first, so these tiers must stay ascending and equal to
        // those awarded above, or the files get the wrong names.
        foreach (var tier in new[] { 1, 3, 5, 9, 10 })
        {
            game.Tap(Opening.Middle);
            game.SaveFilm($"reveal-{tier}", 1.9, 18);
            game.Step(1.2);
            game.SavePicture($"reveal-{tier}");
        }

        game.Tap(Opening.Middle);
        game.SaveFilm("summary-5", 2.2, 18);
    }

    [Fact(Explicit = true)]
    public void Items()
    {
        using var game = TestGame.AtHome();
        game.Award(new()
        {
            Currency = { ["GOLD"] = 450, ["TICKET"] = 3 },
            Cosmetics = { Cosmetic(Type.Avatar, "avatar-12"), Cosmetic(Type.Banner, "banner-07"), Cosmetic(Type.CardBack, "back-05") },
            Passes = { "pass-1" },
        });
        // The names follow the order of presentation: currencies, cosmetics, pass. They are the
        // same six rewards that the summary is waited for with below.
        foreach (var name in new[] { "coins", "tickets", "avatar", "banner", "back", "pass" })
        {
            // Without a picture the film would show a card that cannot turn over yet.
            game.StepUntil(() => game.Seen<GachaCardViewModel>().Any(card => card.HasPicture));
            game.SaveFilm($"reveal-{name}", 1.2, 6);
            game.SavePicture($"reveal-{name}");
            game.Tap(Opening.Middle);
            game.Step(0.3);
        }

        game.StepUntil(() => game.FaceUp().Count() == 6);
        game.Step(1);
        game.SavePicture("summary-items");

        static CosmeticReward Cosmetic(Type type, string id) => new() { Type = type, Id = id };
    }

    [Fact(Explicit = true)]
    public void In_German()
    {
        using var game = TestGame.AtHome();
        var pack = game.Pack(2, 11);
        pack.PackId = "PACK_KEEPER";
        game.Award(new() { Passes = { "pass-1" }, Packs = { pack }, StartingCollectionValue = 128_450 });
        // The language changes while the screen is already open, so its texts have to follow.
        game.Get<IOptionsService>().Locale.Value = "de";
        for (var press = 0; press < 6; press++)
        {
            // All also holds when no card is in view, as it must while only the closed pack is
            // there.
            game.StepUntil(() => game.Seen<GachaCardViewModel>().All(card => card.HasPicture));
            game.Step(3.4);
            game.SavePicture($"opening-de-{press}");
            game.Tap(Opening.Middle);
        }
    }

    [Theory(Explicit = true)]
    [InlineData(1)]
    [InlineData(6)]
    [InlineData(30)]
    public void Open_all(int rewards)
    {
        using var game = TestGame.AtHome();
        // Gives tiers 1, 3, 5, 7, 9, 2, 4, 6, 8 and then the same again. Six rewards are five
        // cards, tiers 1 to 9 in odd steps, and the gold; a single reward is one card of tier 1
        // without gold.
        var tiers = Enumerable.Range(0, Math.Max(1, rewards - 1)).Select(card => 1 + card * 2 % 9);
        var award = new BundleRewards { Packs = { game.Pack([.. tiers]) } };
        if (rewards > 1)
            award.Currency["GOLD"] = 40;
        game.Award(award);
        game.Step(1.5);
        game.Tap("Open all");
        // More cards take longer to turn over, so the film grows with them: 1.2 for one reward,
        // 2.2 for six, 7 for thirty.
        game.SaveFilm($"open-all-{rewards}", 1 + 0.2 * rewards);
        game.StepUntil(() => game.FaceUp().Any());
        game.Step(1);
        game.SavePicture($"summary-{rewards}");
    }
}
