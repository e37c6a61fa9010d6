using System.Reactive.Disposables;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Client.Ui.Drawers;

/// <summary>
/// A panel that slides in from the foot of its parent, and that its handle may pull up further, by a press or a drag. All of its motion is
/// one number, how far it reaches, so the newest order always takes over from wherever the drawer is.
/// </summary>
public abstract class CardCollectionDrawerViewModel<T> : MovingUIElement, IAnimatedViewModel<T?> where T : CardCollectionDrawerModel
{
    const float Seconds = 0.35f, Radius = 48;

    readonly float _hiddenHeight, _unexpandedHeight, _expandedHeight;
    readonly ReactiveProperty<bool> _isMoving = new(false);
    readonly SceneObject _panel;
    readonly Glide _reach;
    readonly Button? _handle;
    readonly SerialDisposable _backKey = new();
    ISceneNavigator? _navigator;
    CancellationTokenSource _left = new();
    T? _model;

    /// <param name="unexpandedHeight">From the parent's foot; on a page that includes what lies behind the tab bar.</param>
    /// <param name="expandedHeight">None for a drawer that can't be pulled up.</param>
    /// <param name="hiddenHeight">How much of its top stays in sight when it is hidden.</param>
    protected CardCollectionDrawerViewModel(float unexpandedHeight = 600, float? expandedHeight = null, float hiddenHeight = 0)
    {
        (_hiddenHeight, _unexpandedHeight, _expandedHeight) = (hiddenHeight, unexpandedHeight, expandedHeight ?? unexpandedHeight);
        _reach = new Glide(this, Place);
        // The lower corners lie below the foot.
        var ground = new Box { Colour = Palette.Panel, Radius = Radius, Shadow = new Shadow(0, -8, 30, Palette.Shadow) };
        _panel = new SceneObject("Panel", ground.Fill(new Insets(0, 0, 0, -Radius)), Content).Blocking();
        if (expandedHeight != null)
            _panel.Insert(Content.Index, _handle = ExpandButton());
        this.Tied(new Vector2(0, 1), Vector2.One).Children(_panel);
        _reach.Set(hiddenHeight);
    }

    /// <summary>Shown at once, without sliding.</summary>
    public T? Model
    {
        get => _model;
        set => Show(value, 0).RunOn();
    }

    /// <summary>Where the drawer is, or is on its way to.</summary>
    public DrawerVisibility CurrentVisibility { get; private set; }

    public override IObservable<bool> OnMovingChanged => _isMoving;

    bool CanBePulled => _model != null && CurrentVisibility != DrawerVisibility.Hidden;

    /// <summary>As large as the drawer; the handle takes the upper 40 units of its middle.</summary>
    protected SceneObject Content { get; } = new("Content");

    /// <summary>The widgets show the new model at once; the task ends when the drawer has arrived, or has been sent elsewhere.</summary>
    public Task TransitionToModel(T? newModel) => TransitionToModel(newModel, _left.Token);

    /// <inheritdoc cref="TransitionToModel(T?)"/>
    /// <param name="newModel">What to show.</param>
    /// <param name="token">Puts the drawer at once where it is going.</param>
    public async Task TransitionToModel(T? newModel, CancellationToken token)
    {
        var sliding = Show(newModel, token.IsCancellationRequested ? 0 : Seconds);
        using var snapping = token.Register(() => _reach.Set(_reach.Target));
        await sliding;
    }

    void Initialise(ISceneNavigator? navigator) => _navigator = navigator;

    protected override void OnEnable()
    {
        _left = new();
        LendBackKey();
    }

    // Nobody sees it slide any more, and whatever follows its motion would go on being laid out.
    protected override void OnDisable()
    {
        _left.Cancel();
        _backKey.Disposable = null;
    }

    /// <summary>Slides out with what it shows.</summary>
    public void Hide() => MoveTo(DrawerVisibility.Hidden, Seconds).RunOn();

    /// <summary>Fills the widgets.</summary>
    protected abstract void UpdateLayout(T model);

    /// <summary>Follows the drawer on its way up: 0 at its usual height and below, 1 when it is expanded.</summary>
    protected virtual void OnExpansionChanged(float expansion) { }

