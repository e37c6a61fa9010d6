/*
 * Checks the store's ties to the device, the configuration and the adverts, each in a game of its
 * own that has already reached the home screen. The first two tests start it through AtHomeWith,
 * which adds a configuration layer holding only the address of the page. They run once without and
 * once with a page, and compare what is said or opened.
 */
using System.Reactive.Linq;
using Autofac;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.Platform.Adverts;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Game.Tests.Start;
using Microsoft.Extensions.Time.Testing;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.Store;

/// <summary>What the store needs from the platform, and what it tells it.</summary>
public class StoreNeighbourTests
{
    const string Page = "https://example.org/fieldmark";

    [Theory]
    [InlineData(null, "Yes, I am")]
    [InlineData(Page, "I’ll rate it")]
    public void The_question_for_a_review_promises_a_page_only_where_there_is_one(string? page, string yes)
    {
        using var game = AtHomeWith(page);

        game.Get<IReviewService>().CheckDisplayReview(ReviewTrigger.PromotionAwarded);
        game.Tap(yes);

        Assert.Equal(page, game.Runtime.Device.OpenedUrl?.ToString());
    }

    [Theory]
    [InlineData(null, "install the newest one")]
    [InlineData(Page, "Get the new version")]
    public void A_version_that_is_too_old_says_what_to_do(string? page, string advice)
    {
        // Dispose fails a game with a backend if it logged an exception that holds none of the
        // expected texts, so the code is announced here.
        using var game = AtHomeWith(page).Expect("client_version_error");

        game.Get<IErrorService>().ReportException(new ClientException("client_version_error", ""));

        // The advice is only part of the label, and See would want the whole text.
        game.StepUntil(() => game.Texts.Any(text => text.Contains(advice, StringComparison.Ordinal)), advice);
    }

    [Fact]
    public void The_clip_comes_although_the_first_call_for_adverts_has_failed()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var game = TestGame.AtHome(timeProvider: clock, replace: builder =>
            Failing<IAdvertisingApi>.Register(builder, nameof(IAdvertisingApi.GetConfig), new IOException("No adverts"), times: 1));
        game.Expect("No adverts").InStore();
        Assert.DoesNotContain(game.Tiles(), tile => tile.Model!.StoreBuyButtonModel.IsAd);

        // A FakeTimeProvider moves only when it is told to; stepping frames would not bring a
        // retry that waits on it.
        clock.Advance(TimeSpan.FromSeconds(30));

        game.Tap(game.ButtonOf("Free coins"));
        game.See<AdvertScreen>();
    }

    static TestGame AtHomeWith(string? page) => TestGame.AtHome(replace: builder =>
    {
        // TestGame registers a ReviewConfig with MaxTimesSeen = 0 before it calls replace. Autofac
        // resolves the last registration, so this one wins.
        TestGame.AskForReviews(builder);
        builder.RegisterInstance<IConfigProvider>(new Layer(new JObject { ["marketplaceUrl"] = page }));
    });

    sealed class Layer(JToken configuration) : IConfigProvider
    {
        public int ConfigurationWeight => 2;

        public IObservable<JToken?> Configuration => Observable.Return(configuration);
    }
}
