using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Challenges;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Rewards.FlyIn;

/// <summary>Flies small rewards in over whatever screen is there. It stays for the whole run, so it hears of each reward once.</summary>
public sealed class BasicRewardLocationLoader : Component
{
    /// <summary>Seconds: for the name of a challenge to arrive, and for what has landed to be counted before anything else opens.</summary>
    const float LagOfBoard = 0.3f, Counting = 1;

    readonly BasicRewardScreenViewModel _viewModel = new();

    /// <summary>A command is told again whenever the player changes the tab before it is acknowledged.</summary>
    readonly HashSet<string> _flying = [];

    IBasicRewardController _controller = null!;
    IChallengeService _challenges = null!;
    PopupGate _gate = null!;

    public BasicRewardLocationLoader() => this.Named("Fly-in").Children(_viewModel);

    void Initialise(IBasicRewardController controller, IChallengeService challenges, PopupGate gate)
    {
        (_controller, _challenges, _gate) = (controller, challenges, gate);
        Destroyed.Register(controller.BasicRewardObservable.Subscribe(Fly).Dispose);
    }

    async void Fly(BasicReward reward)
    {
        var (kind, amount, id) = reward;
        if (BasicRewardConfig.All.FirstOrDefault(config => config.RewardType == kind) is not { } config)
        {
            _controller.BasicRewardSequenceFinished(id);
            return;
        }
        if (id != null && !_flying.Add(id))
            return;
        var turn = _gate.Reserve();
        var name = kind == BasicRewardType.ChallengeClaimed && id != null ? await NameOfFinished(amount) : null;
        _viewModel.Model = new(config, amount, RewardTarget.Find(Runtime, kind), () =>
        {
            _flying.Remove(id ?? "");
            _controller.BasicRewardSequenceFinished(id);
            LetGo(turn);
        })
        {
            Name = name,
        };
    }

    async void LetGo(IDisposable turn)
    {
        await Runtime.Frames.Delay(Counting);
        turn.Dispose();
    }

    async Task<string?> NameOfFinished(int xp)
    {
        if (_challenges.TakeFinished(xp) is { } challenge)
            return challenge.Title;
        // The board comes on a stream of its own.
        await Runtime.Frames.Delay(LagOfBoard);
        return _challenges.TakeFinished(xp)?.Title;
    }
}
