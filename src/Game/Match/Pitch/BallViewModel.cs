using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Engine.Dragging;
using Fieldmark.Engine.Sound;
using static Fieldmark.Game.Match.Pitch.PitchLayout;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>The ball: it lies with the card that has it, is dragged to pass, and flies from card to card and into the goal.</summary>
public sealed class BallViewModel : Component, IAnimatedViewModel<BallModel?>, IPointerPress, IPointerRelease
{
    public const float ShotSeconds = 0.7f;

    const float TouchMargin = 16, PassSeconds = 0.45f, Elevation = 40, BounceHeight = 120, RecoveryHeight = 60;

    /// <summary>How far a shot curls at most, in steps of <see cref="CurlStep"/>.</summary>
    const float BallShootCurveDepth = 5, CurlStep = 30;

    readonly ISlotLocator _slotLocator;
    readonly Perspective _world;
    readonly Turf _turf;
    readonly BallPicture _ball = new(), _ballGhost = new();
    readonly TargetOutline _halo = new() { Radius = BallPicture.Width, Line = 8, Colour = Palette.Chalk };
    readonly Ripple _goalVfx = new() { Count = 3, From = 50 };
    readonly DraggableElement _draggableElement = new()
    {
        Enabled = false, DragCollider = new HitArea { Margin = TouchMargin, Enabled = false },
    };
    readonly DrawOrder _order = new();
    readonly PassLine _line;
    readonly SceneObject _shadow;
    readonly Glide _flight;
    (Vector3 From, Vector3 To, Vector3 Bend) _way;
    (float From, float To) _size = (1, 1);
    float _rise;
    BallModel? _model;
    PointerData? _pointer;
    IDisposable? _drags;
    bool _hasPlayerScored, _isAstray, _isCardCarried, _canPass;

    /// <summary>Puts the ball onto the pitch, with its shadow and the line of a pass.</summary>
    public BallViewModel(ISlotLocator slotLocator, Perspective world, Turf turf)
    {
        (_slotLocator, _world, _turf) = (slotLocator, world, turf);
        _line = new PassLine(_ballGhost);
        _flight = new Glide(this, ShowFlight, 1);
        this.Sized(BallPicture.Width, BallPicture.Width).And(_order).And(_draggableElement.DragCollider).And(_draggableElement)
            .And(new DragAudio { TapAudioEvent = AudioIds.EVENTS.UI_CARD_TAP })
            .Children(_halo.Fill(new Insets(-14)), _ball);
        Object.Rotation = BallPicture.Upright();
        _shadow = new Box { Colour = Palette.Ink.WithAlpha(110), Radius = 44 }.Sized(88, 70)
            .And(new DrawOrder { Order = OutlineOrder }).And(new PitchCardShadow { PitchCardTransform = this });
        world.Children(_shadow, this, _line, _goalVfx.Sized(1300, 1300).And(new DrawOrder { Order = RippleOrder }));
        world.Place(Object, PointAt(slotLocator.GetMidfieldTransform()));
        _draggableElement.RawDragState.Subscribe(FollowDrag);
    }

    public BallModel? Model
    {
        get => _model;
        set
        {
            _model = value;
            if (value == null)
                return;
            UpdateLayout(value);
            if (GetTargetTransform(value) is { } target)
                Fly(PointAt(target), Vector3.Zero, 0, target.Scale.X).RunOn();
        }
    }

    /// <summary>Ends when the ball lies where it was sent last.</summary>
    public Task Arrival { get; private set; } = Task.CompletedTask;

    /// <summary>It stays in the net when the turf slides away, until it is brought back.</summary>
    bool IsInNet => Object.Parent == _turf.Object;

    /// <summary>The match goes on while the ball flies: the next state sends it on from wherever it is.</summary>
    public Task TransitionToModel(BallModel? newModel)
    {
        if (newModel != null)
            (Arrival = Send(newModel)).RunOn();
        return Task.CompletedTask;
    }

    /// <summary>Curls the ball into the goal of the side that has conceded.</summary>
    public async Task AnimateScoring(bool playerScored)
    {
        _hasPlayerScored = playerScored;
        _halo.Show(false);
        _draggableElement.Enabled = _canPass = false;
        this.PostSound("SHOT");
        var end = _slotLocator.GetGoalPosition(!playerScored) with { Z = Elevation };
        var sideways = Vector3.Cross(Vector3.Normalize(end - _world.PositionOf(Object)), Vector3.UnitZ);
        var curl = sideways * float.Lerp(-1, 1, Random.Shared.NextSingle()) * BallShootCurveDepth * CurlStep;
        await Fly(end, curl + Vector3.UnitZ * BounceHeight, ShotSeconds);
        this.PostSound(playerScored ? AudioIds.EVENTS.UI_GOAL_SCORED_PLAYER : AudioIds.EVENTS.UI_GOAL_SCORED_OPPONENT);
        MoveBelow(_turf.Object);
    }

    /// <summary>Rings burst from the ball in the scorer's colour.</summary>
    public Task PlayGoalVfx()
    {
        _world.Place(_goalVfx, _world.PositionOf(Object) with { Z = 0 });
        return _goalVfx.Play(_hasPlayerScored ? Palette.Flare : Palette.Sky, 0.8f);
    }

