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
