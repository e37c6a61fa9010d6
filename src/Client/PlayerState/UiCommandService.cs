using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Games.Corvane.TesselMobilePresentation.Ui.V1;
using static Fieldmark.Client.PlayerState.IUiCommandService;

namespace Fieldmark.Client.PlayerState;

/// <summary>Queues the backend's commands, drops repeated ones, and acknowledges each that was shown.</summary>
public sealed class UiCommandService : IUiCommandService, IDisposable
{
    /// <summary>How long everything else that opens by itself waits to hear of the commands there are.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    readonly Queue<WatchResponse> _commandQueue = new();
    readonly ReactiveProperty<WatchResponse?> _currentCommand = new(null);
    readonly BehaviorSubject<IReadOnlyList<WatchResponse>> _unseen = new([]);
    readonly ReactiveProperty<ProcessReason> _processReasons = new(ProcessReason.None);

    /// <summary>Neighbours in a cycle may listen before the gate is known here.</summary>
    readonly ReactiveProperty<bool> _isGateFree = new(false);

    /// <summary>By command, whether the backend has heard that it was shown.</summary>
    readonly Dictionary<string, AsyncSubject<Unit>> _completeCommands = [];

    /// <summary>Keeps the gate for the commands that the backend is about to tell.</summary>
    readonly SerialDisposable _firstTurn = new();

    readonly CancellationTokenSource _end = new();
    PlayerStreams<string?>? _streams;
    ICommandsApi _commandsApi = null!;
    IErrorService _errorService = null!;
    IGameLogger _logger = null!;
    PopupGate _gate = null!;
    Runtime _runtime = null!;
    string? _player;

    void Initialise(
        IRequestAuthentication authentication, NetworkErrorMonitor monitor, ICommandsApi commandsApi, IErrorService errorService,
        IGameLogger logger, Runtime runtime, PopupGate gate)
    {
        _gate = gate;
        gate.IsFree.Subscribe(isFree => _isGateFree.Value = isFree);
        (_commandsApi, _errorService, _logger, _runtime) = (commandsApi, errorService, logger, runtime);
        _streams = new(runtime, authentication.PlayerChanged(), WatchCommands);
        _streams.Follow(monitor);
    }

    public IObservable<bool> ShouldProcessCommands =>
        _processReasons.CombineLatest(_isGateFree, (reasons, isFree) => reasons != ProcessReason.None && isFree);

    public IObservable<WatchResponse?> OnCurrentCommandChanged => _currentCommand;

    public IObservable<IReadOnlyList<WatchResponse>> Unseen => _unseen;

    public IObservable<Unit> CompleteCommand(string id)
    {
        if (_currentCommand.Value?.Id != id)
            return Observable.Return(Unit.Default);
        SetCurrent(null);
        return Acknowledge(id);
    }

    public void AllowUICommandsProcess(ProcessReason reason, bool allow) =>
        _processReasons.Value = allow ? _processReasons.Value | reason : _processReasons.Value & ~reason;

    public void Dispose()
    {
        _firstTurn.Dispose();
        _streams?.Dispose();
        _end.Cancel();
    }

    IDisposable WatchCommands(string? player)
    {
        if (string.IsNullOrEmpty(player))
            return Disposable.Empty;
        if (player != _player)
        {
            // What waits belongs to whoever was signed in before. It comes again when they return.
            _player = player;
            _commandQueue.Clear();
            SetCurrent(null);
        }
        _firstTurn.Disposable = new CompositeDisposable(_gate.Reserve(), _runtime.After(Patience, () => _firstTurn.Disposable = null));
        return _commandsApi.WatchCommands().UseErrorService(_errorService, retry: true).Subscribe(QueueCommand);
    }

    void QueueCommand(WatchResponse command)
    {
        // It stands behind all that was waiting for the player.
        if (command.PayloadCase == WatchResponse.PayloadOneofCase.Sync)
            _firstTurn.Disposable = null;
        if (_completeCommands.TryGetValue(command.Id, out var acknowledged))
        {
            // What the backend has heard in another player's name doesn't count for it.
            if (acknowledged.IsCompleted)
                Acknowledge(command.Id);
            return;
        }
        if (_currentCommand.Value?.Id == command.Id || _commandQueue.Any(waiting => waiting.Id == command.Id))
            return;
        _commandQueue.Enqueue(command);
        CheckNextCommand();
        TellUnseen();
    }

    void CheckNextCommand()
    {
        if (_currentCommand.Value != null || !_commandQueue.TryDequeue(out var next))
            return;
        if (next.PayloadCase is WatchResponse.PayloadOneofCase.None or WatchResponse.PayloadOneofCase.Sync)
            Acknowledge(next.Id);
        else
            SetCurrent(next);
    }

    void SetCurrent(WatchResponse? command)
    {
        _currentCommand.Value = command;
        TellUnseen();
    }

    void TellUnseen() => _unseen.OnNext(_currentCommand.Value is { } current ? [current, .. _commandQueue] : [.. _commandQueue]);

    /// <summary>Nobody can call this off: the next command waits for it.</summary>
    AsyncSubject<Unit> Acknowledge(string id)
    {
        var done = _completeCommands[id] = new();
        var nextTurn = _commandQueue.Count > 0 ? _gate.Reserve() : Disposable.Empty;
        _commandsApi.CompleteCommand(id).UseErrorService(_errorService, retry: true).TakeUntil(_end.Token).Do(_ =>
        {
            _logger.Info($"Completed Command: {id}");
            CheckNextCommand();
        }).DoOnAll(nextTurn.Dispose).Subscribe(done);
        return done;
    }
}
