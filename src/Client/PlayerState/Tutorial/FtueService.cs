/*
 * A list of completed stage names is the only stored state, and everything shown is computed from
 * it. Stages are added by callers through CompleteFtueStage, or by the subscription in Initialise,
 * which watches the value trackers and the academy. Each change of the list makes ConfigurationFor
 * build a whole new configuration layer from the button and popup tables. Completing a popup's
 * stage also sends its step, if it has one, to analytics and attribution. Initialise has to run
 * first, and stages can be completed only after the list has been loaded.
 */
using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.PlayerState.Services;
using Newtonsoft.Json.Linq;
using static Fieldmark.Client.PlayerState.Tutorial.FtueStages;

namespace Fieldmark.Client.PlayerState.Tutorial;

/// <summary>
/// Keeps the completed stages in "ftue.sav" and derives from them, as a layer of the configuration, which buttons are open and which
/// explanations are due. Screens only read the configuration, so every rule stands here.
/// </summary>
public sealed class FtueService : IFtueService, IConfigProvider, IDisposable
{
    public const string FtueDataFilename = "ftue.sav";

    /// <summary>
    /// An entry counts only until its stage is completed; after that its key is left out of the
    /// configuration instead of being written with false values.
    /// </summary>
    static readonly FtueButton[] FrontendFtueButtons =
    [
        new("highlight-until-academy-completed", AcademyCompleted, Highlight: true, Disabled: false),
        new("disabled-until-academy-completed", AcademyCompleted, Highlight: false, Disabled: true),
    ];

    /// <summary>Closed until the academy is completed, whatever else holds for them.</summary>
    static readonly string[] ClosedButtons = ["home-challenges", "home-pass", "competition-mode", "competition-mode-leaderboard"];

    /// <summary>
    /// A popup is tied to its predecessor by name: its ActiveStages repeat the InactiveStage of an
    /// earlier entry or another stage. A misspelt name would keep it hidden for good. With no
    /// ActiveStages it is due from the start, and without an Event nothing is reported when it was
    /// read.
    /// </summary>
    static readonly FtuePopup[] FrontendFtuePopups =
    [
        // One after the other on the home screen.
        new("home", "HomeScreenPopup", [], "welcome_popup"),
        new("starter-pack", StarterPackPopup, [AcademyCompleted, "HomeScreenPopup"], "starter_pack_popup"),
        new("unlocked-challenges", "UnlockedChallengesPopup", [StarterPackPopup], "challenges_unlocked"),
        new("unlocked-cards", "UnlockedCardsPopup", ["UnlockedChallengesPopup"], "cards_unlocked"),
        new("unlocked-friendly-match", "UnlockedFriendlyMatchPopup", ["UnlockedCardsPopup"], "friendly_matches_unlocked"),
        new("unlocked-store", UnlockedStorePopup, ["UnlockedFriendlyMatchPopup"], "store_unlocked"),
        new("unlocked-name-change", UnlockedNameChangePopup, [UnlockedStorePopup]),

        // Each on the first visit to its screen.
        new("cards", "CardsScreenPopup", [], "cards", IsExternal: true),
        new("cards-printing", "PrintingScreenPopup", []),
        new("cards-release", "ReleaseScreenPopup", []),
        new("cards-transfers", "TransfersScreenPopup", []),
        new("cards-transfers-gk-limit", "TransfersGKLimitScreenPopup", []),
        new("cards-transfers-outfield-limit", "TransfersOutfieldLimitScreenPopup", []),
        new("cards-decks", "DecksScreenPopup", []),
        new("trading", "TradingScreenPopup", []),
        new("trading-buy", "BuyScreenPopup", []),
        new("trading-sell", "SellScreenPopup", []),

        // The manager's, each when its thing is first used.
        new("store", "StoreExplained", [StarterPackPopup]),
        new("challenges", "ChallengesExplained", [FirstChallengeComplete]),
    ];

    /// <summary>
    /// Names are appended as they are completed, so the order is oldest first. A new list replaces
    /// the old one on each change.
    /// </summary>
    readonly DeviceRecord<List<string>> _ftueStagesCompleted = new(FtueDataFilename, () => []);
    readonly CompositeDisposable _disposables = [];
    IFrontendService _frontendService = null!;
    /// <summary>
    /// The academy array that was current when the tutorial was last deleted; null before that. It
    /// is compared by reference, so a newly arrived array counts as different even if its contents
    /// are the same.
    /// </summary>
    AcademyStage[]? _formerAcademy;
    IAnalyticsService _analytics = null!;
    ISingularService _attribution = null!;

