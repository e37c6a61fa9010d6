using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Game.Rewards.Screen;
using Games.Corvane.TesselMobilePresentation.Ui.V1;

namespace Fieldmark.Game.Rewards;

/// <summary>Opens the reward screen for each award that the backend announces, and tells the backend when the player has seen it.</summary>
public sealed class GachaRewardsService : IGachaRewardsService, IDisposable
{
    /// <summary>The tutorial says when it is time for this one.</summary>
    const string StarterPack = "PACK_STARTER";

    /// <summary>The command that is on the screen or on its way there.</summary>
    readonly ReactiveProperty<string?> _processingCommand = new(null);
    readonly ReactiveProperty<bool> _currentlyCompletingCommand = new(false), _starterPackFtueComplete = new(false);
    readonly CompositeDisposable _disposables = [];
    readonly SerialDisposable _completingCommand = new();
    readonly CancellationTokenSource _end = new();
    IUiCommandService _commands = null!;
    INavigationService _navigation = null!;
    ICosmeticsService _cosmetics = null!;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    PopupGate _gate = null!;
    BundleRewardReader _reader = null!;
    bool _showCollectionValue;

    void Initialise(
        IUiCommandService commands, INavigationService navigation, ICardDataService cards, IConfigService config, IFtueService ftue,
        ICosmeticsService cosmetics, IGameLogger logger, Runtime runtime, PopupGate gate)
    {
        _gate = gate;
        (_commands, _navigation, _cosmetics, _logger, _runtime) = (commands, navigation, cosmetics, logger, runtime);
        _reader = new BundleRewardReader(cards, logger);
        _disposables.Add(ftue.FtueStagesCompleted
            .Subscribe(stages => _starterPackFtueComplete.Value = stages.Contains(FtueStages.StarterPackPopup)));
        _disposables.Add(config.GetConfig<FrontendCollectionConfig>(FrontendCollectionConfig.Path)
            .Subscribe(collection => _showCollectionValue = collection.ShowScore));
        _disposables.Add(commands.OnCurrentCommandChanged
            .CombineLatest(commands.ShouldProcessCommands, _processingCommand, _currentlyCompletingCommand, _starterPackFtueComplete, Due)
            .OfType<WatchResponse>()
            .Subscribe(ProcessCommand));
    }

    public async Task ShowRewardSequence(string uiCommandId, BundleRewards rewardsAwarded, string? returnURL)
    {
        foreach (var cosmetic in rewardsAwarded.Cosmetics)
            _cosmetics.RegisterCosmeticAsNew(Enum.IsDefined(cosmetic.Type) ? (CosmeticType)cosmetic.Type : default, cosmetic.Id);

        var rewards = await _reader.BundleRewardsToBundleRewardDataList(rewardsAwarded);
        if (HoldsStarterPack(rewardsAwarded) && !_starterPackFtueComplete.Value)
            await _runtime.Frames.Until(() => _starterPackFtueComplete.Value, _end.Token);

        _navigation.PushState(GachaRewardsScene.Route, new Parameters
        {
            { "BundleRewards", rewards.Order(BundleRewardComparer.Instance).ToList() },
            { "UICommandId", uiCommandId },
            { "ReturnURL", returnURL },
            { "startingCollectionValue", rewardsAwarded.StartingCollectionValue },
            { "showCollectionValue", _showCollectionValue },
        });
    }

    public void RewardSequenceFinished(string id)
    {
        _completingCommand.Disposable = null;
        // In this order, or the command would be due again for a moment.
        _currentlyCompletingCommand.Value = true;
        _processingCommand.Value = null;
        _completingCommand.Disposable = _commands.CompleteCommand(id).Subscribe(_ => Completed(), _ => Completed());

        void Completed() => _currentlyCompletingCommand.Value = false;
    }

    public void RewardSequenceInterrupted(string id)
    {
        if (_processingCommand.Value == id)
            _processingCommand.Value = null;
    }

    public void Dispose()
    {
        _disposables.Dispose();
        _completingCommand.Dispose();
        _end.Cancel();
    }

    static bool HoldsStarterPack(BundleRewards? rewards) => rewards != null && rewards.Packs.Any(pack => pack.PackId == StarterPack);

    /// <summary>The starter pack waits here, not once it is taken on: when its time comes, something else may be open.</summary>
    static WatchResponse? Due(WatchResponse? command, bool isAllowed, string? processing, bool isCompleting, bool isStarterPackDue)
    {
        if (command?.RewardsAwarded is not { } award || !isAllowed || processing != null || isCompleting)
            return null;

        return isStarterPackDue || !HoldsStarterPack(award.Rewards) ? command : null;
    }

    async void ProcessCommand(WatchResponse command)
    {
        _processingCommand.Value = command.Id;
        // Its cards may still have to be looked up, and the tutorial's next announcement is due already.
        using var turn = _gate.Reserve();
        try
        {
            await ShowRewardSequence(command.Id, command.RewardsAwarded.Rewards ?? new(), returnURL: null);
        }
        catch (Exception e)
        {
            // The player has the goods anyway, and every other command waits behind this one.
            _logger.Exception(e);
            RewardSequenceFinished(command.Id);
        }
    }
}
