/*
 * Checks that offers, passes, competitions, seasons and reminders follow the clock without a new
 * message from the backend. Each test tells the scripted game a state whose windows are given in
 * hours from the fake clock's present time, then moves that clock with Pass and reads the state
 * again. Because Hours looks at the clock when it is called, the same numbers mean a later window
 * once time has passed.
 */
using Fieldmark.Client.Platform.Notifications;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.PlayerState.Tutorial;
using Games.Corvane.TesselMobilePresentation.V1;
using Google.Protobuf.WellKnownTypes;
using Xunit;
using IFrontendService = Fieldmark.Client.PlayerState.IFrontendService;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>What begins and ends by itself does so on the screen too.</summary>
public sealed class ScheduleTests : IDisposable
{
    readonly ScriptedGame _scripted = new();

    public void Dispose() => _scripted.Dispose();

    /// <summary>
    /// ToDictionary throws on a repeated key, so reading this also checks that no kind of reminder
    /// is planned twice.
    /// </summary>
    Dictionary<string, DateTime> Reminders =>
        Game.Get<NotificationsService>().All.ToDictionary(notification => notification.Kind, notification => notification.Time);

    TestGame Game => _scripted.Game;

    /// <summary>A time window in hours from now.</summary>
    Schedule Hours(double? start, double? end) => new() { StartTime = In(start), EndTime = In(end) };

    /// <summary>
    /// No hours give no timestamp, which leaves that side of the window open.
    /// </summary>
    Timestamp? In(double? hours) => hours is { } h ? Timestamp.FromDateTimeOffset(_scripted.Clock.GetUtcNow().AddHours(h)) : null;

    StoreItem Offer(string id, double? start, double? end) => new()
    {
        StoreItemId = id, Schedule = Hours(start, end), Cost = new() { Currency = new() { Amounts = { ["GOLD"] = 10 } } },
    };

    /// <summary>
    /// The ids keep the order in which the service lists the offers, so the comparisons check that
    /// order too.
    /// </summary>
    string Offers => string.Join(' ', Game.Now(state => state.OnStoreItemsChanged)!.Select(item => item.Id));

    [Fact]
    public void Offers_come_and_go_on_time()
    {
        _scripted.Tell(
            new() { Store = new()
            {
                Items = { Offer("always", null, null), Offer("later", 1, 30 * 24), Offer("until", -1, 2), Offer("over", -2, -1) },
            } });
        Assert.Equal("always until", Offers);
        // Now at 1.01 hours: "later" began at 1, and "until" runs to 2.
        _scripted.Pass(TimeSpan.FromHours(1.01));
        Assert.Equal("always later until", Offers);
        // At 2.01 hours "until" is over.
        _scripted.Pass(TimeSpan.FromHours(1));
        Assert.Equal("always later", Offers);
        // 31 days are 744 hours, enough to pass the end of "later" at 720. The game gets a step
        // after each day.
        for (var day = 0; day < 31; day++)
            _scripted.Pass(TimeSpan.FromDays(1));
        Assert.Equal("always", Offers);
    }

