using Fieldmark.Client.Navigation;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Whole;

/// <summary>
/// Whatever a player does, and whenever the line fails: nothing breaks, no screen is dead, and he has what the backend says.
/// </summary>
public class WildJourneys
{
    const int InputsInARound = 150;

    /// <summary>Shows his coins, once the academy has opened it.</summary>
    static readonly SKPoint MarketTab = new(945, 1830);

    /// <summary>What he may well be refused, and what a failing line brings. Anything else is a fault.</summary>
    static readonly string[] Refusals =
    [
        "network_error", "display_name_", "code_unknown", "code_used", "not_enough_", "last_copy_in_deck",
        "sell_order_gone", "waiting_for_previous_purchase", "buy_now_price_out_of_bounds", "deck_", "reward_not_reached",
        "season_pass_needed",
        // While the line comes back, the screen still offers a copy that he has just put up for sale, and a swap that was asked for
        // before comes after the challenge has been done.
        "card_unknown", "challenge_not_replaceable",
    ];

    [Theory]
    [InlineData(Player.Rich, 1)]
    [InlineData(Player.New, 2)]
    public void A_wild_player_breaks_nothing(Player player, int seed) => Play(player, seed, inputs: 2 * InputsInARound);

    /// <summary>FIELDMARK_WILD gives the first seed, the number of players and the inputs of each: "1 50 2000".</summary>
    [Fact(Explicit = true)]
    public void Many_wild_players_break_nothing()
    {
        var numbers = (Environment.GetEnvironmentVariable("FIELDMARK_WILD") ?? "1 50 2000").Split(' ').Select(int.Parse).ToArray();
        var failures = new List<string>();
        foreach (var seed in Enumerable.Range(numbers[0], numbers[1]))
            if (Record.Exception(() =>
                Play(seed % 5 == 0 ? Player.New : seed % 5 == 1 ? Player.PastAcademy : Player.Rich, seed, numbers[2])) is { } failure)
                failures.Add($"Seed {seed}: {failure}");
        Assert.True(failures.Count == 0, string.Join("\n\n", failures));
    }

    static void Play(Player player, int seed, int inputs)
    {
        using var game = TestGame.Play(player: player, backend: options => options with { MatchPauses = false }, hasLine: true);
        game.Expect([.. Refusals.Select(code => $"Code: {code}")]);
        game.GoHome();
        var (wild, weather) = (new WildPlayer(game, seed), new Random(seed));
        while (wild.Inputs < inputs)
        {
            var cutAt = weather.Next(3) == 0 ? weather.Next(InputsInARound - 20) : int.MaxValue;
            // A line that breaks has everything asked for again; one that falls silent brings it all late.
            Action fail = weather.Next(2) == 0 ? game.Line!.Cut : game.Line!.SilenceAnswers;
            for (var input = 0; input < InputsInARound; input++)
            {
                var isOnline = input < cutAt || input > cutAt + 15;
                if (wild.IsOnline && !isOnline)
                    fail();
                else if (isOnline && !wild.IsOnline)
                    game.Line!.Restore();
                wild.IsOnline = isOnline;
                wild.Act();
            }
            wild.GoHome();
            game.Tap(MarketTab);
            game.Step(0.5);
            game.WaitForWhatTheBackendHas();
        }
        // Calls that are under way, or sent again, can learn of a deletion before the one that asked for it.
        if (wild.Visited.Contains("ConfirmAccountDeletePopup"))
            game.Expect("Code: account_deleted", "Code: sign_in_again");
        Assert.DoesNotContain(SceneRouteMapping.FallBackScene, wild.Visited);
        TestContext.Current.SendDiagnosticMessage($"Seed {seed}: {wild.Inputs} inputs in {string.Join(' ', wild.Visited)}");
    }
}