    Task Show(T? model, float seconds)
    {
        _model = model;
        if (model == null)
            return Task.CompletedTask;
        UpdateLayout(model);
        if (!(model.Show ?? CurrentVisibility != DrawerVisibility.Hidden))
            return MoveTo(DrawerVisibility.Hidden, seconds);
        var isExpanded = model.Expanded ?? CurrentVisibility == DrawerVisibility.Expanded;
        return MoveTo(isExpanded ? DrawerVisibility.Expanded : DrawerVisibility.Visible, seconds);
    }

    async Task MoveTo(DrawerVisibility target, float seconds)
    {
        if (target == CurrentVisibility)
            return;
        var (height, sound) = target switch
        {
            DrawerVisibility.Hidden => (_hiddenHeight, AudioIds.EVENTS.UI_DECKBAR_EXIT),
            DrawerVisibility.Expanded => (_expandedHeight, AudioIds.EVENTS.UI_DECKBAR_EXPAND),
            _ when CurrentVisibility == DrawerVisibility.Expanded => (_unexpandedHeight, AudioIds.EVENTS.UI_DECKBAR_SHRINK),
            _ => (_unexpandedHeight, AudioIds.EVENTS.UI_DECKBAR_ENTER),
        };
        if (seconds > 0 && IsLive)
            this.PostSound(sound);
        CurrentVisibility = target;
        LendBackKey();
        _model?.OnVisibilityChanged?.Invoke(target);
        _isMoving.Value = true;
        await _reach.To(height, seconds);
        _isMoving.Value = _reach.IsMoving;
    }

    void Place(float reach)
    {
        Object.OffsetMin = new Vector2(0, -reach);
        Object.OffsetMax = new Vector2(0, Math.Max(0, _unexpandedHeight - reach));
        _panel.Active = reach > 0;
        if (reach > 0 && _expandedHeight > _unexpandedHeight)
            OnExpansionChanged(Math.Max(0, reach - _unexpandedHeight) / (_expandedHeight - _unexpandedHeight));
    }

    Button ExpandButton()
    {
        var handle = new Box { Colour = Palette.Line, Radius = 6 }.Centred(140, 12, 0.5f, 1, 0, -20);
        var button = new Button().Named("Handle").And(new ButtonAudio()).And(new PressLook { Target = handle, Pressed = 1.3f });
        button.Clicked += () =>
        {
            if (CanBePulled)
                MoveTo(
                    CurrentVisibility == DrawerVisibility.Visible ? DrawerVisibility.Expanded : DrawerVisibility.Visible, Seconds).RunOn();
        };
        return button.And(new Pull(this)).Centred(720, 56, 0.5f, 0, 0, 14).Children(handle);
    }

    /// <summary>Pulled up it hides the page, and the back key shows that again before it leads anywhere else.</summary>
    void LendBackKey() =>
        _backKey.Disposable = IsLive && CurrentVisibility == DrawerVisibility.Expanded ? _navigator?.LendBackKey(_handle!) : null;

    /// <summary>The drawer follows the pointer, and goes on in the direction in which it was let go.</summary>
    sealed class Pull(CardCollectionDrawerViewModel<T> drawer) : Component, IDrag, IEndDrag
    {
        bool _isUpwards;

        public void OnDrag(PointerData pointer)
        {
            if (!drawer.CanBePulled)
                return;
            if (pointer.Delta.Y != 0)
                _isUpwards = pointer.Delta.Y < 0;
            drawer._isMoving.Value = true;
            drawer._reach.Set(Math.Clamp(drawer._reach.Value - pointer.Delta.Y, drawer._unexpandedHeight, drawer._expandedHeight));
        }

        public async void OnEndDrag(PointerData pointer)
        {
            if (!drawer.CanBePulled)
                return;
            var (target, height) = _isUpwards
                ? (DrawerVisibility.Expanded, drawer._expandedHeight)
                : (DrawerVisibility.Visible, drawer._unexpandedHeight);
            await (target == drawer.CurrentVisibility ? drawer._reach.To(height, Seconds) : drawer.MoveTo(target, Seconds));
            drawer._isMoving.Value = drawer._reach.IsMoving;
        }
    }
}
