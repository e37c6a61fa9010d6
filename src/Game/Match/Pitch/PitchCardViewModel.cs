using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Engine.Dragging;
using Fieldmark.Game.Match.Cards;
using static Fieldmark.Game.Match.Pitch.PitchLayout;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>A card on the pitch: it lands, is carried and moved, makes way for others, receives passes, and leaves.</summary>
public sealed class PitchCardViewModel : Component, IAnimatedViewModel<PitchCardModel?>, IPointerClick, IPointerRelease
{
    const float CarriedElevation = 90, MoveSeconds = 0.35f, SlideSeconds = 0.2f, LeaveSeconds = 0.4f;

    /// <summary>A drag ends a moment before its result is shown: a card that has made way doesn't hurry back.</summary>
    const float ReturnDelay = 0.15f;

    /// <summary>A card that is only passed over on the way to another slot doesn't leave its own.</summary>
    const float RemovalDelay = 0.1f;

    readonly ISlotLocator _slotLocator;
    readonly Perspective _world;
    readonly ActiveCardViewModel _card = ActiveCardFace.OnPitch();
    readonly SceneObject _body = new("Body"), _shadow;
    readonly TargetOutline _highlight = new() { Radius = CardRadius + 4 };
    readonly Box _outOfReach = new() { Colour = Palette.Ink.WithAlpha(130), Radius = CardRadius };
    readonly HitArea _hitArea = new();
    readonly ColliderButton _infoButton, _selectButton;
    readonly Label _selectButtonText = Text("prompts.pitch.select", Letters.Dela(32), TextAlign.Centre);
    readonly DrawOrder _order = new();
    readonly DraggableElement _draggableElement = new() { Enabled = false };
    readonly DragTarget _dragTarget = new();
    readonly PitchCardHints _hints;
    readonly PoseGlide _pose;
    PitchCardModel? _model;
    PointerData? _pointer;
    Doing _doing;

    public PitchCardViewModel(ISlotLocator slotLocator, Perspective world)
    {
        (_slotLocator, _world) = (slotLocator, world);
        var withButton = new SceneObject("With its button").At(0, 0, CardWidth, 305);
        _hints = new PitchCardHints(_card, withButton);
        _pose = new PoseGlide(this, ShowPose);
        _shadow = new Box { Colour = Palette.Ink.WithAlpha(90), Radius = CardRadius }
            .And(new PitchCardShadow { PitchCardTransform = this });
        var aroundInfo = new HitArea { Margin = 17 };
        _infoButton = new ColliderButton { ButtonCollider = aroundInfo, DisableCollider = true }.And(aroundInfo)
            .And(new ButtonAudio { AudioEventOnClick = AudioIds.EVENTS.UI_CARD_SELECT }).And(new PressLook { Pressed = 0.88f })
            .And(new CustomGraphic(DrawInfo)).At(11, 113, 50, 50);
        _selectButtonText.Wrap = false;
        _selectButton = Pressable(
                new ColliderButton(), ButtonLook.Chalk, _selectButtonText.Fill(new Insets(10, 0)),
                look => _selectButtonText.Colour = look.Text)
            .And(new ButtonAudio { AudioEventOnClick = AudioIds.EVENTS.UI_CARD_SELECT });
        var back = new Box { Colour = Palette.Panel, Radius = CardRadius, Edge = 10, EdgeColour = Palette.Chalk };
        var front = new SceneObject("Front",
            _card.Fill(), _outOfReach.Hidden(), _highlight.Fill(new Insets(-5)), withButton, _infoButton,
            _selectButton.At(24, 238, 192, 67));
        this.Sized(CardWidth, CardHeight).And(_order).And(_hitArea).And(_draggableElement).And(_dragTarget).And(_hints)
            .Children(_shadow, _body.And(new TwoSided { Front = front, Back = back }).Children(front, back));
        _draggableElement.RawDragState.Subscribe(FollowDrag);
        _dragTarget.DroppedItem.Subscribe(item => _model?.ItemDropped?.Invoke(item));
        _infoButton.OnClicked.Subscribe(_ => _model?.InfoClicked?.Invoke());
        _selectButton.OnClicked.Subscribe(_ => _model?.Selected?.Invoke());
    }

