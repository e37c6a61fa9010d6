/*
 * Builds the view of one team from a match state: card models by index, then the hand and the
 * slots that point at those same models, then flags for what the player may do. The constructor
 * works in that order because the flag steps look cards and slots up by index and need them
 * filled. Flags combine the payload of the open request with the player's input so far.
 * ChooseAction marks what the request allows, and hands over to Place or Move for the card that
 * the player has picked up.
 */
using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Client.MatchState.Models;

/// <summary>One team of a <see cref="GameModel"/>. Flags are only set while the player has to answer.</summary>
public sealed class TeamModel
{
    public TeamModel(
        GameModel game, GameState state, GameState? lastState, int teamIndex, int playerIndex, InputState? inputState,
        LocalDataState localDataState)
    {
        Game = game;
        TeamIndex = teamIndex;
        IsPlayer = playerIndex == teamIndex;
        State = state.Teams[teamIndex];
        // The earlier state may be absent or hold fewer teams. Either gives null here, and then
        // the cards get no last state either.
        LastState = lastState?.Teams.ElementAtOrDefault(teamIndex);
        Data = state.GameContext.TeamData[teamIndex];

        Cards = new CharacterModel[State.Cards.Length];
        for (var i = 0; i < Cards.Length; i++)
        {
            var card = State.Cards[i];
            // The state has to know the id of each card, whereas an id that the local data doesn't
            // know just gives null.
            Cards[i] = new CharacterModel(this, i, IsPlayer, card, LastState?.Cards.ElementAtOrDefault(i),
                state.CharacterData[card.Id], localDataState.CardData.GetValueOrDefault(card.Id));
        }
        // The state lists the hand as indexes into Cards. Sharing the models means that a flag set
        // through Cards shows in the hand too.
        Hand = Array.ConvertAll(State.Hand, card => Cards[card]);
        ActiveCards = new SlotModel[State.ActiveCards.Length][];
        for (var x = 0; x < ActiveCards.Length; x++)
        {
            ActiveCards[x] = new SlotModel[State.ActiveCards[x].Length];
            for (var y = 0; y < ActiveCards[x].Length; y++)
            {
                var card = CardOrNone(State.ActiveCards[x][y]);
                // x is the column and y the place within it. Move reads this position later, so it
                // has to be set before the flags.
                card?.Position = new FieldPosition(new(x, y));
                ActiveCards[x][y] = new SlotModel(this, card, new(x, y));
            }
        }
        var goalkeeper = CardOrNone(State.ActiveGoalkeeper);
        goalkeeper?.Position = FieldPosition.GoalkeeperSlot();
        GoalkeeperSlot = new GoalkeeperModel(this, goalkeeper);

        // The request has to be addressed to the player, whichever team this model shows.
        // Otherwise all flags stay unset.
        if (inputState == null || state.InputRequired is not { } request || request.TeamIndex != playerIndex)
            return;
        // Picking runs for both teams, since its cards name their team; the other two requests
        // concern only the player's own. A payload that reads as null counts as empty, and another
        // type of request sets no flags.
        switch (request.Type)
        {
            case InputRequired.ChooseAction when IsPlayer:
                ChooseAction(MatchJson.Read<ChooseActionInputPayload>(request.Payload) ?? new(), inputState);
                break;
            case InputRequired.DiscardCard when IsPlayer:
                Discard(MatchJson.Read<DiscardCardInputPayload>(request.Payload) ?? new(), inputState);
                break;
            case InputRequired.PickActiveCards:
                Pick(MatchJson.Read<PickActiveCardsPayload>(request.Payload) ?? new(), inputState);
                break;
        }
    }

    public GameModel Game { get; }

    public int TeamIndex { get; }

    public bool IsPlayer { get; }

    public TeamState State { get; }

    public TeamState? LastState { get; }

    public TeamData Data { get; }

    /// <summary>By card index.</summary>
    public CharacterModel[] Cards { get; }

    public CharacterModel[] Hand { get; }

    /// <summary>Column by column.</summary>
    public SlotModel[][] ActiveCards { get; }

    public GoalkeeperModel GoalkeeperSlot { get; }

    /// <summary>
    /// While the other side has the ball: who defends a column in which nobody stands. Of the goalkeeper and the neighbours who watch the
    /// next column it is the best defender, and the goalkeeper if they are equal.
    /// </summary>
    public CharacterModel? GuardOf(int column)
    {
        // A negative ball team counts as nobody having the ball. One card standing in the column
        // is enough to need no guard.
        if (Game.State.Ball.Team < 0 || Game.State.Ball.Team == TeamIndex || ActiveCards[column].Any(static slot => slot.Card != null))
            return null;
        // For column 2 this looks at columns 1 and 3. MaxBy keeps the first of equals, so the
        // goalkeeper has to be prepended: with defence 5 he wins against a neighbour with 5, but
        // loses to one with 6. A missing goalkeeper counts as -1, and is the result, null, if no
        // neighbour qualifies.
        return ActiveCards.Where((_, x) => Math.Abs(x - column) == 1).SelectMany(static slots => slots).Select(static slot => slot.Card)
            .Where(IsGuard).Prepend(GoalkeeperSlot.Card).MaxBy(static card => card?.State.Defence.Value ?? -1);

        static bool IsGuard(CharacterModel? card) =>
            card?.Abilities.Values.Any(static ability => ability.State.Type == AbilityType.ZonalMarking) == true;
    }

