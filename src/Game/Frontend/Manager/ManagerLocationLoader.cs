using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Frontend.Manager;

/// <summary>Finds the dialogue that was asked for, and tells whoever sent for the manager when he has left.</summary>
public sealed class ManagerLocationLoader : BaseScreenLocationLoader<ManagerViewModel, ManagerModel>
{
    /// <summary>Right after the start the dialogues may still be on their way. Without them he says nothing.</summary>
    static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(5);

    IManagerService _manager = null!;
    IUiCommandService _commands = null!;
    ISceneNavigator _navigator = null!;

    void Initialise(IManagerService manager, IUiCommandService commands, ISceneNavigator navigator) =>
        (_manager, _commands, _navigator) = (manager, commands, navigator);

    public override void OnFocusGained() => _navigator.DisableBackButton(BackButtonDisableReason.ManagerScreen, true);

    public override void OnFocusLost() => _navigator.DisableBackButton(BackButtonDisableReason.ManagerScreen, false);

    protected override async Task<IObservable<ManagerModel>?> CreateModel(Parameters? parameters)
    {
        if (parameters?.GetParam<string>("managerSequence") is not { Length: > 0 } sequenceId)
            throw new InvalidParamsClientException("managerSequence", this);
        var (commandId, language) = (parameters.GetParam<string>("UICommandId"), Runtime.Texts.Selected?.Code ?? "en");

        var (hasArrived, end) = (false, Runtime.TimeProvider.GetUtcNow() + LongestWait);
        using (_manager.SequenceIds.Subscribe(ids => hasArrived = ids.Count > 0))
            await Runtime.Frames.Until(() => hasArrived || Runtime.TimeProvider.GetUtcNow() > end, Destroyed);

        // A newer file doesn't make him begin again.
        return _manager.GetSequence(sequenceId).Take(1)
            .Select(phrases => new ManagerModel(language, phrases ?? [], () => Finish(commandId)));
    }

    // Also when something else takes his place: nobody may be left waiting for him.
    protected override void OnDestroy()
    {
        base.OnDestroy();
        _manager.SequenceComplete = true;
    }

    void Finish(string? commandId)
    {
        if (!string.IsNullOrEmpty(commandId))
            _commands.CompleteCommand(commandId).Subscribe(static _ => { }, static _ => { });
        Close();
    }
}