    /// <summary>While a card does anything but rest, new models don't send it home.</summary>
    enum Doing { Resting, Carried, Dropped, Travelling }

    public PitchCardModel? Model
    {
        get => _model;
        set
        {
            var isAtItsSlot = _model?.Position == value?.Position;
            Show(value);
            if (value == null || isAtItsSlot && _doing == Doing.Carried)
                return;
            _doing = Doing.Resting;
            _pose.Set(RestingPose(value));
        }
    }

    /// <summary>Where a duel's skill icons set off from.</summary>
    public SceneObject SkillTypeTransform => _card.SkillTypeTransform;

    bool IsMakingWay => _model is { Removing: true } or { PreviewPosition: not null };

    public async Task TransitionToModel(PitchCardModel? newModel)
    {
        if (newModel == null)
            return;
        var lastPosition = _model?.Position;
        Show(newModel);
        if (lastPosition == null)
            await Travel(Land(newModel));
        else if (lastPosition != newModel.Position)
            await Travel(Move(newModel));
        Settle();
        await _hints.Explain(newModel);
    }

    /// <summary>Shows what a drag or a pick means to the card, and leaves its face and its slot as they are.</summary>
    public void ShowInput(PitchCardModel model)
    {
        if (model.Position != _model?.Position)
            return;
        _model = model;
        UpdateControls();
        Settle(ReturnDelay);
    }

    public async Task Leave(PitchCardExit exit)
    {
        var isPlayer = _model?.IsPlayerCard ?? true;
        (_model, _doing) = (null, Doing.Travelling);
        UpdateControls();
        _hints.ShowRequest(null);
        if (exit.IsStunned)
        {
            await _card.PlayStunAnimation();
            Destroyed.ThrowIfCancellationRequested();
        }
        this.PostSound(!exit.InDiscard ? AudioIds.EVENTS.UI_CARD_RECALL
            : exit.Replaced ? AudioIds.EVENTS.UI_CARD_REPLACE
            : AudioIds.EVENTS.UI_PITCH_DISCARD);
        var pose = PoseOn(exit.InDiscard ? _slotLocator.GetDiscardTransform(isPlayer) : _slotLocator.GetRecallTransform(isPlayer));
        // One that has made way for another card is there already.
        if (_pose.Value != pose)
            await _pose.To(pose, LeaveSeconds, Ease.In, lift: 90);
        Show(null);
    }

    /// <summary>Somebody has accepted the drop: the card stays where it is until its new slot is known.</summary>
    public void CancelDragReturn()
    {
        if (_doing == Doing.Carried)
            _doing = Doing.Dropped;
    }

    /// <summary>Marks the number that counts.</summary>
    /// <param name="isAttack">The player's side has the ball.</param>
    public void HighlightState(bool isAttack) => _card.ShowCountingStat(attack: _model?.IsPlayerCard == isAttack);

    public Task HighightSkills(SkillType[] types) => _card.HighlightSkills(true, types);

    /// <summary>Beside its buttons the card does what is nearest at the moment.</summary>
    public void OnClick(PointerData pointer)
    {
        if ((_model is { CanBeSelected: true } ? _model.Selected : _model?.InfoClicked) is not { } clicked)
            return;
        this.PostSound(AudioIds.EVENTS.UI_CARD_SELECT);
        clicked();
    }

    /// <summary>Whoever pulls at a card of his that can't be moved hears so.</summary>
    public void OnRelease(PointerData pointer)
    {
        var wasPulled = !Object.Contains(pointer.Over) && Vector2.Distance(pointer.PressPosition, pointer.Position) > CardWidth / 2;
        if (wasPulled && !pointer.IsDragging && _model is { IsPlayerCard: true, CanMove: false })
            Refuse(over: null);
    }

