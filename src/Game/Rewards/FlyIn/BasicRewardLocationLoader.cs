using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Rewards.FlyIn;

/// <summary>Flies small rewards in over whatever screen is there. It stays for the whole run, so it hears of each reward once.</summary>
public sealed class BasicRewardLocationLoader : Component
{
    readonly BasicRewardScreenViewModel _viewModel = new();

    /// <summary>A command is told again whenever the player changes the tab before it is acknowledged.</summary>
    readonly HashSet<string> _flying = [];

    IBasicRewardController _controller = null!;
    PopupGate _gate = null!;

    public BasicRewardLocationLoader() => this.Named("Fly-in").Children(_viewModel);

    void Initialise(IBasicRewardController controller, PopupGate gate)
    {
        (_controller, _gate) = (controller, gate);
        Destroyed.Register(controller.BasicRewardObservable.Subscribe(Fly).Dispose);
    }

    void Fly(BasicReward reward)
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
        _viewModel.Model = new(config, amount, RewardTarget.Find(Runtime, kind), () =>
        {
            _flying.Remove(id ?? "");
            _controller.BasicRewardSequenceFinished(id);
            turn.Dispose();
        });
    }
}
