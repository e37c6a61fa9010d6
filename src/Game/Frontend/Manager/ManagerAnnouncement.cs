using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.News;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Game.Frontend.NameChange;

namespace Fieldmark.Game.Frontend.Manager;

/// <summary>
/// A dialogue that the tutorial asks for by switching this on. The backend can't send for these: its commands wait behind the
/// starter pack.
/// </summary>
/// <param name="sequence">None when there is nothing to say yet, and only the next stage becomes due.</param>
sealed class ManagerAnnouncement(string? sequence = null) : Component
{
    IManagerService _manager = null!;
    IFtueService _ftue = null!;
    INavigationService _navigation = null!;
    INewsService _news = null!;

    /// <summary>Completed when he has spoken.</summary>
    string? Stage { get; init; }

    /// <summary>Opened when he has spoken; it completes the stage itself.</summary>
    string? Dialog { get; init; }

    /// <summary>
    /// All that a newcomer hears. Each stage makes the next one due, but he is told of cards, challenges and the store only when he first
    /// has to do with them, and asked for a name when he comes home again.
    /// </summary>
    public static SceneObject Chain() => new("Announcements",
        When("home", new("welcome") { Stage = "HomeScreenPopup" }),
        When("starter-pack", new("academy-completed") { Stage = FtueStages.StarterPackPopup }),
        When("unlocked-challenges", new() { Stage = "UnlockedChallengesPopup" }),
        When("unlocked-cards", new() { Stage = "UnlockedCardsPopup" }),
        When("unlocked-friendly-match", new("friendly-match") { Stage = "UnlockedFriendlyMatchPopup" }),
        When("unlocked-store", new() { Stage = FtueStages.UnlockedStorePopup }, onNextVisit: true),
        When("unlocked-name-change", new("name-change") { Dialog = NameChangePopup.Route }),
        When("challenges", new("challenges") { Stage = "ChallengesExplained" }, onNextVisit: true),
        When("store", new("store") { Stage = "StoreExplained" }, ConfigurablePopup.FrontendTabFlags.Store));

    void Initialise(IManagerService manager, IFtueService ftue, INavigationService navigation, INewsService news) =>
        (_manager, _ftue, _navigation, _news) = (manager, ftue, navigation, news);

    protected override async void OnEnable()
    {
        if (sequence != null)
        {
            _manager.ShowManager(sequence, uiCommandId: "");
            await _manager.WaitForSequenceComplete();
            if (IsDestroyed)
                return;
        }
        Object.Active = false;
        if (Stage != null)
            _ftue.CompleteFtueStage(Stage);
        if (Stage == FtueStages.UnlockedStorePopup)
            SpareOldNews();
        if (Dialog != null)
            _navigation.PushState(Dialog);
    }

    /// <summary>The news that were held back have just arrived. One opens by itself; the others can be found in the list.</summary>
    void SpareOldNews() => _news.CurrentNews.CombineLatest(_news.NextUnreadItem).Take(1).Subscribe(now =>
    {
        foreach (var item in now.First.Where(item => item.ItemId != now.Second?.ItemId))
            _news.MarkAsRead(item.ItemId);
    });

    static SceneObject When(
        string popup, ManagerAnnouncement announcement, ConfigurablePopup.FrontendTabFlags tab = ConfigurablePopup.FrontendTabFlags.Home,
        bool onNextVisit = false) =>
        new ConfigurablePopup($"/frontend/popups/{popup}")
        {
            PopupObject = announcement.Hidden(),
            OnlyOnTab = tab,
            OnNextVisit = onNextVisit,
        }.Children(announcement);
}