    void Initialise(
        IValueTrackerService valueTrackerService, IFrontendService frontendService, PersistentStore store, IFileIo fileIo,
        IGameLogger logger, Runtime runtime, IAnalyticsService analytics, ISingularService attribution, GameOptions options)
    {
        (_frontendService, _analytics, _attribution) = (frontendService, analytics, attribution);
        _ftueStagesCompleted.Attach(store, fileIo, logger, runtime);
        _disposables.Add(_ftueStagesCompleted);
        // CombineLatest yields nothing until trackers, academy and stages have each given a value,
        // and then runs again when one of them changes. Completing a stage in here changes the
        // list and so causes another run.
        _disposables.Add(
            valueTrackerService.ValueTrackers.CombineLatest(frontendService.AcademyStagesChanged, FtueStagesCompleted).Subscribe(now =>
            {
                var (trackers, academyStages, completed) = now;
                // An academy that has not arrived says nothing; one without stages has nothing left to do.
                Complete(FirstChallengeComplete, trackers.GetValueOrDefault("challengesComplete") > 0);
                // A missing academy makes the comparison null == true, which is false. All is true
                // for an empty array, so an academy without stages completes at once.
                Complete(AcademyCompleted, academyStages != _formerAcademy && academyStages?.All(stage => stage.Completed) == true);
                Complete(UnlockedNameChangePopup, trackers.GetValueOrDefault("nameChangeComplete") > 0);

                void Complete(string stage, bool isDone)
                {
                    // Skipping stages already in the list is what brings the repeated runs to an
                    // end.
                    if (isDone && !completed.Contains(stage))
                        CompleteFtueStage(stage);
                }
            }));
        // Take(1) waits for the list to be loaded and acts once; ObserveOn moves the change to the
        // main thread. The whole list is replaced without reporting any steps.
        // FirstChallengeComplete isn't among the names, but the subscription above adds it again
        // if the tracker is over 0.
        if (options.SkipTutorial)
            _disposables.Add(FtueStagesCompleted.Take(1).ObserveOn(runtime.MainThread).Subscribe(_ =>
                _ftueStagesCompleted.Change(
                    [AcademyCompleted, UnlockedCompetitiveMatches, .. FrontendFtuePopups.Select(popup => popup.InactiveStage)])));
        // Comes last, when the record is attached and both subscriptions are in place to receive
        // the loaded list.
        _ftueStagesCompleted.Load();
    }

    public IObservable<IReadOnlyList<string>> FtueStagesCompleted => _ftueStagesCompleted.Changed;

    public int ConfigurationWeight => 100;

    public IObservable<JToken?> Configuration => FtueStagesCompleted.Select(ConfigurationFor);

    public void CompleteFtueStage(string stage)
    {
        if (!_ftueStagesCompleted.IsLoaded)
            return;
        // Matches only a popup that has an Event. Stages such as AcademyCompleted, which belong to
        // no popup, are stored without a report.
        if (FrontendFtuePopups.FirstOrDefault(popup => popup.InactiveStage == stage) is { Event: { } step, IsExternal: var isExternal })
        {
            if (isExternal)
                SendFtueExternalStageCompleteEvent(step);
            else
                SendFtueStageCompleteEvent(step);
        }
        // A copy with the stage at its end is stored rather than the current list altered, so a
        // list already handed to subscribers stays as it was.
        if (!_ftueStagesCompleted.Value.Contains(stage))
            _ftueStagesCompleted.Change([.. _ftueStagesCompleted.Value, stage]);
    }

    public void CompleteAllFtueStages()
    {
        // Goes through CompleteFtueStage, so the steps are reported, unlike with SkipTutorial. As
        // UnlockedStorePopup gets completed here, the popup for the name change becomes due if it
        // wasn't completed before.
        foreach (var popup in FrontendFtuePopups.Where(popup => popup.InactiveStage != UnlockedNameChangePopup))
            CompleteFtueStage(popup.InactiveStage);
        CompleteFtueStage(AcademyCompleted);
    }

    public IObservable<Unit> DeleteFtue() => Observable.Defer(() =>
    {
        // Whoever begins anew has an academy of their own; until it arrives, that of the deleted account is still here.
        _formerAcademy = _frontendService.AcademyStagesChanged.Value;
        // The academy has to be remembered first: emptying the list runs the subscription again,
        // and a finished old academy would complete AcademyCompleted straight away.
        return _ftueStagesCompleted.Delete();
    });

    public void SendFtueStageCompleteEvent(string stage) => Send("ftue_stage_complete", stage);

    public void SendFtueExternalStageCompleteEvent(string stage) => Send("ftue_stage_ext_complete", stage);

    public void Dispose() => _disposables.Dispose();

    void Send(string name, string stage)
    {
        _analytics.SendEvent(name, "stage_id", stage);
        _attribution.SendEvent(name, "stage_id", stage);
    }

    /// <summary>
    /// Depends on the list alone. For an empty list it holds both highlight and disable entries,
    /// the four closed buttons and the popups without ActiveStages, such as "home".
    /// </summary>
    static JObject ConfigurationFor(IReadOnlyList<string> completed)
    {
        var buttons = new JObject();
        foreach (var button in FrontendFtueButtons.Where(button => !completed.Contains(button.InactiveStage)))
            buttons[button.ConfigPath] = new JObject { ["highlight"] = button.Highlight, ["disabled"] = button.Disabled };
        if (!completed.Contains(AcademyCompleted))
            foreach (var button in ClosedButtons)
                buttons[button] = new JObject { ["disabled"] = true };

        var popups = new JObject();
        // With AcademyCompleted and "HomeScreenPopup" in the list, "starter-pack" is shown and
        // "home" no longer; "unlocked-challenges" and "store" still wait for StarterPackPopup.
        foreach (var popup in FrontendFtuePopups.Where(popup =>
            !completed.Contains(popup.InactiveStage) && popup.ActiveStages.All(completed.Contains)))
            popups[popup.ConfigPath] = new JObject { ["show"] = true };

        return new()
        {
            ["frontend"] = new JObject
            {
                ["canAskNotificationPermissions"] = completed.Contains(AcademyCompleted), ["buttons"] = buttons, ["popups"] = popups,
            },
        };
    }
}