    [Fact]
    public void The_pass_and_the_competition_that_end_first_are_on_and_the_player_is_reminded()
    {
        ChallengeEventStatus Pass(string id, double? start, double? end) => new() { EventId = id, Schedule = Hours(start, end) };
        CompetitionStatus Cup(string id, double? start, double? end) => new() { Id = id, Schedule = Hours(start, end) };
        // A missing pass or competition leaves its side of the space empty, as in " cup" below.
        string? NowOn() =>
            $"{Game.Now(state => state.OnChallengeEventChanged)?.EventId} {Game.Now(state => state.OnCompetitionStatusChanged)?.Id}";

        _scripted.Tell(new()
        {
            ChallengeEvents = new() { Events = { Pass("next", 48, 96), Pass("over", -9, -1), Pass("running", -1, 48) } },
            CompetitionEvents = new() { Events = { Cup("cup", -1, 72), Cup("without end", -1, null) } },
        });
        // "running" is the one pass whose window is open. Both cups are open, and the one that
        // ends at 72 hours goes before the one without an end.
        Assert.Equal("running cup", NowOn());
        Assert.Empty(Reminders);

        // Reminders are planned only for a player who has completed the academy, hence none above.
        // The state is told again afterwards, at the same clock time, so the windows are the same.
        Game.Get<IFtueService>().CompleteFtueStage(FtueStages.AcademyCompleted);
        _scripted.Tell(new()
        {
            ChallengeEvents = new() { Events = { Pass("next", 48, 96), Pass("running", -1, 48) } },
            CompetitionEvents = new() { Events = { Cup("cup", -1, 72) } },
        });
        // Reminders are held in the device's local time, so the expected times are converted with
        // the fake clock's own zone.
        DateTime Local(double hours) =>
            TimeZoneInfo.ConvertTimeFromUtc(_scripted.Clock.GetUtcNow().UtcDateTime.AddHours(hours), _scripted.Clock.LocalTimeZone);
        // The new pass is announced when it starts, at 48 hours. The last-day reminders come 24
        // hours before an end: 48 - 24 = 24 for the running pass, 72 - 24 = 48 for the cup.
        Assert.Equal(
            new() { ["SeasonPassNew"] = Local(48), ["SeasonPassLastDay"] = Local(24), ["CompetitionLastDay"] = Local(48) }, Reminders);

        // At 48.1 hours "running" has ended and "next" has begun, while the cup goes on until 72.
        _scripted.Pass(TimeSpan.FromHours(48.1));
        Assert.Equal("next cup", NowOn());
        // The last competition stays to be looked at; a pass that is over is gone.
        _scripted.Pass(TimeSpan.FromHours(48));
        Assert.Equal(" cup", NowOn());
    }

    [Fact]
    public void Seasons_are_split_by_the_time()
    {
        SeasonInfo Season(int number, double? start, double? end) =>
            new() { SeasonId = $"s{number}", SeasonNumber = number, Schedule = Hours(start, end) };
        var seasons = Game.Get<ISeasonsService>();
        Assert.False(seasons.Now(service => service.HasLoaded));
        _scripted.Tell(
            new() { Seasons = new()
            {
                Seasons_ = { Season(4, 24, null), Season(2, -24, 24), Season(99, null, null), Season(1, -48, -24), Season(3, -24, 0) },
            } });
        // The seasons arrive unsorted and come out by number. Season 99 has neither start nor end
        // and is left out.
        Assert.Equal([1, 2, 3, 4], seasons.Now(service => service.AllSeasons)!.Select(season => season.SeasonNumber));
        Assert.Equal([1, 2, 3], seasons.Now(service => service.AllActiveAndPreviousSeasons)!.Select(season => season.SeasonNumber));
        // Season 3 ends at this very moment and no longer counts as active, so an end is
        // exclusive. It has begun, though, and has the highest number of those, which makes it the
        // active or previous one.
        Assert.Equal(
            (2, 3),
            (seasons.Now(service =>
                service.ActiveSeason)!.SeasonNumber, seasons.Now(service => service.ActiveOrPreviousSeason)!.SeasonNumber));

        // The clock now stands exactly on the end of season 2 and the start of season 4: a start
        // is inclusive.
        _scripted.Pass(TimeSpan.FromHours(24));
        Assert.Equal(4, seasons.Now(service => service.ActiveSeason)!.SeasonNumber);

        // These windows count from the moved clock, so season 1 is over, season 2 is still to
        // come, and nothing is active in between.
        _scripted.Tell(new() { Seasons = new() { Seasons_ = { Season(1, -48, -24), Season(2, 24, 48) } } });
        Assert.Null(seasons.Now(service => service.ActiveSeason));
        Assert.Equal(1, seasons.Now(service => service.ActiveOrPreviousSeason)!.SeasonNumber);
        Assert.True(seasons.Now(service => service.HasLoaded));
        Game.Get<IFrontendService>().Reset();
        Assert.False(seasons.Now(service => service.HasLoaded));
    }
}
