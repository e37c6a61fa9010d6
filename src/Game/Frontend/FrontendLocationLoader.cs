using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Errors;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Services;
using Newtonsoft.Json;
using static Fieldmark.Client.PlayerState.IUiCommandService;

namespace Fieldmark.Game.Frontend;

/// <summary>Brings the player home, to the page that was asked for, and lets things open by themselves while he is there.</summary>
public sealed class FrontendLocationLoader : BaseScreenLocationLoader<FrontendScreenViewModel, FrontendScreenModel>
{
    /// <summary>In seconds. Players should see themselves when they come home, but no loading screen before that.</summary>
    const double LongestWaitForPictures = 0.35;

    const string TabParameter = "FrontendTab";

    record struct CtaEnabledConfig([property: JsonProperty("disabled")] bool IsDisabled);

    /// <summary>Kept from one tab to the next, since the badge takes a moment to be known.</summary>
    readonly BehaviorSubject<bool> _storeCta = new(false);

    IFrontendService _frontendService = null!;
    IUiCommandService _commands = null!;
    IMusicService _music = null!;
    bool _historyDeleted;

    void Initialise(
        IFrontendService frontendService, IUiCommandService commands, IMusicService music, IReviewService review, IConfigService config,
        PopupGate gate, IMatchReconnectService match, IAuthApi backend)
    {
        (_frontendService, _commands, _music) = (frontendService, commands, music);
        var badge = frontendService.StoreCta
            .CombineLatest(config.GetConfig<CtaEnabledConfig>(FrontendTabContainerViewModel.ClosedInAcademy))
            .Subscribe(now => _storeCta.OnNext(now.First && !now.Second.IsDisabled));
        Destroyed.Register(badge.Dispose);
        Destroyed.Register(gate.OpenWhen(CanReturn(match, backend), PopupTurn.Match, match.ReconnectToMatch).Dispose);
        Destroyed.Register(AskForReview(review, gate).Dispose);
    }

    /// <summary>Yields true once the player can go back to the match that he has lost touch with.</summary>
    IObservable<bool> CanReturn(IMatchReconnectService match, IAuthApi backend) => _frontendService.FrontendInFocus.Select(isHome =>
        isHome && match.HasLostMatch
            ? backend.Ping(RequestType.Unauthenticated).RetryQuietly(Runtime.Log).Select(static _ => true).StartWith(false)
            : Observable.Return(false)).Switch();

    /// <summary>Whoever leaves the question by the back key meets it again on his next visit, not at once.</summary>
    IDisposable AskForReview(IReviewService review, PopupGate gate)
    {
        var comesFromQuestion = false;
        var isVisiting = _frontendService.FrontendInFocus.Select(isHome =>
        {
            var isVisit = isHome && !(comesFromQuestion && review.DisplayReview.Value);
            comesFromQuestion &= !isHome;
            return isVisit;
        });
        var isDue = isVisiting.CombineLatest(review.DisplayReview, static (isHere, isWanted) => isHere && isWanted);
        return gate.OpenWhen(isDue, PopupTurn.Review, () =>
        {
            comesFromQuestion = true;
            review.DisplayReviewApplicationPopup();
        });
    }

    protected override Task<IObservable<FrontendScreenModel>?> CreateModel(Parameters? parameters)
    {
        _music.StartMenuMusic();
        var tab = TabOf(parameters);
        return AtOnce(_storeCta.DistinctUntilChanged().Select(storeCta =>
            new FrontendScreenModel(tab, Tabs(tab, storeCta), () => _frontendService.SetCurrentTab(tab))));
    }

    protected override async Task AfterLoad(Parameters? parameters)
    {
        if (!_historyDeleted)
            await this.WaitForPictures(LongestWaitForPictures);
    }

    public override void OnLoaded(Uri url, Parameters? parameters)
    {
        base.OnLoaded(url, parameters);
        // No way leads back into the start of the game, or into a match.
        if (!_historyDeleted)
            NavigationService.DeleteHistoryExceptCurrent();
        _historyDeleted = true;
        // Popups that end with a new address, as a purchase does, have the same page before them. A step back would seem to do nothing.
        // The present address may be another one by now, since something has come up over this page.
        NavigationService.DeletePreviousWhere((previous, present) =>
            previous.URL == url && present.URL == url && IsSamePage(previous.Parameters, present.Parameters));
    }

    public override void OnFocusGained() => SetFocus(true);

    public override void OnFocusLost() => SetFocus(false);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _frontendService.SetCurrentTab(null);
    }

    static FrontendTab TabOf(Parameters? parameters) =>
        parameters != null && parameters.TryGetParam<FrontendTab>(TabParameter, out var tab) ? tab : FrontendTab.Home;

    static bool IsSamePage(Parameters? one, Parameters? other) =>
        TabOf(one) == TabOf(other) && Others(one).ToHashSet().SetEquals(Others(other));

    static IEnumerable<KeyValuePair<string, object?>> Others(Parameters? parameters) =>
        (parameters ?? []).Where(static parameter => parameter.Key != TabParameter);

    void SetFocus(bool hasFocus)
    {
        _commands.AllowUICommandsProcess(ProcessReason.FrontendScreen, hasFocus);
        _frontendService.SetFrontendFocus(hasFocus);
    }

    FrontendTabContainerModel Tabs(FrontendTab selected, bool storeCta)
    {
        return new() { Models = [.. Enum.GetValues<FrontendTab>().Select(Tab)] };

        FrontendTabModel Tab(FrontendTab tab) =>
            new(tab, tab == selected, Enabled: tab == FrontendTab.Home ? true : null, new(tab == FrontendTab.Store && storeCta))
            {
                // The tab that is there already would only lengthen the way back.
                OnTabClicked = tab == selected
                    ? null
                    : () => NavigationService.PushState(FrontendScene.Route, new() { { TabParameter, tab } }),
            };
    }
}
