using System.Text.RegularExpressions;
using Xunit;

namespace Fieldmark.Game.Tests.App;

/// <summary>The order within a floor, which the compiler can't keep.</summary>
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
}
