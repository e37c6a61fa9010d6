using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Frontend;

/// <summary>Four pages side by side on a strip that slides, and the tab bar. A page that can't be seen is switched off.</summary>
public sealed class FrontendScreenViewModel : ModelView<FrontendScreenModel>
{
    const float SlideSeconds = 0.35f, SecondsBetweenRehearsals = 0.4f, SecondsToDraw = 0.6f;

    readonly SceneObject _subscreenContent = new("Strip");
    readonly DrawnAhead _ahead = new();
    readonly Dictionary<FrontendTab, SceneObject> _seen = [];
    readonly FrontendTabContainerViewModel _tabContainer = FrontendTabContainerViewModel.Build();
    readonly Glide _place;
    FrontendTab? _currentScreen, _rehearsed;
    float _placeShown;

    public FrontendScreenViewModel(IEnumerable<FrontendPage> pages)
    {
        _place = new Glide(this, Place);
        this.Children(_ahead, _subscreenContent.At(0, 0, Stage.Width, Stage.Height), _tabContainer);
        foreach (var page in pages)
            Add(page.Tab, page.Build().Object);
    }

    protected override void Show(FrontendScreenModel model)
    {
        _tabContainer.Model = model.TabContainerModel;
        var former = _currentScreen;
        _currentScreen = model.FocusScreen;
        if (model.FocusScreen is { } tab && tab != former && Enum.IsDefined(tab))
            Slide(tab, isFirst: former == null);
    }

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
                await Runtime.Frames.Delay(SecondsBetweenRehearsals, Destroyed);
                _rehearsed = tab;
                SwitchPages();
                // Lists make their rows in the frame after they have learnt their size.
                await Runtime.Frames.Next(Destroyed);
                await Runtime.Frames.Next(Destroyed);
                // Where one doesn't come, the next page would lack its own as well.
                await this.WaitForPictures(double.PositiveInfinity);
                _ahead.Subject = _seen[tab];
                await Runtime.Frames.Delay(SecondsToDraw, Destroyed);
                _ahead.Subject = null;
                _rehearsed = null;
                SwitchPages();
            }
        }
        catch (OperationCanceledException) when (IsDestroyed)
        {
            // The player has gone on.
        }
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
