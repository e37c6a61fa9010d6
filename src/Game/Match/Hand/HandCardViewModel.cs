using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Engine.Dragging;
using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Match.Hand;

/// <summary>
/// A card in a hand: click it for its details, hold it to read it, drag it to play it. Its object stays at its place in the fan, where
/// the pointer meets it. What is seen of it is its <see cref="Body"/>, which travels, and which the hand keeps above all such places: so a
/// card can come to the front without taking its neighbours from the pointer. Poses are those in the space of the hand.
/// </summary>
public sealed class HandCardViewModel : Component, IAnimatedViewModel<HandCardModel?>, IPointerEnter, IPointerExit
{
    /// <summary>Small enough to let the slot below show all round.</summary>
    const float CarriedScale = 0.66f;

    const float HoverSeconds = 0.12f;

    /// <summary>A carried card leans into its way: degrees for each unit a second, at most, and how briskly it rights itself.</summary>
    const float LeanPerSpeed = 0.006f, MostLean = 12, LeanBriskness = 16;

    const float SlideSeconds = 0.25f, FlightSeconds = 0.3f, TurnSeconds = 0.1f, DiscardRevealDelay = 1;

    readonly ISlotLocator _slotLocator;
    readonly DraggableElement _draggableElement = new() { ActivateOnHold = true, HoldDelay = 0.3f };
    readonly HandCardColliderAdjustment _cardColliderAdjustment;
    readonly PoseGlide _pose;
    readonly Hints _hints;
    HandCardModel? _model;
    PointerData? _pointer;
    Doing _doing;
    bool _hasLeftItsPlace;
    float _lean, _wayInFrame;

    public HandCardViewModel(ISlotLocator slotLocator)
    {
        _slotLocator = slotLocator;
        _hints = new Hints(this);
        _pose = new PoseGlide(this, ShowPose);
        var area = new HitArea();
        _cardColliderAdjustment = new HandCardColliderAdjustment(area, _draggableElement);
        this.Sized(HandFan.CardWidth, HandFan.CardHeight).And(area).And(_draggableElement).And(_cardColliderAdjustment)
            .And(new DragAudio { TapAudioEvent = AudioIds.EVENTS.UI_CARD_TAP });
        _draggableElement.RawDragState.Subscribe(FollowDrag);
        _draggableElement.Clicked.Subscribe(_ => _model?.ShowDetail?.Invoke());
    }

    enum Doing { Resting, Previewed, Carried, Dropped, Returning, Leaving }

    public HandCardModel? Model
    {
        get => _model;
        set
        {
            if (value != null)
                Show(value, atOnce: true);
            else
                (_model, _doing, IsHovered, _lean) = (null, Doing.Resting, false, 0);
        }
    }

    public HandCardBody Body { get; } = new();

    /// <summary>Its place in the fan.</summary>
    public CardPose Home { get; private set; }

    /// <summary>Out of the fan, and so above the other cards.</summary>
    public bool IsLifted => _doing != Doing.Resting || _pointer != null;

    /// <summary>The mouse would take it. Cards overlap, so this one comes to the front, where it can be read.</summary>
    public bool IsHovered { get; private set; }

    internal SKImage? Picture => Body.Picture;

    bool IsPlayers => _model is { Player: true };

    CardPose RestingPose => IsHovered ? HandFan.InFront(Home) : Home;

    public async Task TransitionToModel(HandCardModel? newModel)
    {
        if (newModel == null)
            return;
        Show(newModel, atOnce: _model == null);
        if (newModel.Tooltip == HandCardModel.TooltipType.SkillBoostIntro && newModel.CardModel.DetailsModel is var card)
            await _hints.Block(new Hint("academy.skillBoostIntro", Object, Name: $"{card.FirstName} {card.SecondName}"));
    }

    /// <summary>Shows what a drag means to the card.</summary>
    public void ShowInput(HandCardModel model)
    {
        _model = model;
        Body.Dim(model.IsDark, atOnce: false);
        UpdateControls(model);
    }

    /// <summary>Gives the card its place in the fan. One that the player has in his fingers goes there when he lets go.</summary>
    public void MoveHome(CardPose home, bool atOnce)
    {
        Home = home;
        (Object.LocalPosition, Object.Scale, Object.Angle) = (home.Centre, new Vector3(home.Scale), home.Angle);
        if (_doing is not (Doing.Resting or Doing.Returning))
            return;
        if (atOnce)
            _pose.Set(RestingPose);
        else if (_pose.Target != RestingPose)
            _pose.To(RestingPose, SlideSeconds).RunOn();
    }

    /// <summary>Comes from the deck to its place.</summary>
    public async Task PlayDrawAnim(Vector2 deck, float delay)
    {
        _pose.Set(new CardPose(deck, Home.Scale * 0.6f, flip: Home.Flip));
        await _pose.To(Home, FlightSeconds, Ease.Spring, delay: delay);
    }

