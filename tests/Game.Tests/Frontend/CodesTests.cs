/*
 * Checks when the game offers promotional codes, by starting it with a configuration and asking
 * the codes service.
 */
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Game.Frontend.Codes;
using Xunit;

namespace Fieldmark.Game.Tests.Frontend;

/// <summary>Which versions of the game offer promotional codes. This one is 1.0.0.</summary>
public sealed class CodesTests
{
    /// <summary>
    /// A limit that is null or can't be read as a version is no limit. "1.0" is below 1.0.0, which
    /// is also how System.Version orders them, so it shuts this version out.
    /// </summary>
    [Theory]
    [InlineData("""{ "showRedeem": true, "maxShowRedeemVersion": null }""", true)]
    [InlineData("""{ "showRedeem": true, "maxShowRedeemVersion": "soon" }""", true)]
    [InlineData("""{ "showRedeem": true, "maxShowRedeemVersion": "1.0.0" }""", true)]
    [InlineData("""{ "showRedeem": true, "maxShowRedeemVersion": "1.0" }""", false)]
    [InlineData("""{ "showRedeem": true, "maxShowRedeemVersion": "0.9.12" }""", false)]
    [InlineData("""{ "showRedeem": false, "maxShowRedeemVersion": "2.0.0" }""", false)]
    public void Codes_are_offered_up_to_a_version(string configuration, bool isAvailable)
    {
        using var game = new TestGame(configuration: $$"""{ "frontend": { "promocodes": {{configuration}} } }""");
        var codes = game.Get<ICodesService>();
        // Waits for the configuration to arrive, so that the answer below rests on it.
        game.First(game.Get<IConfigService>().GetConfig<CodesService.FrontendPromocodesConfig>("/frontend/promocodes"));
        Assert.Equal(isAvailable, game.First(codes.IsAvailable));
    }
}