    /// <summary>Turns to the camera, and keeps its place while the pitch stands up below it.</summary>
    public void Follow(float rise)
    {
        if (rise == _rise)
            return;
        _rise = rise;
        Object.Rotation = BallPicture.Upright(rise);
        if (IsInNet || _model == null || GetTargetTransform(_model) is not { } target)
            return;
        (_way.To, _size.To) = (PointAt(target), target.Scale.X);
        ShowFlight(_flight.Value);
    }

    public void OnPress(PointerData pointer) => _model?.Held?.Invoke(true);

    public void OnRelease(PointerData pointer) => _model?.Held?.Invoke(false);

    protected override void OnDestroy() => _drags?.Dispose();

    void Initialise(IItemDragService? drags) => _drags = drags?.DraggedItem.Subscribe(item =>
    {
        _isCardCarried = item != null && item != Object;
        AllowDrag();
    });

    /// <summary>A card that is dropped on the ball is meant for the slot below it.</summary>
    void AllowDrag() => _draggableElement.Enabled = _canPass && !_isCardCarried;

    async Task Send(BallModel model)
    {
        var last = _model;
        _model = model;
        UpdateLayout(model);
        var hasMoved = IsInNet || (last?.PlayerHasPossession, last?.Position) != (model.PlayerHasPossession, model.Position);
        if (!hasMoved || GetTargetTransform(model) is not { } target)
            return;
        await (model.MovementType == MovementType.Pass
            ? AnimatePass(target, last is { IsOwned: true }, model.IsOwned)
            : AnimateRecovery(target, model.IsOwned));
        if (model.MovementType == MovementType.Reset)
            this.PostSound(AudioIds.EVENTS.UI_CARD_RELEASE);
    }

    /// <param name="wasOwned">A card passes it.</param>
    /// <param name="owned">A card receives it.</param>
    Task AnimatePass(SceneObject target, bool wasOwned, bool owned) =>
        Bounce(target, BounceHeight, wasOwned ? AudioIds.EVENTS.FOL_BALLPASS_PLAYER : AudioIds.EVENTS.FOL_BALLPASS_EMPTY, owned);

    Task AnimateRecovery(SceneObject target, bool owned) => Bounce(target, RecoveryHeight, AudioIds.EVENTS.FOL_BALLPASS_EMPTY, owned);

    async Task Bounce(SceneObject target, float height, SoundId kick, bool owned)
    {
        this.PostSound(kick);
        await Fly(PointAt(target), Vector3.UnitZ * height, PassSeconds, target.Scale.X);
        this.PostSound(owned ? AudioIds.EVENTS.FOL_BALLRECEIVE_PLAYER : AudioIds.EVENTS.FOL_BALLRECEIVE_EMPTY);
    }

    SceneObject? GetTargetTransform(BallModel model) => model.PlayerHasPossession is { } player
        ? _slotLocator.GetSlot(player, model.Position)?.GetBallTransform()
        : _slotLocator.GetMidfieldTransform();

    Vector3 PointAt(SceneObject anchor) => _world.PositionOf(anchor) with { Z = Elevation };

    void UpdateLayout(BallModel model)
    {
        _ball.Show(model.BallId);
        _ballGhost.Show(model.BallId);
        _halo.Show(model.CanPass, lingers: model.HasActed);
        // A pass that was begun before the last move was answered goes on.
        _canPass = model.CanPass || model.HasActed && _canPass;
        AllowDrag();
    }

    void MoveBelow(SceneObject parent)
    {
        var point = _world.PositionOf(Object);
        parent.Add(Object);
        _world.Place(Object, point);
    }

    /// <param name="bend">How far the middle of the way lies from the straight line.</param>
    /// <param name="scale">Its size at the end.</param>
    async Task Fly(Vector3 to, Vector3 bend, float seconds, float scale = 1)
    {
        _size = (Object.Scale.X, scale);
        // On a card it takes only the presses that meet it.
        _draggableElement.DragCollider!.Margin = scale < 1 ? 0 : TouchMargin;
        if (IsInNet)
            MoveBelow(_world.Object);
        _way = (_world.PositionOf(Object), to, bend);
        _flight.Set(0);
        await _flight.To(1, seconds, static time => float.Lerp(time, Ease.Out(time), 0.5f));
        Destroyed.ThrowIfCancellationRequested();
    }

    void ShowFlight(float share)
    {
        var point = Vector3.Lerp(_way.From, _way.To, share) + _way.Bend * 4 * share * (1 - share);
        _world.Place(Object, point);
        _shadow.Scale = Object.Scale = new Vector3(float.Lerp(_size.From, _size.To, share));
        _order.Order = OrderAt(point.Z + BallPicture.Width / 4);
        _ball.Object.Angle = (_way.To.X < _way.From.X ? -360 : 360) * (share % 1);
    }

    void FollowDrag(PointerData? pointer)
    {
        if (pointer == null)
        {
            if (_isAstray && _draggableElement.IsLive)
            {
                this.PostSound(AudioIds.EVENTS.NOT_ALLOWED);
                _model?.Refused?.Invoke(_pointer?.Over);
            }
            _line.Object.Active = _isAstray = false;
            return;
        }
        _pointer = pointer;
        var from = _world.PositionOf(Object);
        var to = _world.Hit(pointer.Position, from, Vector3.UnitZ) ?? from;
        var hasReceiver = pointer.Over?.GetInParents<PitchCardViewModel>()?.Model is { CanReceive: true };
        _isAstray = !hasReceiver && Vector3.Distance(from, to) > BallPicture.Width;
        _line.Show(from, to, hasReceiver);
    }
}
