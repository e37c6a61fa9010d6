/*
 * Holds the manager's dialogues and opens his screen. Loaded data goes into a subject, from which
 * the lists of ids and phrases are derived. A backend command that names a dialogue goes through
 * ShowManager to the navigation, with its id among the parameters, and isn't completed here.
 * Whoever awaits the end of a dialogue depends on SequenceComplete being set from outside this
 * class.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Newtonsoft.Json;
using static Games.Corvane.TesselMobilePresentation.Ui.V1.WatchResponse;

namespace Fieldmark.Client.PlayerState;

/// <summary>Reads the dialogues from "manager.json", and shows the manager whenever the backend sends for him.</summary>
public sealed class ManagerService : IManagerService, IDisposable
{
    public const string ManagerFilename = "manager.json";

    /// <param name="Sequences">By id, in the order of the file.</param>
    sealed record SequencesData([property: JsonRequired] Dictionary<string, ManagerPhrase[]> Sequences);

    /// <summary>
    /// Starts with null, so that a subscriber gets an answer even before the file has been read: no
    /// ids, and null for a sequence.
    /// </summary>
    readonly BehaviorSubject<SequencesData?> _sequencesData = new(null);
    readonly CompositeDisposable _disposables = [];
    INavigationService _navigationService = null!;
    Runtime _runtime = null!;

    void Initialise(
        IJSONService jsonService, IUiCommandService uiCommandService, INavigationService navigationService, IGameLogger logger,
        Runtime runtime, IBaseAssetLoaderService<AssetType> assetLoaderService)
    {
        (_navigationService, _runtime) = (navigationService, runtime);
        // A null is dropped, so it can't replace dialogues that have been read. Only OnNext is
        // passed on, so the end of loading doesn't complete the subject.
        _disposables.Add(assetLoaderService.GetData<SequencesData>(ManagerFilename, jsonService, logger, runtime)
            .Where(data => data != null).Subscribe(_sequencesData.OnNext));
        _disposables.Add(uiCommandService.OnCommandDue(PayloadOneofCase.ManagerSequenceTriggered)
            .Subscribe(command =>
            {
                // One that names no dialogue can't be shown, and must not keep the next one waiting.
                if (command.ManagerSequenceTriggered.SequenceId is { Length: > 0 } sequence)
                    ShowManager(sequence, command.Id);
                else
                    uiCommandService.CompleteCommand(command.Id);
            }));
    }

    public IObservable<IReadOnlyList<string>> SequenceIds =>
        _sequencesData.Select(data => data == null ? Array.Empty<string>() : [.. data.Sequences.Keys]);

    /// <summary>
    /// Null means either that nothing is loaded yet or that the id is unknown. Null entries in the
    /// file's array are left out, so the list can be shorter than the array, or empty.
    /// </summary>
    public IObservable<IReadOnlyList<ManagerPhrase>?> GetSequence(string id) =>
        _sequencesData.Select(data => data?.Sequences.GetValueOrDefault(id)?.Where(static phrase => phrase != null).ToList());

    public bool SequenceComplete { get; set; }

    public void ShowManager(string sequenceName, string uiCommandId) => _navigationService.PushState("/frontend/manager", new()
    {
        { "DialogOverlay", true },
        { "managerSequence", sequenceName },
        { "UICommandId", uiCommandId },
    });

    public async Task WaitForSequenceComplete()
    {
        // Cleared first, or the true left by an earlier dialogue would end the wait at once. A
        // completion that is set before this call is therefore lost.
        SequenceComplete = false;
        await _runtime.Frames.Until(() => SequenceComplete);
    }

    public void Dispose() => _disposables.Dispose();
}