    /// <summary>Somebody has accepted the drop: the card stays where it is, until it leaves the hand or is <see cref="Reset"/>.</summary>
    public void CancelDragReturn()
    {
        if (_doing == Doing.Carried)
            _doing = Doing.Dropped;
    }

    /// <summary>Sends a card that was dropped back into the hand.</summary>
    public void Reset()
    {
        if (_doing == Doing.Dropped)
            GlideHome().RunOn();
    }

    public Task PlayPlaceAnim(Position slot) => Place(_slotLocator.GetSlot(IsPlayers, slot));

    public Task PlayGoalkeeperPlaceAnim() => Place(_slotLocator.GetGoalkeeperSlot(IsPlayers));

    /// <summary>Sinks into the card that it boosts.</summary>
    public async Task PlaySkillBoostAnim(Position slot)
    {
        Leave();
        this.PostSound(IsPlayers ? AudioIds.EVENTS.UI_CARDBOOST_PLAYER : AudioIds.EVENTS.UI_CARDBOOST_OPPONENT);
        if (_slotLocator.GetSlot(IsPlayers, slot) is not { } target)
            return;
        Body.Highlight(Palette.BoostedOnDark);
        await Approach(Above(target, PitchLayout.DropElevation));
        await _pose.To(Above(target, PitchLayout.CardElevation) with { Scale = 0.05f, Angle = 40 }, 0.25f, Ease.In);
        target.PlayRipple(Palette.BoostedOnDark);
    }

    /// <summary>Shows both players the card that is taken from the hand.</summary>
    public async Task PlayForcedDiscardAnim()
    {
        Leave();
        Body.Highlight(Palette.Error);
        await _pose.To(new CardPose(PointOf(_slotLocator.GetPreDiscardTransform(IsPlayers)), 1.5f), 0.4f, Ease.InOut);
        Body.DiscardOverlay.Active = true;
        await Runtime.Frames.Delay(DiscardRevealDelay, Destroyed);
        Body.Highlight(null);
    }

    /// <param name="skipDiscardedAnimation">The card goes without drawing the eye first.</param>
    public async Task PlayDiscardAnim(bool skipDiscardedAnimation)
    {
        Leave();
        if (!skipDiscardedAnimation)
            await _pose.To(_pose.Value with { Scale = _pose.Value.Scale * 1.15f }, TurnSeconds);
        await Vanish(PointOf(_slotLocator.GetDiscardTransform(IsPlayers)));
    }

    /// <summary>Turns over and shrinks on its way to a pile.</summary>
    public Task Vanish(Vector2 pile)
    {
        Leave();
        return _pose.To(new CardPose(pile, 0.2f, flip: 180), FlightSeconds, Ease.In);
    }

    public void OnEnter(PointerData pointer) => Hover(!pointer.IsDown);

    public void OnExit(PointerData pointer) => Hover(false);

    /// <summary>Makes way for its preview, and answers where it stood.</summary>
    internal CardPose Hide()
    {
        Body.Object.Active = false;
        return _pose.Value;
    }

    /// <summary>Takes over from its preview.</summary>
    internal void Reappear(CardPose pose)
    {
        Body.Object.Active = true;
        _pose.Set(pose);
    }

    protected override void OnEnable() => Body.Object.Active = true;

    protected override void OnDisable() => Body.Object.Active = false;

    protected override void Update()
    {
        var seconds = Runtime.Time.Delta;
        if (seconds <= 0 || (_lean == 0 && _wayInFrame == 0))
            return;
        var target = Math.Clamp(_wayInFrame / seconds * LeanPerSpeed, -MostLean, MostLean);
        var lean = float.Lerp(target, _lean, MathF.Exp(-LeanBriskness * seconds));
        (_lean, _wayInFrame) = (Math.Abs(lean) < 0.05f ? 0 : lean, 0);
        ShowPose(_pose.Value);
    }

    void Initialise(ITooltipService? tooltips) => _hints.Service = tooltips;

    void Show(HandCardModel model, bool atOnce)
    {
        _model = model;
        Body.ShowFace(model.CardModel);
        Body.ShowBack(model.CardBackId);
        Body.Dim(model.IsDark, atOnce);
        UpdateControls(model);
    }

    void UpdateControls(HandCardModel model)
    {
        Body.Highlight(model.IsOutlined ? Palette.Lamp : null, lingers: !model.Interacting);
        Body.DiscardOverlay.Active = model is { CanDiscard: true, Interacting: true };
        (_cardColliderAdjustment.Interactable, _draggableElement.Enabled) = (model.Interactable, model.Draggable);
        // The turn may begin or end while the card is held.
        if (_pointer != null)
            Hold(_pointer);
        else if (!model.IsPlayable)
            Reset();
    }