    /// <summary>A goalkeeper slides away with his goal, and the back rows make room for buttons: a card lies where its slot is.</summary>
    protected override void LateUpdate()
    {
        if (_doing == Doing.Resting && _model is { Removing: false } model && RestingPose(model) is var rest && rest != _pose.Target)
            _pose.Carry(rest.Centre);
    }

    static void DrawInfo(Painter painter, Vector2 size)
    {
        var (canvas, middle) = (painter.Canvas, size.X / 2);
        canvas.DrawCircle(middle, middle, middle, painter.Fill(Palette.Chalk));
        canvas.DrawCircle(middle, middle, middle - 4, painter.Fill(Palette.Ink));
        var letter = painter.Fill(Palette.Chalk);
        canvas.DrawCircle(middle, middle - 10, 5, letter);
        canvas.DrawRoundRect(middle - 4.5f, middle - 3, 9, 18, 3, 3, letter);
    }

    void Show(PitchCardModel? model)
    {
        // As the child of its slot it lets drops through to that.
        if (model != null && model.Position != _model?.Position)
            SlotOf(model)?.GetCardTransform().Add(Object);
        _model = model;
        _card.Model = model?.CardModel;
        UpdateControls();
        _hints.ShowRequest(model);
    }

    void UpdateControls()
    {
        var isOffered = _model is { Moving: false } model && (model.CanMove || model.CanSkillBoost || PitchCardHints.Highlights(model));
        var (isSelected, hasActed) = (_model is { IsSelected: true }, _model is { HasActed: true });
        _infoButton.Interactable = _model?.InfoClicked != null;
        _selectButton.Object.Active = _model is { CanBeSelected: true };
        _selectButton.SetLook(isSelected ? ButtonLook.Lamp : ButtonLook.Chalk);
        _selectButtonText.LocText = isSelected ? "prompts.pitch.unselect" : "prompts.pitch.select";
        _outOfReach.Object.Active = _model is { IsOutOfReach: true };
        _highlight.Show(isOffered || _model is { CanBeSelected: true }, lingers: hasActed);
        _highlight.IsSteady = isSelected;
        _highlight.Colour = _model is { CanSkillBoost: true } ? Palette.BoostedOnDark : Palette.Lamp;
        _dragTarget.Enabled = _model is { CanReceive: true };
        // One that was taken up before the last move was answered stays in the hand.
        _draggableElement.Enabled = _model is { CanMove: true } || hasActed && _draggableElement.Enabled;
        UpdateHitArea();
    }

    /// <summary>Away from its slot the card would hide another one from the pointer.</summary>
    void UpdateHitArea() => _hitArea.Enabled = _doing != Doing.Carried && _model != null && !IsMakingWay;

    ISlotPositions? SlotOf(PitchCardModel model) => _slotLocator.GetSlot(model.IsPlayerCard, model.Position);

    CardPose RestingPose(PitchCardModel model)
    {
        if (_slotLocator.GetSlot(model.IsPlayerCard, model.PreviewPosition ?? model.Position) is not { } slot)
            return _pose.Value;
        return model.Removing
            ? PoseOn(_slotLocator.GetDiscardTransform(model.IsPlayerCard))
            : new CardPose(_world.PositionOf(slot.GetCardTransform()) with { Z = CardElevation });
    }

    /// <summary>Face down and small, on a pile that lies flat on the stage.</summary>
    CardPose PoseOn(SceneObject pile) => new(Under(pile.StageMiddle), Scale: 0.25f, Flip: 180);

