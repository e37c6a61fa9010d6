using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Frontend.News;
using Fieldmark.Game.Tests.Frontend.Home;
using Fieldmark.Game.Tests.Match.Flow;
using Fieldmark.Game.Tests.Match.Tutorial;
using Microsoft.Extensions.Time.Testing;

namespace Fieldmark.Game.Tests.Whole;

/// <summary>A machine, its calendar, and a player's habits: he starts and ends the game, and deals with whatever opens by itself.</summary>
sealed class Life : IDisposable
{
    /// <summary>Seconds after which nothing more is going to open.</summary>
    const double Quiet = 1;

    readonly TemporaryFolder _machine = new();
    readonly FakeTimeProvider _time;
    Newcomer _player = null!;
    int _pictures;

    public Life(DateTimeOffset begin)
    {
        _time = new FakeTimeProvider(begin);
        Start();
    }

    public TestGame Game => _player.Seat.Game;

    public DateTimeOffset Now => _time.GetUtcNow();

    public bool TakesPictures { get; set; }

    public void Dispose()
    {
        Game.Dispose();
        _machine.Dispose();
    }

    /// <summary>Closes the window wherever he is. What he finds at the next start is what the backend has kept.</summary>
    public void Restart(TimeSpan after = default)
    {
        Game.Dispose();
        _time.Advance(after);
        Start();
    }

    /// <summary>Lets time pass with the game running.</summary>
    public void Wait(TimeSpan time) => _time.Advance(time);

    /// <summary>Hears the manager, reads the news and puts off the review, until this is so and nobody else has come.</summary>
    public void ListenUntil(Func<bool> condition)
    {
        var since = Game.Runtime.Time.Now;
        Game.StepUntil(() =>
        {
            if (AnswerWhoeverCame() || !condition())
                since = Game.Runtime.Time.Now;
            return Game.Runtime.Time.Now - since >= Quiet;
        }, "What he was waiting for");
    }

    /// <summary>Until the pages are free and everything has been shown. By then he must have what the backend has.</summary>
    public void ComeHome()
    {
        ListenUntil(() => Game.IsHome && Game.First(Game.Get<PopupGate>().IsFree) && Game.Kept.Commands.IsEmpty);
        Game.WaitForWhatTheBackendHas();
    }

    /// <summary>The explanation that a screen gives on the first visit.</summary>
    public void ReadHelp(string title)
    {
        Game.See<GenericInfoPopupViewModel>(help => help.Object.FindAll<Label>().Any(label => label.Text == title));
        Game.Step(0.5);
        Look("help");
        Game.Tap("OK");
        Game.Step(0.5);
    }

    /// <summary>From the home page, through a whole match, and home again.</summary>
    public void Play(MatchType mode)
    {
        Game.TurnTo(mode);
        Game.Tap("Play");
        Game.PlaceOf("Find match");
        Look("lobby");
        Game.Tap("Find match");
        PlayTheMatch();
        ComeHome();
    }

    public void PlayTheMatch()
    {
        _player.PlayUntil(() => _player.Seat.IsAtEnd);
        Game.StepUntil(() => Game.Kept.AnswerTo($"match {_player.Seat.MatchId}") != null, "The result being counted");
        Look("full-time");
        _player.Seat.Leave();
    }

    public void Look(string name)
    {
        if (TakesPictures)
            Game.Look($"life-{++_pictures:00}-{name}");
    }

    void Start()
    {
        var game = TestGame.Play(_machine.Path, new FollowingClock(_time), TestGame.AskForReviews, backend: options => options with
        {
            Time = _time,
            MatchPauses = false,
        });
        _player = new Newcomer(new Seat(game));
    }

    bool AnswerWhoeverCame()
    {
        if (_player.IsSpokenTo)
            _player.Act();
        else if (Game.Runtime.Scenes.Active?.Name == NewsPopups.ItemName)
            Game.TryTap("OK");
        else
            return Game.TryTap("Ask me later");
        return true;
    }
}
