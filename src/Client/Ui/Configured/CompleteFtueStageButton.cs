/*
 * Completes a tutorial stage when the button on the same object is clicked, provided the required
 * stages are done. Enabling starts the click handler and the following of completed stages;
 * disabling ends both.
 */
using Fieldmark.Client.PlayerState.Tutorial;

namespace Fieldmark.Client.Ui.Configured;

/// <summary>Lets the button that it is put on complete a stage of the tutorial.</summary>
public sealed class CompleteFtueStageButton(string ftueStageToComplete, params string[] onlyWhenFtueStagesComplete) : Component
{
    IFtueService? _ftueService;
    IReadOnlyList<string>? _completed;
    IDisposable? _following;

    void Initialise(IFtueService? ftueService) => _ftueService = ftueService;

    protected override void OnEnable()
    {
        _following = _ftueService?.FtueStagesCompleted.Subscribe(completed => _completed = completed);
        Object.Get<Button>()?.Clicked += Complete;
    }

    protected override void OnDisable()
    {
        _following?.Dispose();
        Object.Get<Button>()?.Clicked -= Complete;
    }

    void Complete()
    {
        // Until the service has sent a first list a click does nothing; with no required stages,
        // any list will do.
        if (_completed != null && onlyWhenFtueStagesComplete.All(_completed.Contains))
            _ftueService!.CompleteFtueStage(ftueStageToComplete);
    }
}
