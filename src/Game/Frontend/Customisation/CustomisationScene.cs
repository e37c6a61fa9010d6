/*
 * Builds the customisation page, either with its loader for live data or, as a test scene, with a
 * fixed model whose actions do nothing.
 */
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Frontend.Customisation;

/// <summary>Where the player chooses avatar, ball, banner and card back.</summary>
static class CustomisationScene
{
    public const string Name = "Customisation", Route = "/frontend/customisation";

    public static SceneObject Build() => new CustomisationScreenLoader { ViewModel = new() }.AsScene(Name);

    [TestScene("customisation")]
    static SceneObject Try()
    {
        // Only avatar 1 is equipped, and there is no ball or card back, so their ids have nothing
        // to come from.
        var owned = new CosmeticsData(
            [.. Enumerable.Range(1, 11).Select(number => new CosmeticState($"{number}", CosmeticType.Avatar, number == 1))]);
        // Avatar 3 gets a badge on its tile, while the ball's mark shows only on its tab.
        var marks = new[] { CosmeticType.Avatar, CosmeticType.Ball }.ToLookup(type => type, _ => "3");
        return new CustomisationScreenViewModel
        {
            Model = new(Examples.Nameplate, CosmeticType.Avatar, owned, marks, static _ => { }, static _ => { }),
        };
    }
}
