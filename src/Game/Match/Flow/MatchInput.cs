/*
 * Turns drags, holds, picks and open questions into the InputState that a match model is built
 * from, and turns drops and clicks on that model into calls on MatchActions. Begin must run first,
 * as it supplies the actions and the changed callback. For each state, For gives the input for the
 * model, and Wire then binds the model's handlers to the request of that state. A handler that
 * alters what is held here calls the callback, so that For is read anew. Prepare withdraws
 * questions and close-ups that an arriving state has overtaken.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState;
using Fieldmark.Engine.Dragging;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Match.Prompts;

namespace Fieldmark.Game.Match.Flow;

/// <summary>Knows what the player is in the middle of, and turns his drops and presses into actions, after a question if need be.</summary>
public sealed class MatchInput : Component
{
    IItemDragService _itemDragService = null!;
    MatchActions _actions = null!;
    Action _changed = null!;
    IDisposable? _dragging;
    /// <summary>
    /// Kept as scene objects, not as models: WithDrag looks up the models at each reading, and so
    /// sees them as they are then.
    /// </summary>
    SceneObject? _dragged, _hovered;
    int _playerIndex;
    GameMode _mode;
    /// <summary>
    /// The hold on the ball is kept here because the ball's model is replaced with the next state,
    /// while the hold may go on.
    /// </summary>
    bool _isBallHeld, _isCupLocked;

    /// <summary>The newest state on its way to the screen. Controls of an older one open cards as they are now.</summary>
    GameModel? _game;

    /// <summary>The cards picked so far, and for which request.</summary>
    InputState _picks = new();

    /// <summary>The card that waits for the player to say that he really discards it.</summary>
    int? _confirmDiscardCard;

    /// <summary>Takes back the dropped card that the player is being asked about.</summary>
    Action? _cancelDrop;

    public required MatchCardDetail Detail { get; init; }

    public required SurrenderConfirmationScreenViewModel SurrenderConfirmationScreen { get; init; }

    public required PlayCardChoiceViewModel PlayCardScreen { get; init; }

    public required DiscardConfirmationScreenViewModel DiscardConfirmationScreen { get; init; }

    public required RemarkViewModel Remark { get; init; }

    void Initialise(IItemDragService itemDragService, IFrontendService frontend)
    {
        _itemDragService = itemDragService;
        // A missing status counts as not locked.
        frontend.OnCompetitiveLockStatusChanged.Subscribe(status => _isCupLocked = status is { IsLocked: true }, Destroyed);
    }

    /// <param name="changed">Called whenever <see cref="For"/> would answer something else.</param>
    internal void Begin(MatchActions actions, int playerIndex, GameMode mode, Action changed)
    {
        (_actions, _playerIndex, _mode, _changed) = (actions, playerIndex, mode, changed);
        Detail.Actions = actions;
        // CombineLatest stays silent until both sources have given a value. Equal pairs are
        // dropped, so a drag that stays over the same object doesn't ask for a new model.
        _dragging = _itemDragService.DraggedItem.CombineLatest(_itemDragService.HoveredItem).DistinctUntilChanged().Subscribe(drag =>
        {
            (_dragged, _hovered) = drag;
            changed();
        });
    }

    /// <inheritdoc cref="MatchActions.IsOpen"/>
    public bool IsOpen(string? id) => _actions?.IsOpen(id) == true;

    /// <summary>The input to show with a state: a drag outlives requests, picks belong to theirs.</summary>
    public InputState For(GameState state) => WithDrag(PicksFor(OwnRequest(state)));

    /// <summary>Closes what a state that is about to be shown makes pointless, or would be hidden by.</summary>
    public void Prepare(GameState state, GameState last)
    {
        // Compares only requests to this player. From his request "a" to one for the opponent is
        // "a" to null, which counts as a change, while a new state with the same request leaves
        // his question open.
        var isAskedAnew = OwnRequest(state) != OwnRequest(last);
        if (isAskedAnew)
            _cancelDrop?.Invoke();
        // A moment is new if the last state didn't have it yet. It closes the close-up and the
        // remark even when the request has stayed the same.
        var isMoment = state.Moments.Except(last.Moments).Any();
        if (isAskedAnew || isMoment)
            Detail.Hide();
        if (isMoment)
            Remark.Hide();
        // The end of the match closes the close-up and the surrender question, whether or not the
        // request has changed.
        if (state.EndState == null)
            return;
        Detail.Hide();
        SurrenderConfirmationScreen.Hidden();
    }

    /// <summary>Gives every control of the model what it does.</summary>
    public void Wire(MatchScreenModel model, GameModel game)
    {
        // The handlers below capture this id, so a click on an older model still answers the
        // request which that model showed, not a newer one. It is null when the player isn't
        // asked.
        var id = OwnRequest(game.State);
        _game = game;
        model.TurnControlsModel.SurrenderClicked = model.ActiveCardSelectionModel.SurrenderClicked =
            () => AskToSurrender(game.OpponentTeam.Data.Name, _actions.Concede);
        model.TurnControlsModel.YieldClicked = () => _actions.Yield(id);
        model.BallModel.Held = isHeld =>
        {
            _isBallHeld = isHeld;
            _changed();
        };
        model.DiscardZoneModel.ItemDropped = item => DropOnDiscardZone(id, item);
        // Skipping does nothing while a discardable card is being dragged or the question about
        // one is open, as CardToDiscard is set in both cases.
        model.DiscardSelectionModel.SkipClicked = () =>
        {
            if (For(game.State).CardToDiscard == null)
                _actions.SkipDiscard(id);
        };
        model.ActiveCardSelectionModel.ConfirmClicked = () => _actions.PickActiveCards(id, PicksFor(id).SelectedActiveCards);
        model.PickCardsSelectionModel.ConfirmClicked = () => _actions.PickSelectionCards(id, PicksFor(id).SelectedCardsFromSelection);
        foreach (var offered in model.PickCardsSelectionModel.SelectionCardContainerModel.Models!)
            offered.OnPressed = () => ToggleOffered(id, offered.CardReference);

        foreach (var card in model.PitchCardsModel.PitchCardModels.Values)
        {
            var team = card.IsPlayerCard ? game.PlayerTeam : game.OpponentTeam;
            card.InfoClicked = () => ShowDetail(team.TeamIndex, card.CardIndex);
            card.Selected = () => ToggleOnPitch(id, new CardReference(team.TeamIndex, card.CardIndex));
            if (card.IsPlayerCard)
                card.ItemDropped = _ => _actions.PassBall(id, card.CardIndex, card.Position);
        }
        foreach (var slot in model.GridModel.PlayerSlots.SelectMany(static column => column.Slots))
            slot.ItemDropped = item => DropOnSlot(id, slot, item);
        model.GridModel.PlayerGoalkeeper.ItemDropped = item => DropInGoal(id, item);
        foreach (var (card, _) in model.PlayerHandModel.CardModels)
            card.ShowDetail = () => ShowDetail(_playerIndex, card.CardIndex);
        WireRefusals(model, game);
    }

    /// <summary>
    /// Reads the newest game at the time of the click, both for the card and for the request. Wire
    /// has set the game before any of these handlers can run.
    /// </summary>
    void ShowDetail(int team, int card) => Detail.Show(_game!.Teams[team], card, OwnRequest(_game.State));

    /// <summary>The server has refused what the client took for possible: the match had moved on.</summary>
    public void ExplainRefusal(string errorCode) => Remark.Say($"errors.{errorCode}.description", place: null);

    /// <summary>Whatever glides back is followed by the rule that sent it.</summary>
    void WireRefusals(MatchScreenModel model, GameModel game)
    {
        foreach (var (card, _) in model.PlayerHandModel.CardModels)
            card.Refused = (home, over) =>
            {
                // Without a slot under the card the place is null and the last argument is true.
                // That argument is false only over a slot of the opponent.
                var slot = SlotOf(over);
                Tell(Refusals.OfPlaying(game.PlayerTeam.Cards[card.CardIndex], PlaceOf(slot), slot is not { IsPlayer: false }), home);
            };
        var isPicking = game.State.InputRequired?.Type != InputRequired.ChooseAction;
        model.TurnControlsModel.YieldRefused = button => Explain(isPicking ? Refusal.PickFirst : Refusal.FollowLesson, button);
        model.TurnControlsModel.SurrenderRefused = button => Explain(Refusal.FinishLesson, button);
        model.PlayerPanelModel.Explain = model.OpponentPanelModel.Explain = model.TurnControlsModel.Explain =
            (text, sign) => Remark.Say(text, sign.StageRect);
        foreach (var card in model.PitchCardsModel.PitchCardModels.Values.Where(static card => card.IsPlayerCard))
            card.Refused = (home, over) =>
            {
                // A slot of the opponent is treated like no slot at all: both give null.
                var slot = SlotOf(over) is { IsPlayer: true } own ? PlaceOf(own)?.Position : null;
                Tell(Refusals.OfMoving(game.PlayerTeam.Cards[card.CardIndex], slot), home);
            };
        model.BallModel.Refused = over =>
        {
            // A ball let go anywhere but over a pitch card gets no remark. The remark points at
            // the receiving card, not at the ball.
            if (over?.GetInParents<PitchCardViewModel>() is { Model: { } receiver } card)
                Tell(Refusals.OfPassing((receiver.IsPlayerCard ? game.PlayerTeam : game.OpponentTeam).Cards[receiver.CardIndex]), card);
        };

        // While his last move is on its way the next one only comes too early: it is still his turn.
        void Tell(Refusal? refusal, SceneObject about) => Explain(model.TurnControlsModel.HasActed ? null : refusal, about);
    }

    static CardSlotModel? SlotOf(SceneObject? over) => over?.GetInParents<CardSlotViewModel>()?.Model;

    static FieldPosition? PlaceOf(CardSlotModel? slot) => slot switch
    {
        null => null,
        { Goalkeeper: true } => FieldPosition.GoalkeeperSlot(),
        _ => new FieldPosition(slot.Position),
    };

    /// <summary>
    /// Null means that there is nothing to explain. The rule's name becomes the end of the text
    /// key, so renaming a rule needs its text renamed too.
    /// </summary>
    void Explain(Refusal? refusal, SceneObject about)
    {
        if (refusal is { } rule)
            Remark.Say($"refused.{rule}", about.StageRect);
    }

    protected override void Update()
    {
        if (Runtime.Input.WasPressed("Escape"))
            Detail.View.Close();
    }

    /// <summary>
    /// The subscription is null if the component goes before Begin has run.
    /// </summary>
    protected override void OnDestroy() => _dragging?.Dispose();

    /// <summary>
    /// A request to the opponent gives null, just as no request does, so callers needn't tell the
    /// two apart.
    /// </summary>
    string? OwnRequest(GameState state) => state.InputRequired is { } request && request.TeamIndex == _playerIndex ? request.Id : null;

    /// <summary>
    /// Picks expire by comparison, not by being cleared: those made for request "a" stay in the
    /// field, but asking for "b" gives an empty state with the id "b".
    /// </summary>
    InputState PicksFor(string? id) => _picks.Id == id ? _picks : new InputState { Id = id };

    /// <summary>
    /// Starts a fresh state that carries over the pitch picks alone, so picks among offered cards
    /// are lost here, and the other way round in ToggleOffered.
    /// </summary>
    void ToggleOnPitch(string? id, CardReference card)
    {
        _picks = new InputState { Id = id, SelectedActiveCards = Toggled(PicksFor(id).SelectedActiveCards, card) };
        _changed();
    }

    void ToggleOffered(string? id, CardReference card)
    {
        _picks = new InputState { Id = id, SelectedCardsFromSelection = Toggled(PicksFor(id).SelectedCardsFromSelection, card) };
        _changed();
    }

    /// <summary>
    /// Builds a new array and leaves the old one as it was, since a state already handed out may
    /// still hold it. A and B toggled with B gives A; toggled with C it gives A, B, C, in the order
    /// of picking.
    /// </summary>
    static CardReference[] Toggled(IReadOnlyList<CardReference> cards, CardReference card) =>
        cards.Contains(card) ? [.. cards.Where(other => other != card)] : [.. cards, card];

    /// <summary>
    /// The first case that fits wins: an open discard question, then a card from the hand, then the
    /// ball, then a card on the pitch. With none of them the picks are returned unchanged.
    /// </summary>
    InputState WithDrag(InputState input)
    {
        // The drag is over by now, so without this the card would look as if it were no longer
        // being discarded while the player is still thinking.
        if (_confirmDiscardCard != null)
            return input with { CardToDiscard = _confirmDiscardCard, Discarding = true };
        var slot = _hovered?.GetInParents<CardSlotViewModel>()?.Model;
        if (HandCard(_dragged)?.Model is { } held)
        {
            // A card that can be discarded is never shown as being placed. CardToDiscard is set as
            // soon as it is dragged, Discarding only while it is over the zone.
            if (held.CanDiscard)
                return input with { CardToDiscard = held.CardIndex, Discarding = _hovered?.Get<DiscardZoneViewModel>() != null };
            // Over the goal only PlacingGoalkeeper is set, and PlacingSlot stays null. The boosted
            // card is taken from the slot even if nothing can be placed there, because a boost
            // alone is a valid drop.
            return input with
            {
                CardToPlace = held.CardIndex,
                PlacingGoalkeeper = slot is { Goalkeeper: true },
                PlacingSlot = slot is { Goalkeeper: false, CanPlace: true } ? slot.Position : null,
                SkillBoostedCard = slot?.SkillBoostCard,
            };
        }
        // A held ball counts as passing before it is moved. The receiver stays null until a pitch
        // card is under it.
        if (_isBallHeld || _dragged?.Get<BallViewModel>() != null)
            return input with { Passing = true, ReceivingCard = PitchCard(_hovered)?.Model?.CardIndex };
        if (PitchCard(_dragged)?.Model is { } moved)
            return input with { MovingCard = moved.CardIndex, MovingSlot = slot is { CanMove: true } ? slot.Position : null };
        return input;
    }

    static HandCardViewModel? HandCard(SceneObject? item) => item?.Get<HandCardViewModel>();

    static PitchCardViewModel? PitchCard(SceneObject? item) => item?.Get<PitchCardViewModel>();

    /// <summary>
    /// Callers have already matched the card's model as not null; a card without a second name
    /// gives an empty text.
    /// </summary>
    static string NameOf(HandCardViewModel card) => card.Model!.CardModel.DetailsModel.SecondName ?? "";

    void DropOnSlot(string? id, CardSlotModel slot, SceneObject item)
    {
        // Returning here leaves the drag's own return alone, so a card dropped for a request that
        // is no longer open goes back by itself.
        if (!IsOpen(id))
            return;
        // Of a hand card's drop, the slot decides the meaning: CanPlace alone places it, a boost
        // target alone boosts that card, and both together make the player choose. Where neither
        // holds, nothing is called.
        if (PitchCard(item) is { Model: { CanMove: true } moved } onPitch)
        {
            onPitch.CancelDragReturn();
            _actions.MoveCard(id, moved.CardIndex, slot.Position, moved.Position);
        }
        else if (HandCard(item) is { Model: { } card } view && (slot.CanPlace || slot.SkillBoostCard != null))
        {
            view.CancelDragReturn();
            if (slot.SkillBoostCard is not { } target)
                _actions.PlaceCard(id, card.CardIndex, slot.Position);
            else if (!slot.CanPlace)
                _actions.SkillBoost(id, target, card.CardIndex);
            else
                AskHowToPlay(view,
                    place: () => _actions.PlaceCard(id, card.CardIndex, slot.Position),
                    boost: () => _actions.SkillBoost(id, target, card.CardIndex));
        }
    }

    void DropInGoal(string? id, SceneObject item)
    {
        // Here the action comes first, and its result decides: the return is cancelled only if the
        // goalkeeper was accepted, so a refused one glides back without a Reset.
        if (HandCard(item) is { Model: { CanPlaceGoalkeeper: true } card } view && _actions.PlaceGoalkeeper(id, card.CardIndex))
            view.CancelDragReturn();
    }

    void DropOnDiscardZone(string? id, SceneObject item)
    {
        if (!IsOpen(id) || HandCard(item) is not { Model: { CanDiscard: true } card } view)
            return;
        view.CancelDragReturn();
        // Keeps WithDrag showing the discard until the answer clears it. Cancelling the return
        // first leaves the card where it was dropped meanwhile.
        _confirmDiscardCard = card.CardIndex;
        var answer = AskAbout(view, DiscardConfirmationScreen);
        DiscardConfirmationScreen.Model = new DiscardConfirmationScreenModel
        {
            CardName = NameOf(view),
            Confirm = () => answer(() => _actions.DiscardCard(id, card.CardIndex)),
            Cancel = _cancelDrop,
        };
    }

    void AskHowToPlay(HandCardViewModel card, Func<bool> place, Func<bool> boost)
    {
        // Must come before the model is built, because it sets the _cancelDrop that the model
        // takes as its Cancel.
        var answer = AskAbout(card, PlayCardScreen);
        PlayCardScreen.Model = new PlayCardChoiceModel
        {
            CardName = NameOf(card),
            Energy = card.Model!.CardModel.DetailsModel.Cost.Value,
            PlaceCard = () => answer(place),
            SkillBoost = () => answer(boost),
            Cancel = _cancelDrop,
        };
    }

    /// <summary>Opens a question about a dropped card, and answers what closes it: the card goes home unless an action takes it.</summary>
    Action<Func<bool>> AskAbout(HandCardViewModel card, SceneObject question)
    {
        // Only one question can be taken back at a time, as the field holds a single callback.
        // Cancelling is an answer whose action fails, so both ways share the same clean-up.
        question.Active = true;
        _cancelDrop = () => Answer(static () => false);
        return Answer;

        // The fields are cleared before the action runs, so whatever it sets off already finds the
        // question closed and can't cancel it again. An action that returns false sends the card
        // home; either way the input is read anew.
        void Answer(Func<bool> action)
        {
            (_cancelDrop, _confirmDiscardCard, question.Active) = (null, null, false);
            if (!action())
                card.Reset();
            _changed();
        }
    }

    public void AskToSurrender(string opponentName, Action giveUp)
    {
        // The caller chooses what giving up means: Wire passes the concession, the loader its own
        // way out during a lost connection. That can happen before the first model is wired, when
        // there is no game yet and 3 goals are shown.
        SurrenderConfirmationScreen.Model = new SurrenderConfirmationScreenModel
        {
            OpponentName = opponentName,
            Mode = _mode,
            MaxGoals = _game?.State.MaxGoals ?? 3,
            IsCupLocked = _isCupLocked,
            Confirm = () =>
            {
                SurrenderConfirmationScreen.Hidden();
                giveUp();
            },
            Cancel = () => SurrenderConfirmationScreen.Hidden(),
        };
        SurrenderConfirmationScreen.Object.Active = true;
    }
}
