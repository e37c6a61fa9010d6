/*
 * Feeds the home page. Initialise subscribes to the services for what happens beside the model:
 * the poster to start on, the unlocking of competitive matches and unread news. CreateModel then
 * combines the player's data into a stream of complete models, whose buttons lead back into the
 * methods here that open dialogs, deck selection or a lesson. The focus calls keep _isSeen up to
 * date, and the unlock, the news and the experience bar wait on it, so CreateModel must have read
 * the tab from the address before focus arrives.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Challenges;
using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Client.PlayerState.Cosmetics;
using Fieldmark.Client.PlayerState.News;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Game.Frontend.Challenges;
using Fieldmark.Game.Frontend.Competition;
using Fieldmark.Game.Frontend.Customisation;
using Fieldmark.Game.Frontend.Home.Posters;
using Fieldmark.Game.Frontend.MatchInfo;
using Fieldmark.Game.Frontend.News;
using Fieldmark.Game.Frontend.SeasonPass;

namespace Fieldmark.Game.Frontend.Home;

/// <summary>Builds the home page from whatever is known of the player, chooses its poster, and opens unread news.</summary>
public sealed class HomeScreenLocationLoader : BaseScreenLocationLoader<HomeScreenViewModel, HomeScreenModel>
{
    /// <summary>Kept with the address: whoever comes back from choosing a deck finds the poster that led there.</summary>
    const string LeftAt = "leftAtMode";

    /// <summary>How long the page takes to come in, or a popup to leave it, so that the player has seen how things stood.</summary>
    static readonly TimeSpan ComingIn = TimeSpan.FromSeconds(0.4);

    /// <summary>Null until the player picks one.</summary>
    readonly ReactiveProperty<string?> _selectedAcademyStage = new(null);

    /// <summary>The home page is what the player has in front of him.</summary>
    readonly ReactiveProperty<bool> _isSeen = new(false);

    /// <summary>
    /// Holds the subscriptions made in Initialise, which would otherwise outlive the page, since
    /// the services do not belong to it.
    /// </summary>
    readonly CompositeDisposable _disposables = [];
    IFrontendService _frontendService = null!;
    IProfileService _profile = null!;
    IChallengeEventService _challengeEvents = null!;
    ICompetitionService _competition = null!;
    ICosmeticsService _cosmetics = null!;
    INewsService _news = null!;
    INetworkTimeService _networkTime = null!;
    IFtueService _ftue = null!;
    IFtueAnalyticsDataService _ftueAnalytics = null!;
    IMusicService _music = null!;
    PopupGate _gate = null!;
    IBasicRewardController _basicRewards = null!;
    SeenExperience _seenExperience = null!;
    /// <summary>
    /// The address this page was opened with, kept so that PickDeck can write the poster into it.
    /// </summary>
    Parameters? _address;
    /// <summary>
    /// The home page is loaded together with its neighbours on the strip, so focus alone doesn't
    /// prove that the player is looking at it.
    /// </summary>
    bool _isHomeTab;

    void Initialise(
        IFrontendService frontendService, IProfileService profile, IChallengeEventService challengeEvents, ICompetitionService competition,
        ICosmeticsService cosmetics, INewsService news, INetworkTimeService networkTime, IFtueService ftue,
        IFtueAnalyticsDataService ftueAnalytics, IMusicService music, PopupGate gate, ILocalGameDataService localGameData,
        IBasicRewardController basicRewards, SeenExperience seenExperience, GameOptions options)
    {
        (_frontendService, _profile, _challengeEvents, _competition) = (frontendService, profile, challengeEvents, competition);
        (_cosmetics, _news, _networkTime, _ftue, _ftueAnalytics) = (cosmetics, news, networkTime, ftue, ftueAnalytics);
        (_music, _gate, _basicRewards, _seenExperience) = (music, gate, basicRewards, seenExperience);

        // Needs a first value from both sources. Saved data may change often, but only a different
        // mode gets through, so the posters don't jump back under the player's finger. With the
        // lessons done and nothing saved the mode is Training. The view model does the scrolling
        // in its Update.
        _disposables.Add(frontendService.AcademyStagesChanged.CombineLatest(localGameData.OnChanged, DefaultMatchType)
            .DistinctUntilChanged().Subscribe(mode => ViewModel.SnapToModePending = mode));
        // Fires when the answer turns from false to true. Losing and regaining the page's focus
        // makes it turn again, but by then the completed stage keeps it false.
        _disposables.Add(_isSeen.CombineLatest(frontendService.OnCompetitiveLockStatusChanged, ftue.FtueStagesCompleted, IsUnlockDue)
            .DistinctUntilChanged().Where(isDue => isDue).Subscribe(_ => UnlockCompetitive()));
        // Players who skip the tutorial are not met by news that opens by itself; the news button
        // still works.
        if (!options.SkipTutorial)
            OpenUnreadNews();
    }

    /// <summary>The academy until it is done, then what the player has played last.</summary>
    internal static MatchType DefaultMatchType(AcademyStage[]? academy, LocalGameData? saved) => saved switch
    {
        _ when academy?.Any(stage => !stage.Completed) == true => MatchType.Academy,
        { LastPlayedGameMode: GameMode.Competitive } => MatchType.Competitive,
        null or { PlayedFriendly: false } or { LastPlayedGameMode: GameMode.Training } => MatchType.Training,
        { PlayedCompetition: true, LastPlayedGameMode: not GameMode.Friendly } => MatchType.Competitive,
        _ => MatchType.Friendly,
    };

    protected override Task<IObservable<HomeScreenModel>?> CreateModel(Parameters? parameters)
    {
        // An address without a tab means home.
        _isHomeTab = parameters == null || !parameters.TryGetParam<FrontendTab>("FrontendTab", out var tab) || tab == FrontendTab.Home;
        _address = parameters;
        if (parameters?.TryGetParam<MatchType>(LeftAt, out var mode) == true)
        {
            // Cleared as soon as it is read, so that the remembered poster counts for one return;
            // the mode then replaces any default that is still pending.
            parameters.Set(LeftAt, null);
            ViewModel.SnapToModePending = mode;
        }
        var (nextStage, lockStatus) = (_frontendService.NextAcademyStageChanged, _frontendService.OnCompetitiveLockStatusChanged);
        // CombineLatest brings out a model once all six sources have given a value, and a whole
        // new one whenever any of them changes. The panels with actions of their own are made in
        // helper methods below.
        return AtOnce(Observable.CombineLatest(
            _profile.PlayerProfile,
            _cosmetics.NewCosmetics,
            PassSummaries(),
            _frontendService.AcademyStagesChanged.CombineLatest(nextStage, _selectedAcademyStage, AcademyPanel),
            _competition.OnCompetitionStatusChanged.CombineLatest(lockStatus, nextStage, CompetitivePanel),
            _news.CurrentNews,
            (profile, newCosmetics, pass, academy, competitive, news) => new HomeScreenModel
            {
                NameplateModel = new(profile)
                {
                    ShowCTA = newCosmetics.Count > 0,
                    OnNameplateClicked = () => OpenDialog(CustomisationScene.Route),
                },
                SeasonPassSummary = pass,
                AcademyMatchPanel = academy,
                TrainingMatchPanel = DeckPanel<TrainingMatchPanelModel>(MatchType.Training),
                FriendlyMatchPanel = DeckPanel<FriendlyMatchPanelModel>(MatchType.Friendly),
                CompetitiveMatchPanel = competitive,
                NewsExists = news.Count > 0,
                OnSettingsClicked = () => OpenDialog("/frontend/options"),
                OnNewsClicked = () => OpenDialog(NewsPopups.ListRoute),
            }));
    }

    /// <summary>
    /// With another tab in front this stays false, and what waits for the player keeps waiting.
    /// </summary>
    public override void OnFocusGained() => _isSeen.Value = _isHomeTab;

    public override void OnFocusLost() => _isSeen.Value = false;

    protected override void OnDestroy()
    {
        // Ends the subscriptions before the base class takes the page down, so that no late value
        // reaches a view model that is going away.
        _disposables.Dispose();
        base.OnDestroy();
    }

    /// <summary>
    /// Due when the page is seen, the lock is known to be open and the stage isn't completed yet.
    /// An unknown lock status, null, fails the pattern and counts as not due.
    /// </summary>
    static bool IsUnlockDue(bool isSeen, LockStatus? lockStatus, IReadOnlyList<string> completed) =>
        isSeen && lockStatus is { IsLocked: false } && !completed.Contains(FtueStages.UnlockedCompetitiveMatches);

    async void UnlockCompetitive()
    {
        // Completed before the animation is awaited, so leaving the page halfway doesn't make the
        // unlock due a second time.
        _ftue.CompleteFtueStage(FtueStages.UnlockedCompetitiveMatches);
        // The manager has something to say about it, but not before it has been seen.
        using var hold = _gate.Hold();
        // The hold on the gate is released when this method ends, after the animation or on a
        // failure.
        await ViewModel.PlayUnlock();
    }

    void OpenUnreadNews()
    {
        // Shared by the two lambdas below. Do stores the item before the condition is worked out,
        // so when the gate opens on a true condition there is an item to open.
        NewsItem? unread = null;
        var isDue = _news.NextUnreadItem.Do(item => unread = item).CombineLatest(_isSeen, (item, isSeen) => item != null && isSeen);
        // The gate decides when the popup gets its turn; the route is made only then, from the
        // item that is latest at that moment.
        _disposables.Add(_gate.OpenWhen(isDue, PopupTurn.News, () => OpenDialog(NewsPopups.RouteOf(unread!.ItemId))));
    }

    /// <summary>Whatever the player has earned elsewhere, as in a match, comes to the bar before his eyes.</summary>
    IObservable<SeasonPassSummaryModel> PassSummaries() => _challengeEvents.OnChallengeEventDataChanged
        .CombineLatest(
            _basicRewards.ExperienceUnderWay, _profile.PlayerId, _isSeen.Lasting(ComingIn, Runtime), (pass, underWay, player, isWatched) =>
            {
                // Nothing counts as unseen without a pass, or once the page has been watched for
                // the ComingIn time. Until then the points gained since the last note are held
                // back, so the bar can show them arriving.
                var unseen = pass == null || isWatched ? 0 : _seenExperience.Since(player, pass.EventId, pass.CurrentXp);
                // The larger amount is taken, not the sum: 30 under way and 50 unseen give 50.
                return (Pass: pass, Player: player, UnderWay: Math.Max(underWay, unseen));
            })
        .DistinctUntilChanged()
        .Select(now => PassSummary(now.Pass, now.Player, now.UnderWay));

    /// <summary>
    /// OnExperienceShown closes the circle: what the bar reports as shown is noted for this player
    /// and pass, and PassSummaries asks for the points since that note. Without a pass there is
    /// nothing to note.
    /// </summary>
    SeasonPassSummaryModel PassSummary(ChallengeEventData? pass, string player, int underWay) => new(pass, _networkTime.Date, underWay)
    {
        OnExperienceShown = pass == null ? null : experience => _seenExperience.Note(player, pass.EventId, experience),
        OnChallengesClicked = () => OpenDialog(ChallengesScene.Route),
        OnPassClicked = () =>
        {
            _ftueAnalytics.ViewedSeasonPass = true;
            OpenDialog(SeasonPassScene.Route);
        },
    };

    AcademyMatchPanelModel AcademyPanel(AcademyStage[]? stages, AcademyStage? next, string? picked)
    {
        // Made in two steps because the match button needs SelectedMatchId, which the panel works
        // out from the stages, the next lesson and the player's pick. A new pick sets
        // _selectedAcademyStage, and that brings the stream back here for a fresh panel.
        var panel = new AcademyMatchPanelModel(stages ?? [], next, picked, id => _selectedAcademyStage.Value = id);
        return panel with
        {
            OnMatchButtonClicked = () => StartLesson(panel.SelectedMatchId),
            OnInfoButtonClicked = () => OpenInfo(MatchType.Academy),
        };
    }

    /// <summary>
    /// Training and friendly matches differ only in the panel's type; both lead through deck
    /// selection.
    /// </summary>
    T DeckPanel<T>(MatchType type) where T : MatchPanelModel, new() => new()
    {
        OnMatchButtonClicked = () => PickDeck(type),
        OnInfoButtonClicked = () => OpenInfo(type),
    };

    CompetitiveMatchPanelModel CompetitivePanel(CompetitionStatus? status, LockStatus? lockStatus, AcademyStage? nextStage)
    {
        // Built first so that LeaguePlate.IsActive can be asked below. The info panel waits until
        // no academy lesson is left, and the energy panel needs an active league plate as well. A
        // press on the locked button slides over to the friendly poster.
        var panel = new CompetitiveMatchPanelModel(status, _networkTime.Date, lockStatus);
        return panel with
        {
            ShowInfoPanel = nextStage == null,
            ShowEnergyPanel = nextStage == null && panel.LeaguePlate.IsActive,
            LeaguePlate = panel.LeaguePlate with
            {
                OnLeaderboardButtonClicked = () =>
                    OpenDialog(CompetitionService.LeaderboardRoute, new() { { "CompetitionId", status!.Id }, { "WeekId", status.WeekId } }),
            },
            OnMatchButtonClicked = () => PickDeck(MatchType.Competitive),
            OnLockedButtonClicked = () => ViewModel.ShowMode(MatchType.Friendly, instant: false),
            OnInfoButtonClicked = () =>
            {
                _ftueAnalytics.ViewedCompetitiveMatchInfo = true;
                OpenDialog(CompetitionInfoPopup.Route);
            },
        };
    }

    void OpenInfo(MatchType type)
    {
        // Competitive has no case, because its panel opens a popup of its own and sets its own
        // mark.
        switch (type)
        {
            case MatchType.Academy: _ftueAnalytics.ViewedAcademyMatchInfo = true; break;
            case MatchType.Training: _ftueAnalytics.ViewedTrainingMatchInfo = true; break;
            case MatchType.Friendly: _ftueAnalytics.ViewedFriendlyMatchInfo = true; break;
        }
        OpenDialog(MatchTypeInfoPopup.Route, new() { { "MatchType", type } });
    }

    void PickDeck(MatchType type)
    {
        // A press that arrives when this page is no longer in front must not push another screen.
        if (!IsInFront)
            return;
        // Written before the push, while this address is still the current one. On the way back
        // CreateModel finds the mode there; without an address the default poster is used.
        _address?.Set(LeftAt, type);
        NavigationService.PushState("/frontend/deck-selection", new() { { "MatchType", type } });
    }

    void StartLesson(string? stage)
    {
        // The stage is null when the panel has no lesson selected.
        if (stage == null || !IsInFront)
            return;
        // Set before the next line, which reads FtueIndex from the same service for the event's
        // name; an index of 3 gives "m3_start".
        _ftueAnalytics.FtueId = stage;
        _ftue.SendFtueStageCompleteEvent($"m{_ftueAnalytics.FtueIndex}_start");
        _music.StopMenuMusic();
        NavigationService.PushState("/matchmaking/Academy", new() { { "FtueId", stage } });
    }
}
