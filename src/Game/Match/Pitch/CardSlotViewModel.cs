using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Engine.Dragging;
using static Fieldmark.Game.Match.Pitch.CardSlotModel;
using static Fieldmark.Game.Match.Pitch.PitchLayout;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>
/// A place for a card. It lights up for what may be dropped on it. Its object draws nothing, so that the pitch sorts its marks and its
/// card one by one, and whatever is dropped on that card still reaches the slot.
/// </summary>
public sealed class CardSlotViewModel : Component, IAnimatedViewModel<CardSlotModel?>, ISlotPositions
{
    const float Inset = 8, Radius = CardRadius - 2;

    /// <summary>Of an empty slot. For one quite opaque the driver would learn another way to draw it when it begins to fade.</summary>
    const float MostOpaque = 0.99f;

    static readonly Vector2 BallAmongButtons = new(168, 142);

    static readonly SKPathEffect Dashes = SKPathEffect.CreateDash([22, 14], 0);

    readonly BakedGraphic _slotFill = new(DrawEmptySlot) { Alpha = MostOpaque };
    readonly SlotMark _mark = new();
    readonly Box _slotHighlight = new() { Radius = Radius };
    readonly Shape _plus = Icon("plus", 96, Palette.Lamp);
    readonly TargetOutline _slotOutline = new() { Radius = Radius };

    /// <summary>Tells a goal for the ball from one for a card, until the ball itself is there.</summary>
    readonly Box _passMark = new() { Colour = Palette.Chalk, Radius = 54 };
    readonly Ripple _ripple = new() { From = 130 };
    readonly DragTarget _dragTarget = new();
    readonly SceneObject _ballPosition = new("Ball");
    readonly Hints _hints;
    readonly Glide _hover, _emptiness;
    readonly (Vector2 Place, float Scale) _ball;
    IFtueAnalyticsDataService? _analytics;
    CardSlotModel? _model;

    /// <param name="ball">Where the ball lies when it is here, from the slot's upper left corner, and how large it is there.</param>
    public CardSlotViewModel((Vector2 Place, float Scale) ball)
    {
        _ball = ball;
        _hints = new Hints(this);
        _hover = new Glide(this, ShowHover);
        _emptiness = new Glide(this, share => _slotFill.Alpha = MostOpaque * share, 1);
        this.And(_dragTarget).Children(
            _ripple.And(new DrawOrder { Order = RippleOrder }).Centred(560, 560),
            new DrawOrder { Order = SlotOrder }.And(new HitArea { Size = new Vector2(CardWidth + 4, CardHeight + 30) })
                .Children(_slotFill, _mark),
            _slotOutline.And(new DrawOrder { Order = OutlineOrder }).Children(
                _slotHighlight, _plus.Centred(96, 96),
                _passMark.Centred(108, 108, y: -36).Children(Icon("soccer-ball", 84, Palette.Ink).Centred(84, 84))),
            _ballPosition.AtPoint(0, 0));
        MakeRoom(0);
        _dragTarget.DroppedItem.Subscribe(Drop);
    }

    public CardSlotModel? Model
    {
        get => _model;
        set
        {
            _model = value;
            if (value != null)
                UpdateLayout(value);
        }
    }

    public SceneObject GetCardTransform() => Object;

    public SceneObject GetBallTransform() => _ballPosition;

    /// <summary>The ball moves to the footballer's shoulder, away from the card's buttons.</summary>
    /// <param name="share">1 for all the way.</param>
    public void MakeRoom(float share)
    {
        var place = Vector2.Lerp(_ball.Place, BallAmongButtons, share);
        _ballPosition.Moved(place.X, place.Y).Scaled(float.Lerp(_ball.Scale, 0.56f, share));
    }

    public void PlayRipple(SKColor colour)
    {
        if (!Runtime.FrameRate.IsSavingPower)
            _ripple.Play(colour, 0.5f).RunOn();
    }

    public async Task TransitionToModel(CardSlotModel? newModel)
    {
        if (newModel == null)
            return;
        Model = newModel;
        if (newModel.Tooltip == TooltipType.BackSlotsEnabled)
            await _hints.Block(new Hint("academy.backSlotsEnabled", Object));
    }

    void Initialise(ITooltipService? tooltips, IFtueAnalyticsDataService? analytics) =>
        (_hints.Service, _analytics) = (tooltips, analytics);

