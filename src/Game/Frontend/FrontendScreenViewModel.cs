using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Frontend;

/// <summary>Four pages side by side on a strip that slides, and the tab bar. A page that can't be seen is switched off.</summary>
public sealed class FrontendScreenViewModel : ModelView<FrontendScreenModel>, IScroll
{
    const float SlideSeconds = 0.35f;

    readonly SceneObject _subscreenContent = new("Strip");
    readonly Dictionary<FrontendTab, SceneObject> _seen = [];
    readonly FrontendTabContainerViewModel _tabContainer = new();
    readonly Glide _place;
    FrontendTab? _currentScreen;
    PopupGate? _gate;

    public FrontendScreenViewModel(IEnumerable<FrontendPage> pages)
    {
        _place = new Glide(this, Place);
        this.Children(_subscreenContent.At(0, 0, Stage.Width, Stage.Height), _tabContainer);
        foreach (var page in pages)
            Add(page.Tab, page.Build().Object);
    }

    /// <summary>What is switched off of each page.</summary>
    public IReadOnlyDictionary<FrontendTab, SceneObject> Pages => _seen;

    /// <summary>A page that is on although it can't be seen.</summary>
    public FrontendTab? Woken
    {
        get;
        set
        {
            field = value;
            SwitchPages();
        }
    }

    /// <summary>
    /// The wheel turns the page's list beside it too: over the tab bar, where the pointer rests after a press, and over the page's head.
    /// </summary>
    public void OnScroll(PointerData pointer)
    {
        if (_gate?.IsClear == true && _currentScreen is { } tab)
            _seen[tab].FindAll<ScrollView>().LastOrDefault(static list => list is { IsLive: true, Vertical: true })?.OnScroll(pointer);
    }

    void Initialise(PopupGate? gate) => _gate = gate;

    protected override void Show(FrontendScreenModel model)
    {
        _tabContainer.Model = model.TabContainerModel;
        var former = _currentScreen;
        _currentScreen = model.FocusScreen;
        if (model.FocusScreen is { } tab && tab != former && Enum.IsDefined(tab))
            Slide(tab, isFirst: former == null);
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
        SwitchPages();
    }

    void SwitchPages()
    {
        foreach (var (tab, seen) in _seen)
            seen.Active = Math.Abs((int)tab - _place.Value) < 1 || tab == Woken;
    }
}