    /// <summary>Slides to where the model has the card, unless it is busy.</summary>
    void Settle(float returnDelay = 0)
    {
        if (_doing == Doing.Dropped && _model is { CanMove: false })
            _doing = Doing.Resting;
        if (_doing != Doing.Resting || _model == null || RestingPose(_model) == _pose.Target)
            return;
        var isFar = _model.Removing || _pose.Target.Flip != 0;
        _pose.To(
            RestingPose(_model), isFar ? MoveSeconds : SlideSeconds, lift: isFar ? 90 : 30,
            delay: _model.Removing ? RemovalDelay : IsMakingWay ? 0 : returnDelay).RunOn();
    }

    async Task Travel(Task way)
    {
        _doing = Doing.Travelling;
        await way;
        if (_doing == Doing.Travelling && _model != null)
            _doing = Doing.Resting;
    }

    /// <summary>The card of the hand has just turned onto its edge above the slot: this one turns on from there, and falls.</summary>
    async Task Land(PitchCardModel model)
    {
        var rest = RestingPose(model);
        _pose.Set(new CardPose(rest.Centre with { Z = DropElevation }, Flip: -90));
        await _pose.To(new CardPose(rest.Centre with { Z = DropElevation - 20 }), 0.1f);
        if (_doing != Doing.Travelling)
            return;
        await _pose.To(rest, 0.14f, Ease.In);
        this.PostSound(model.Position.Goalkeeper ? AudioIds.EVENTS.UI_CARD_GK_LAND : AudioIds.EVENTS.UI_CARD_LAND);
        SlotOf(model)?.PlayRipple(Palette.Chalk.WithAlpha(130));
    }

    Task Move(PitchCardModel model)
    {
        this.PostSound(AudioIds.EVENTS.UI_PLAYER_MOVE);
        var rest = RestingPose(model);
        var way = rest.Centre - _pose.Value.Centre;
        if (way.Length() < CardWidth * 0.8f)
            return _pose.To(rest, SlideSeconds);
        // Of two cards that swap, one passes over the other.
        return _pose.To(rest, MoveSeconds, lift: way.X + way.Y / 2 > 0 ? 130 : 20);
    }

    void Refuse(SceneObject? over)
    {
        this.PostSound(AudioIds.EVENTS.NOT_ALLOWED);
        _model?.Refused?.Invoke(Object.Parent!, over);
    }

    void FollowDrag(PointerData? pointer)
    {
        _pointer = pointer ?? _pointer;
        if (pointer != null)
            Carry(pointer);
        else if (_doing == Doing.Carried)
            PutBack();
        UpdateHitArea();
    }

    void Carry(PointerData pointer)
    {
        if (_doing != Doing.Carried)
        {
            _doing = Doing.Carried;
            this.PostSound(AudioIds.EVENTS.UI_CARD_TAP);
            _pose.To(new CardPose(Under(pointer.PressPosition), Scale: 0.9f), 0.15f).RunOn();
        }
        _pose.Carry(Under(pointer.Position));
    }

    void PutBack()
    {
        _doing = Doing.Resting;
        var centre = _world.ToStage(_pose.Target.Centre);
        if (_draggableElement.IsLive && Object.Parent?.StageRect.Contains(centre.X, centre.Y) == false)
            Refuse(_pointer?.Over);
        Settle();
    }

    /// <summary>Where the card is held when it is seen at a point of the stage.</summary>
    Vector3 Under(Vector2 point) => _world.Hit(point, Vector3.UnitZ * CarriedElevation, Vector3.UnitZ) ?? _pose.Value.Centre;

    void ShowPose(CardPose pose)
    {
        _world.Place(Object, pose.Centre);
        (_body.Scale, _body.Rotation) = (new Vector3(pose.Scale), pose.Rotation);
        _shadow.Scale = new Vector3(pose.Scale * MathF.Cos(float.DegreesToRadians(pose.Flip)), pose.Scale, 1);
        _shadow.Angle = pose.Angle;
        _order.Order = _doing is Doing.Carried or Doing.Dropped ? CarriedOrder : OrderAt(pose.Centre.Z);
    }
}