    /// <summary>
    /// A negative index marks an empty place; any other has to lie within Cards.
    /// </summary>
    CharacterModel? CardOrNone(int card) => card < 0 ? null : Cards[card];

    SlotModel Slot(Position position) => ActiveCards[position.X][position.Y];

    void ChooseAction(ChooseActionInputPayload moves, InputState input)
    {
        foreach (var (card, options) in moves.PossibleDeployment)
        {
            // With card 3 being placed, only card 3 passes MayPlace; with none being placed, all
            // do.
            if (MayPlace(card))
                Cards[card].CanPlace = true;
            foreach (var option in options)
            {
                // Slots and replaceable cards are marked for every deployable card, even while one
                // is being placed. Place marks the narrower choice with CanPlace.
                Slot(option.Slot).ValidPlace = true;
                foreach (var removed in option.RemovedCards)
                    Cards[removed].ValidReplace = true;
            }
        }
        foreach (var card in moves.GoalkeepersToPlace)
            if (MayPlace(card))
                GoalkeeperSlot.ValidPlace = Cards[card].CanPlaceGoalkeeper = true;
        foreach (var (card, targets) in moves.PossibleSkillBoosts)
        {
            if (MayPlace(card))
                Cards[card].CanSkillBoost = true;
            foreach (var target in targets)
                Cards[target].ValidSkillBoost = true;
        }
        // An ability that the card's model doesn't list is skipped.
        foreach (var (card, abilities) in moves.PossibleAbilities)
            foreach (var ability in abilities)
                Cards[card].Abilities.GetValueOrDefault(ability)?.CanActivate = true;
        foreach (var card in moves.ValidReceivers)
            Cards[card].ValidReceiver = true;

        // The first matching branch wins: passing goes before placing, and placing before moving.
        // Cards are offered for moving only while there is no input at all.
        if (!input.HasInput())
        {
            foreach (var card in moves.PossibleMoves.Keys)
                Cards[card].CanMove = true;
        }
        else if (input.Passing)
        {
            foreach (var card in moves.ValidReceivers)
                Cards[card].CanReceive = true;
            if (input.ReceivingCard is { } receiver)
                Cards[receiver].Receiving = true;
        }
        else if (input.CardToPlace is { } placed)
        {
            Place(placed, moves, input);
        }
        else if (input.MovingCard is { } moving)
        {
            Move(moving, moves, input);
        }

        // While one card is being placed, the others of the hand stay where they are.
        bool MayPlace(int card) => input.CardToPlace is not { } placing || placing == card;
    }

    void Place(int card, ChooseActionInputPayload moves, InputState input)
    {
        Cards[card].Placing = true;
        if (moves.PossibleSkillBoosts.TryGetValue(card, out var targets))
        {
            foreach (var target in targets)
                Cards[target].CanBeSkillBoosted = true;
            // A boost target counts only if the request lets this card boost something.
            if (input.SkillBoostedCard is { } boosted)
                Cards[boosted].SkillBoosting = true;
        }
        if (moves.PossibleDeployment.TryGetValue(card, out var options))
        {
            foreach (var option in options)
                Slot(option.Slot).CanPlace = true;
            // Without an option for the chosen slot nothing is previewed, though the possible
            // slots stay marked.
            if (options.FirstOrDefault(option => option.Slot == input.PlacingSlot) is { } chosen)
            {
                Slot(chosen.Slot).Placing = true;
                // A chosen boost target suppresses the preview of the cards that this deployment
                // would remove.
                if (input.SkillBoostedCard == null)
                    foreach (var removed in chosen.RemovedCards)
                        Cards[removed].Removing = true;
            }
        }
        if (moves.GoalkeepersToPlace.Contains(card))
        {
            GoalkeeperSlot.CanPlace = true;
            GoalkeeperSlot.Placing = input.PlacingGoalkeeper;
        }
    }

    void Move(int card, ChooseActionInputPayload moves, InputState input)
    {
        // The general marking of movable cards is skipped once there is input, so the moving card
        // has to get CanMove here.
        Cards[card].CanMove = Cards[card].Moving = true;
        if (!moves.PossibleMoves.TryGetValue(card, out var slots))
            return;
        foreach (var slot in slots)
            Slot(slot).CanMove = true;
        if (input.MovingSlot is not { } target)
            return;
        Slot(target).Moving = true;
        // Previews a swap: if card 4 moves from (0, 1) to a slot where card 7 stands, card 7 gets
        // (0, 1) as its preview position. An empty slot needs none.
        Slot(target).Card?.PreviewPosition = Cards[card].Position;
    }

    void Discard(DiscardCardInputPayload payload, InputState input)
    {
        // Until a card is chosen, all cards in the payload can be discarded; afterwards only the
        // chosen one keeps the mark.
        foreach (var card in payload.Cards)
            if (input.CardToDiscard is not { } chosen || chosen == card)
                Cards[card].CanDiscard = true;
        // Choosing a card isn't enough; the input also has to say that the discard is under way.
        if (input is { CardToDiscard: { } discarded, Discarding: true })
            Cards[discarded].Discarding = true;
    }

    void Pick(PickActiveCardsPayload payload, InputState input)
    {
        // Both team models read the same lists, and each takes only the entries with its own
        // index.
        foreach (var (team, card) in payload.Cards)
            if (team == TeamIndex)
                Cards[card].CanBeSelected = true;
        foreach (var (team, card) in input.SelectedActiveCards)
            if (team == TeamIndex)
                Cards[card].IsSelected = true;
    }
}
