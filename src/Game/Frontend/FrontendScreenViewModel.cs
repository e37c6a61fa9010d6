using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Network;

namespace Fieldmark.Game.Frontend;

/// <summary>Four pages side by side on a strip that slides, and the tab bar. A page that can't be seen is switched off.</summary>
public sealed class FrontendScreenViewModel : ModelView<FrontendScreenModel>
{
    const float SlideSeconds = 0.35f, SecondsOfRest = 0.4f;

    /// <summary>What hasn't come by then may never come, and the other pages are dear without it too.</summary>
    static readonly TimeSpan LongestWaitForPictures = TimeSpan.FromSeconds(15);

    readonly SceneObject _subscreenContent = new("Strip");
    readonly DrawnAhead _ahead = new();
    readonly Dictionary<FrontendTab, SceneObject> _seen = [];
    readonly FrontendTabContainerViewModel _tabContainer = FrontendTabContainerViewModel.Build();
    readonly FrontendPreview[] _previews;
    readonly ScrollView[] _lists;
    readonly Glide _place;
    PopupGate? _gate;
    FrontendTab? _currentScreen, _rehearsed;
    float _placeShown;
    double _restsSince;

    public FrontendScreenViewModel(IEnumerable<FrontendPage> pages, IEnumerable<FrontendPreview> previews)
    {
        _previews = [.. previews];
        _place = new Glide(this, Place);
        this.Children(_ahead, _subscreenContent.At(0, 0, Stage.Width, Stage.Height), _tabContainer);
        foreach (var page in pages)
            Add(page.Tab, page.Build().Object);
        _lists = [.. Object.FindAll<ScrollView>()];
    }

    protected override void Show(FrontendScreenModel model)
    {
        _tabContainer.Model = model.TabContainerModel;
        var former = _currentScreen;
        _currentScreen = model.FocusScreen;
        if (model.FocusScreen is { } tab && tab != former && Enum.IsDefined(tab))
            Slide(tab, isFirst: former == null);
    }

    /// <summary>Whether this is what the player has in front of him.</summary>
    public bool HasFocus { get; set; }

    /// <summary>Whoever acts, or is about to, would feel a long frame.</summary>
    bool HasRested => Runtime.Time.Now > _restsSince + SecondsOfRest;

    /// <summary>
    /// Wakes each page for a moment and draws it unseen. Its first layout and its first picture are dear, and would make the slide to it
    /// stutter; and its cards would come in blank.
    /// </summary>
    protected override async void Start()
    {
        try
        {
            foreach (var tab in _seen.Keys.Where(tab => tab != FrontendTab.Home).Order())
            {
                await Rest();
                _rehearsed = tab;
                SwitchPages();
                await DrawAhead(_seen[tab]);
                _rehearsed = null;
                SwitchPages();
            }
            foreach (var preview in _previews)
            {
                await Rest();
                SceneObject shown = preview.Build().Object;
                Object.Add(shown.At(0, -2 * Stage.Height, Stage.Width, Stage.Height));
                await DrawAhead(shown);
                shown.Destroy();
            }
            _ahead.Object.Destroy();
        }
        catch (OperationCanceledException) when (IsDestroyed)
        {
            // The player has gone on.
        }
    }

    void Initialise(PopupGate? gate) => _gate = gate;

    protected override void Update()
    {
        var isResting = HasFocus && _gate is not { IsHeld: true }
            && !_place.IsMoving && !Array.Exists(_lists, static list => list.IsGliding)
            && Runtime.Input is { Touches: 0, WasTouched: false, WasScrolled: false, TextFocus: null };
        if (!isResting)
            _restsSince = Runtime.Time.Now;
        _ahead.Enabled = HasRested;
    }

    FrameWait Rest()
    {
        _restsSince = Runtime.Time.Now;
        return Runtime.Frames.Until(() => HasRested, Destroyed);
    }

    async Task DrawAhead(SceneObject subject)
    {
        // Lists make their rows in the frame after they have learnt their size.
        await Runtime.Frames.Next(Destroyed);
        await Runtime.Frames.Next(Destroyed);
        var isLate = false;
        using (Runtime.After(LongestWaitForPictures, () => isLate = true))
            await Runtime.Frames.Until(() => isLate || this.HasItsPictures(), Destroyed);
        _ahead.Subject = subject;
        await Runtime.Frames.Until(() => _ahead.IsDone, Destroyed);
        _ahead.Subject = null;
    }

    void Add(FrontendTab tab, SceneObject page)
    {
        foreach (var popup in page.FindAll<OverPages>().ToArray())
            Object.Add(popup.Object);
        // The loaders stay outside what is switched off, or the navigator would not find them.
        var seen = _seen[tab] = new SceneObject("Seen", [.. page.Children]).And(new Mask()).Hidden();
        page.Add(seen);
        _subscreenContent.Add(page.At((int)tab * Stage.Width, 0, Stage.Width, Stage.Height));
    }

    async void Slide(FrontendTab tab, bool isFirst)
    {
        if (!isFirst)
            this.PostSound(AudioIds.EVENTS.TAB_SWIPE);
        await _place.To((int)tab, isFirst ? 0 : SlideSeconds);
        if (!IsDestroyed && !_place.IsMoving && _currentScreen == tab)
            Model?.OnTabChanged();
    }

    void Place(float place)
    {
        _subscreenContent.At(-place * Stage.Width, 0, Stage.Width, Stage.Height);
        _placeShown = place;
        SwitchPages();
    }

    void SwitchPages()
    {
        foreach (var (tab, seen) in _seen)
            seen.Active = Math.Abs((int)tab - _placeShown) < 1 || tab == _rehearsed;
    }
}
