using System.Text.RegularExpressions;
using Fieldmark.Engine;
using Fieldmark.Engine.Localisation;
using Xunit;

namespace Fieldmark.Game.Tests.App;

/// <summary>What whoever adds something has to keep, and no compiler can.</summary>
public class HouseTests
{
    [Theory]
    [InlineData("Client", "Core")]
    [InlineData("Client", "Kit")]
    [InlineData("Game", "Collection")]
    [InlineData("Game", "Frontend")]
    [InlineData("Game", "Match")]
    [InlineData("Game", "Rewards")]
    [InlineData("Game", "Store")]
    [InlineData("Game", "Trading")]
    public void An_area_names_none_of_its_neighbours(string floor, string area)
    {
        var neighbour = new Regex($@"\bFieldmark\.{floor}\.(?!{area}\b)\w+|\bApp\.[A-Z]");
        var files = Sources.Files(floor, area);
        Assert.NotEmpty(files);
        Assert.DoesNotContain(files, file => neighbour.IsMatch(File.ReadAllText(file)));
    }

    /// <summary>From the bottom up, as docs/architecture.md shows them.</summary>
    [Fact]
    public void A_folder_of_the_client_names_only_those_below_it()
    {
        string[] folders =
            ["Kit", "Core", "Errors", "Network", "LiveAssets", "Navigation", "PlayerState", "MatchState", "Ui", "Platform"];
        var wrong = folders.SelectMany((folder, place) =>
        {
            // The last two stand side by side.
            var others = string.Join('|', folder == "Platform" ? ["Ui"] : folders[(place + 1)..]);
            var above = new Regex($@"\bClient\.({others})\b|(?<![.\w""])({others})\.[A-Z]");
            return Sources.Files("Client", folder).Where(file => above.IsMatch(File.ReadAllText(file))).Select(Path.GetFileName);
        });
        // What the market asks for names the tiers of cards as the player's collection does.
        Assert.Equal(["ITradingApi.cs", "TradingApi.cs"], wrong.Order());
    }

    /// <summary>The runtime's own log knows no switch; only failures may pass that.</summary>
    [Fact]
    public void Whatever_is_no_failure_is_logged_through_the_switch() => Assert.DoesNotContain(
        Sources.Files("Client").Concat(Sources.Files("Game")), file => Regex.IsMatch(File.ReadAllText(file), @"untime\.Log\.(Info|Warning)"));

    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void Texts_are_written_with_printers_quotes(string language) =>
        Assert.DoesNotContain(Texts.ReadLanguage(Content.Path("texts", language)).Values, text => text.AsSpan().ContainsAny('\'', '"'));
}
