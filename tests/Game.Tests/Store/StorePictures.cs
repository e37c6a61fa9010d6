/*
 * Walks through the store in one language and saves a picture at each stop: the shelf page by
 * page, the dialogs of single offers, the two shortfalls and the sheet for paying. The local Open
 * and Save share the game and the language, and Save names each picture after both language and
 * stop. Nothing is asserted about the pictures, and the test runs only when asked for explicitly.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Store;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Store;
using Fieldmark.Game.Store.Shelf;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.Store;

/// <summary>The store with every kind of tile, to be looked at.</summary>
public class StorePictures
{
    [Theory(Explicit = true)]
    [InlineData("en")]
    [InlineData("de")]
    public void On_a_weekend(string language)
    {
        var today = JumpingClock.Midweek;
        // Moves the date on to Saturday of the same week: from a Wednesday it would be 6 - 3 = 3
        // days. Saturday is the highest DayOfWeek, so the difference is never negative.
        using var game = TestGame.AtHome(timeProvider: new FakeTimeProvider(today.AddDays(DayOfWeek.Saturday - today.DayOfWeek))).InStore();
        game.First(game.Get<IAdPackApi>().Claim());
        Rewards.Opening.TakeRewards(game);
        // Only now, since the way home looks for the English "Kick off".
        game.Get<IOptionsService>().Locale.Value = language;
        // It lies below the fold.
        var bundle = language == "de" ? "Willkommenspaket" : "Welcome bundle";
        game.StepUntil(() => game.Runtime.Scenes.FindAll<Label>().Any(label => label.IsLive && label.Text == bundle), "The bundle");
        var scroll = game.See<StoreScreenViewModel>().Object.FindAll<ScrollView>().First();
        for (var page = 0; page < 4; page++)
        {
            // The four pictures start at 0, 1500, 3000 and 4500.
            scroll.ScrollTo(Axis.Vertical, page * 1500);
            Save($"{page}");
        }

        // The id of the pass is read from the store's items, so its picture gets the fixed name
        // "preview-pass" below.
        var pass = game.First(game.Get<IFrontendService>().OnStoreItemsChanged)![0].Id;
        foreach (var offer in new[] { "season-pack", "welcome-bundle", pass, "gold-450" })
            Open(StoreRoutes.PurchasePreview + offer, $"preview-{(offer == pass ? "pass" : offer)}");
        Open(StoreRoutes.ItemDetails + "season-pack", "details");
        game.Get<INavigationService>().ShowNotEnoughCurrency(new() { ["GOLD"] = 60 });
        Save("short");
        game.Get<INavigationService>().ShowNotEnoughCurrency(new() { ["TICKET"] = 3 });
        Save("short-tickets");
        game.Get<INavigationService>().GoToStore();
        game.First(game.Get<IPlatformPurchaser>().PurchaseProduct("gold_450"));
        Save("sheet");

        void Open(string url, string name)
        {
            game.Get<INavigationService>().PushState(url, new() { { "Dialog", true } });
            Save(name);
        }

        void Save(string name)
        {
            // The dialog comes in first, because WaitForPictures heeds only pictures that can
            // already be seen.
            game.Step(1);
            game.WaitForPictures();
            game.SavePicture($"store-{language}-{name}");
        }
    }
}