    static void DrawEmptySlot(SKCanvas canvas, Vector2 size)
    {
        var rect = new SKRect(Inset, Inset, size.X - Inset, size.Y - Inset);
        using var fill = new SKPaint { IsAntialias = true, Color = Palette.Ink.WithAlpha(36) };
        canvas.DrawRoundRect(rect, Radius, Radius, fill);
        using var line = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 8, PathEffect = Dashes };
        line.Color = Palette.Chalk.WithAlpha(102);
        canvas.DrawRoundRect(rect, Radius, Radius, line);
    }

    void UpdateLayout(CardSlotModel model)
    {
        var isTarget = model.AcceptsCard || model.CanReceive || model.Receiving || model.Tooltip != null || model.TooltipRework != null;
        var isHovered = model.Placing || model.Moving || model.Receiving || model.SkillBoosting;
        if ((model.HasBall || model.Guard != null) && !isTarget)
            _mark.Show(model.IsPlayer, model.Guard);
        else
            _mark.Hidden();
        _slotFill.Enabled = !model.HideSlot && !isTarget && !_mark.Object.Active;
        // The slot learns of its card before that has landed.
        if (model.IsOccupied == _emptiness.Target > 0)
            _emptiness.To(model.IsOccupied ? 0 : 1, model.IsOccupied ? 0.6f : 0.1f, Ease.In).RunOn();
        _plus.Enabled = !model.IsOccupied;
        _slotOutline.Show(isTarget);
        _slotOutline.Object.Elevation = model.IsOccupied ? CardElevation : 0;
        _slotOutline.Fill(new Insets(model.IsOccupied ? -2 : Inset));
        _passMark.Object.Active = model is { CanReceive: true, Receiving: false };
        _slotOutline.Colour = model.CanReceive ? Palette.Chalk : model.CanSkillBoost ? Palette.BoostedOnDark : Palette.Lamp;
        _slotOutline.IsSteady = isHovered;

        // A pass is aimed at the card. Otherwise the slot always listens, so that it knows of a pointer that was here first.
        _dragTarget.Enabled = !model.CanReceive;
        if (isHovered && _hover.Target == 0 && IsLive)
            this.PostSound(AudioIds.EVENTS.UI_CARD_SLOT_HIGHLIGHT);
        if (isHovered != _hover.Target > 0)
            _hover.To(isHovered ? 1 : 0, 0.1f).RunOn();
        ShowHover(_hover.Value);
        ShowHint(model);
    }

    void ShowHover(float share)
    {
        var wash = _model is { IsOccupied: true } ? 0.16f * share : 0.22f + 0.33f * share;
        _slotHighlight.Colour = _slotOutline.Colour.WithAlpha((byte)(255 * wash));
        _slotOutline.Scaled(1 + 0.06f * share);
    }

    void ShowHint(CardSlotModel model)
    {
        _hints.Side = model.Goalkeeper ? TooltipPositioningType.Above : TooltipPositioningType.Below;
        _hints.Show(model switch
        {
            { TooltipRework: TooltipReworkType.FirstCard } => Place("academy.placeFirstCard"),
            { TooltipRework: TooltipReworkType.AdditionalCard } => Place("academy.placeAdditionalCard"),
            { TooltipRework: TooltipReworkType.StrongerAttackingCard } => Place("academy.placeStrongerCard"),
            { Tooltip: TooltipType.FirstCard } => Place("academy.placeFirstCard"),
            { Tooltip: TooltipType.AdditionalCard } => Place("academy.placeAdditionalCard"),
            { Tooltip: TooltipType.PlaceCard } when _analytics?.FtueIndex == 1 => Place("academy.placeCard"),
            { Tooltip: TooltipType.PlaceCard } => new Hint("academy.placeCard", Object),
            { Tooltip: TooltipType.PlaceFastCard } => Place("academy.placeFastCard"),
            { Tooltip: TooltipType.ReplaceCard } => new Hint("academy.replaceCard", Object, "replace_card"),
            { Tooltip: TooltipType.PlaceGoalkeeper } => new Hint("academy.placeGoalkeeper", Object, "play_goalkeeper"),
            _ => null,
        });
        if (_hints.Service is not { } tooltips || !tooltips.ShouldSendFtueEvent())
            return;
        tooltips.SendFtueEvent();
        _analytics?.FtuePlaceCardNumber += 1;
    }

    Hint Place(LocalizedString text) => new(text, Object, $"m{_analytics?.FtueIndex}_play_{_analytics?.FtuePlaceCardId}_card");

    void Drop(SceneObject item)
    {
        if (_model is not { AcceptsCard: true } model)
            return;
        this.PostSound(model.Goalkeeper ? AudioIds.EVENTS.UI_CARD_GK_CONFIRM : AudioIds.EVENTS.UI_CARD_SLOT_CONFIRM);
        model.ItemDropped?.Invoke(item);
    }
}
