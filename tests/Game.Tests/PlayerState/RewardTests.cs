/*
 * Feeds made-up UI commands to the real client through a fake commands API and checks what the
 * player is shown and what is acknowledged. A test pushes a message into Sent, the client queues
 * it, and its turn comes once a screen is there that allows commands. A reward on show is
 * acknowledged when the test reports its sequence as finished, and that lets the next command
 * through. Completed therefore records the order in which the queue was worked off.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using Xunit;
using static Fieldmark.Client.PlayerState.IUiCommandService;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>Commands turn into what the player sees, and the next one waits until that is over.</summary>
public sealed class RewardTests : IDisposable
{
    sealed class Commands : ICommandsApi
    {
        public Subject<WatchResponse> Sent { get; } = new();

        public List<string> Completed { get; } = [];

        public IObservable<WatchResponse> WatchCommands() => Sent;

        public IObservable<Unit> CompleteCommand(string id) => CompleteCommands([id]);

        /// <summary>
        /// Notes the ids at the call itself, not when somebody subscribes to the answer, and
        /// succeeds at once. Single completions come through here too, so Completed keeps them all
        /// in one order.
        /// </summary>
        public IObservable<Unit> CompleteCommands(IEnumerable<string> ids)
        {
            Completed.AddRange(ids);
            return Observable.Return(Unit.Default);
        }
    }

    readonly Commands _commands = new();
    readonly ScriptedGame _scripted;

    public RewardTests() => _scripted = new(services => services.RegisterInstance<ICommandsApi>(_commands));

    public void Dispose() => _scripted.Dispose();

    [Fact]
    public void Small_rewards_fly_in_one_by_one()
    {
        var controller = _scripted.Game.Get<IBasicRewardController>();
        var shown = new List<BasicReward>();
        controller.BasicRewardObservable.Subscribe(shown.Add);
        _scripted.Game.Get<IUiCommandService>().AllowUICommandsProcess(ProcessReason.FrontendScreen, true);

        _commands.Sent.OnNext(new() { Id = "sync", Sync = new() });
        // The sign picks the type and is then dropped: -5 points are shown as CompetitionScoreLost
        // with 5.
        _commands.Sent.OnNext(new() { Id = "lost", CompetitionPointsChanged = new() { PointsAwarded = -5 } });
        _commands.Sent.OnNext(new() { Id = "none", CompetitionPointsChanged = new() });
        _commands.Sent.OnNext(new() { Id = "xp", ChallengeClaimed = new() { Xp = 40 } });
        // The same id comes again while the first is still on show; it must not queue up behind
        // it.
        _commands.Sent.OnNext(new() { Id = "lost", CompetitionPointsChanged = new() { PointsAwarded = -5 } });
        Assert.Equal([new(BasicRewardType.CompetitionScoreLost, 5, "lost")], shown);

        // Ending "lost" also carries the queue past "none": its 0 points give nothing to show, so
        // it is acknowledged straight away and "xp" comes up.
        controller.BasicRewardSequenceFinished(shown[0].UICommandId);
        Assert.Equal(new(BasicRewardType.ChallengeClaimed, 40, "xp"), shown[^1]);
        // "lost" is no longer the current command, so a second report for it must not end "xp".
        controller.BasicRewardSequenceFinished("lost");
        Assert.Equal(["sync", "lost", "none"], _commands.Completed);
        // The backend has not taken note, so it is told again; the player isn't.
        _commands.Sent.OnNext(new() { Id = "lost", CompetitionPointsChanged = new() { PointsAwarded = -5 } });
        Assert.Equal("lost", _commands.Completed[^1]);
        Assert.Equal("xp", shown[^1].UICommandId);

        // Neither an amount of 0 nor a finish without an id may show anything or end "xp".
        controller.SendBasicReward(BasicRewardType.ChallengeClaimed, 0);
        controller.BasicRewardSequenceFinished(null);
        Assert.Equal(2, shown.Count);

        controller.BasicRewardSequenceFinished("xp");
        // int.MinValue has no positive counterpart in an int, so the loss is expected as
        // int.MaxValue rather than an overflow.
        _commands.Sent.OnNext(new() { Id = "lowest", CompetitionPointsChanged = new() { PointsAwarded = int.MinValue } });
        controller.BasicRewardSequenceFinished("lowest");
        _commands.Sent.OnNext(new() { Id = "next", ChallengeClaimed = new() { Xp = 10 } });
        Assert.Equal([new(BasicRewardType.CompetitionScoreLost, int.MaxValue, "lowest"), new(BasicRewardType.ChallengeClaimed, 10, "next")],
            shown[2..]);
    }

    [Fact]
    public void The_manager_comes_when_the_backend_sends_for_him()
    {
        var places = new List<(string Path, string? Sequence)>();
        _scripted.Game.Get<INavigationService>().OnLocationChanged += (url, parameters) =>
            places.Add((url.AbsolutePath, parameters?.GetParam<string>("managerSequence")));
        // No screen allows commands yet, so this one has to wait without moving the player.
        _commands.Sent.OnNext(new() { Id = "talk", ManagerSequenceTriggered = new() { SequenceId = "welcome" } });
        Assert.Empty(places);
        _scripted.Game.Get<IUiCommandService>().AllowUICommandsProcess(ProcessReason.SeasonPassScreen, true);
        Assert.Equal([("/frontend/manager", "welcome")], places);
        // Opening the manager's screen doesn't acknowledge the command; it stays open while the
        // dialogue is still to come.
        Assert.Empty(_commands.Completed);
    }

    [Fact]
    public void A_manager_without_a_dialogue_keeps_nobody_waiting()
    {
        _scripted.Game.Get<IUiCommandService>().AllowUICommandsProcess(ProcessReason.FrontendScreen, true);
        BasicReward? shown = null;
        _scripted.Game.Get<IBasicRewardController>().BasicRewardObservable.Subscribe(reward => shown = reward);

        // Without a SequenceId there is no dialogue whose end could be reported, so the command
        // has to complete itself or "xp" would never get its turn.
        _commands.Sent.OnNext(new() { Id = "silence", ManagerSequenceTriggered = new() });
        _commands.Sent.OnNext(new() { Id = "xp", ChallengeClaimed = new() { Xp = 40 } });

        Assert.Equal(["silence"], _commands.Completed);
        Assert.Equal("xp", shown?.UICommandId);
    }
}
