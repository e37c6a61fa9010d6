using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Collection.Printing.Checkout;
using Xunit;

namespace Fieldmark.Game.Tests.Collection;

/// <summary>What a player does to order the cards in his basket, in the game and in his browser.</summary>
static class Checkout
{
    public static void AcceptTerms(this TestGame game)
    {
        game.Tap("Check out");
        foreach (var toggle in game.See<CardPrintingOrderTermsConditionsPopupViewModel>().Object.FindAll<Toggle>().ToArray())
        {
            Assert.False(game.CanPress("Continue"));
            game.Tap(toggle);
        }
        game.DoubleClick(game.PlaceOf("Continue"));
    }

    public static void CheckOut(this TestGame game)
    {
        game.AcceptTerms();
        game.See("Over to your browser");
    }

    /// <summary>Reads the page that the game has opened, and presses one of its buttons.</summary>
    public static string AnswerInBrowser(this TestGame game, string answer, Uri? page = null)
    {
        page ??= game.Runtime.Device.OpenedUrl!;
        Assert.Equal(("127.0.0.1", game.Backend!.FilePort), (page.Host, page.Port));
        return Task.Run(async () =>
        {
            using var browser = new HttpClient();
            var text = await browser.GetStringAsync(page);
            using var answered = await browser.PostAsync(page, new FormUrlEncodedContent([new("answer", answer)]));
            answered.EnsureSuccessStatusCode();
            return text;
        }).Result;
    }
}