    void Hover(bool isHovered)
    {
        if (isHovered == IsHovered)
            return;
        IsHovered = isHovered;
        if (_doing == Doing.Resting)
            _pose.To(RestingPose, HoverSeconds).RunOn();
    }

    void FollowDrag(PointerData? pointer)
    {
        (var last, _pointer) = (_pointer, pointer);
        if (pointer != null)
        {
            Hold(pointer);
            return;
        }
        var isRefused = _hasLeftItsPlace && _doing is not (Doing.Previewed or Doing.Dropped or Doing.Leaving);
        if (isRefused && _draggableElement.IsLive)
        {
            this.PostSound(AudioIds.EVENTS.NOT_ALLOWED);
            _model?.Refused?.Invoke(Object, last?.Over);
        }
        _hasLeftItsPlace = false;
        if (_doing is Doing.Previewed or Doing.Carried)
            GlideHome().RunOn();
    }

    void Hold(PointerData pointer)
    {
        if (_doing is Doing.Dropped or Doing.Leaving)
            return;
        var isOver = _cardColliderAdjustment.Contains(pointer.Position);
        var isPlayable = _model is { IsPlayable: true };
        _hasLeftItsPlace |= !isOver;
        // A card that is pulled straight out follows the pointer from the first moment; a preview would only flash. One that is being
        // read stays as it is, since no hand is quite still.
        if (isOver && (!isPlayable || !pointer.IsDragging || _hasLeftItsPlace || _doing == Doing.Previewed))
            Begin(Doing.Previewed);
        else if (isPlayable)
            Carry(pointer);
        else if (_doing is Doing.Previewed or Doing.Carried)
            GlideHome().RunOn();
    }

    void Carry(PointerData pointer)
    {
        var point = new Vector3(Object.Parent!.FromStage(pointer.Position), 0);
        if (_doing != Doing.Carried)
        {
            Begin(Doing.Carried);
            this.PostSound(AudioIds.EVENTS.UI_CARD_MOVE);
            var before = Object.Parent.FromStage(pointer.Position - pointer.Delta);
            _pose.To(new CardPose(before, CarriedScale), 0.2f).RunOn();
        }
        _wayInFrame += point.X - _pose.Target.Centre.X;
        _pose.Carry(point);
    }

    async Task GlideHome()
    {
        Begin(Doing.Returning);
        await _pose.To(RestingPose, SlideSeconds);
        if (_doing != Doing.Returning)
            return;
        _doing = Doing.Resting;
        // The mouse may have come or gone meanwhile.
        if (_pose.Target != RestingPose)
            _pose.To(RestingPose, HoverSeconds).RunOn();
    }

    void Begin(Doing next)
    {
        var changesPreview = _doing == Doing.Previewed != (next == Doing.Previewed);
        _doing = next;
        if (changesPreview)
            _model?.ShowPreview?.Invoke(next == Doing.Previewed);
    }

    void Leave()
    {
        Begin(Doing.Leaving);
        _cardColliderAdjustment.Interactable = _draggableElement.Enabled = false;
        Body.Dim(false, atOnce: false);
        Body.Highlight(null);
    }

    /// <summary>Turns onto its edge above the slot, where the card of the pitch takes over.</summary>
    async Task Place(ISlotPositions? slot)
    {
        Leave();
        if (slot == null)
            return;
        var above = Above(slot, PitchLayout.DropElevation);
        await Approach(above with { Flip = _pose.Value.Flip });
        await _pose.To(above with { Flip = 90 }, TurnSeconds, Ease.In);
    }

    /// <summary>A card that was dropped on its slot is there already.</summary>
    Task Approach(CardPose pose) => IsPlayers && Vector3.Distance(pose.Centre, _pose.Value.Centre) < HandFan.CardWidth
        ? Task.CompletedTask
        : _pose.To(pose, FlightSeconds, Ease.InOut);

    /// <summary>The hand is flat: a place above the pitch is where that is seen, at the size of a card that would hang there.</summary>
    CardPose Above(ISlotPositions slot, float height)
    {
        var anchor = slot.GetCardTransform();
        var world = anchor.GetInParents<Perspective>()!;
        var point = world.ToStage(world.PositionOf(anchor) with { Z = height });
        return new CardPose(Object.Parent!.FromStage(point), anchor.StageRect.Height * 1.25f / HandFan.CardHeight);
    }

    Vector2 PointOf(SceneObject anchor) => Object.Parent!.FromStage(anchor.StageMiddle);

    void ShowPose(CardPose pose) => Body.Show(pose with { Angle = pose.Angle + _lean });
}
