/*
 * Lays out both teams' slots and tells the ball and the cards where to go on the pitch. The
 * constructor builds one TeamTransforms for each side, and the locator methods read from it
 * through Of. A new grid model arrives through Model or TransitionToModel, and both use Arrange to
 * match slot models to the fixed slots by index and to switch surplus slots off. MakeRoom shifts
 * the back rows apart from this, without touching the models.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using static Fieldmark.Game.Match.Pitch.PitchLayout;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>The slots of both teams, and the places to which their cards leave.</summary>
public sealed class CardGridViewModel : Component, IAnimatedViewModel<CardGridModel?>, ISlotLocator
{
    /// <summary>
    /// How far a back row moves out at a share of 1, in the units of the row positions.
    /// </summary>
    const float MostSpread = 20;

    /// <summary>The front row first.</summary>
    static readonly float[] Columns = [536, 780, 1024], PlayerRows = [1082, 1362], OpponentRows = [738, 456];

    readonly TeamTransforms _player, _opponent;
    readonly SceneObject _midfield = new SceneObject("Midfield").AtPoint(Middle, Halfway - 12);
    CardGridModel? _model;

    /// <param name="stage">Takes the places that lie flat on the stage.</param>
    public CardGridViewModel(SceneObject stage, Turf turf)
    {
        _player = Side(isPlayer: true, PlayerRows, goalkeeper: HalfLength - 356, panel: 1854, hand: 1600, turf.PlayerGoal);
        _opponent = Side(isPlayer: false, OpponentRows, goalkeeper: 104 - HalfLength, panel: 66, hand: 100, turf.OpponentGoal);
        this.AtPoint(0, 0).Children(_midfield);

        // Field slots hang on the grid's own object, the goalkeeper's on the turf, and the card
        // piles on the stage. Comparing y with rows[0] is exact, since y comes from that same
        // array.
        TeamTransforms Side(bool isPlayer, float[] rows, float goalkeeper, float panel, float hand, Goal goal) => new(
            Array.ConvertAll(Columns, x => Array.ConvertAll(rows, y => Slot(Object, x, y, Ball(isPlayer, isFront: y == rows[0])))),
            // A goalkeeper stays in his goal when play moves away from it.
            GoalkeeperSlot: Slot(turf, -CardWidth / 2, goalkeeper, Ball(isPlayer, isFront: true)),
            DiscardTransform: stage.Add(new SceneObject("Discard pile").AtPoint(706, panel)),
            PreDiscardTransform: stage.Add(new SceneObject("Reveal").AtPoint(540, isPlayer ? 960 : 560)),
            RecallTransform: stage.Add(new SceneObject("Recall").AtPoint(540, hand)),
            goal);
    }

    public CardGridModel? Model
    {
        get => _model;
        set
        {
            _model = value;
            if (value != null)
                foreach (var (slot, model) in Arrange(value))
                    slot.Model = model;
        }
    }

    /// <summary>Makes room for a button below each card: the back rows move out, and the ball aside.</summary>
    /// <param name="share">1 for all the way.</param>
    public void MakeRoom(float share)
    {
        // Index 1 is the back row, so each column needs two slots. Places are reckoned from the
        // constants and not from where the slots are now, so repeated calls don't add up: a share
        // of 0.5 puts the rows at 1372 and 446.
        foreach (var (mine, theirs) in _player.Grid.Zip(_opponent.Grid))
        {
            mine[1].Object.Corner = new Vector2(mine[1].Object.Corner.X, PlayerRows[1] + MostSpread * share);
            theirs[1].Object.Corner = new Vector2(theirs[1].Object.Corner.X, OpponentRows[1] - MostSpread * share);
            foreach (var slot in mine.Concat(theirs))
                slot.MakeRoom(share);
        }
    }

    public Task TransitionToModel(CardGridModel? newModel)
    {
        if (newModel == null)
            return Task.CompletedTask;
        // Written to the field, as the property would hand the slots their models here and the
        // transition would do so again.
        _model = newModel;
        return Task.WhenAll(Arrange(newModel).Select(static pair => pair.Slot.TransitionToModel(pair.Model)));
    }

    /// <summary>
    /// Null for a column or row outside the grid, negative ones included. A slot that Arrange has
    /// switched off is still returned.
    /// </summary>
    public ISlotPositions? GetSlot(bool player, Position position) =>
        Of(player).Grid.ElementAtOrDefault(position.X)?.ElementAtOrDefault(position.Y);

    public ISlotPositions? GetSlot(bool player, FieldPosition position) =>
        position.Goalkeeper ? GetGoalkeeperSlot(player) : GetSlot(player, position.Position);

    public ISlotPositions GetGoalkeeperSlot(bool player) => Of(player).GoalkeeperSlot;

    public SceneObject GetDiscardTransform(bool player) => Of(player).DiscardTransform;

    public SceneObject GetPreDiscardTransform(bool player) => Of(player).PreDiscardTransform;

    public SceneObject GetRecallTransform(bool player) => Of(player).RecallTransform;

    public SceneObject GetMidfieldTransform() => _midfield;

    /// <summary>
    /// Draws a new random number at each call, so keep the result when one shot needs the same
    /// point twice.
    /// </summary>
    public Vector3 GetGoalPosition(bool player) => Of(player).Goal.PointInNet(Random.Shared.NextSingle());

    TeamTransforms Of(bool player) => player ? _player : _opponent;

    /// <summary>
    /// In the back row the ball lies small at the footballer's shoulder, below the signs: before him it would hide the card in front.
    /// </summary>
    static (Vector2 Place, float Scale) Ball(bool isPlayer, bool isFront) =>
        isFront ? (new(CardWidth / 2, isPlayer ? -36 : CardHeight + 52), 1) : (new(40, 152), 0.66f);

    static CardSlotViewModel Slot(SceneObject parent, float x, float y, (Vector2 Place, float Scale) ball)
    {
        var slot = new CardSlotViewModel(ball).At(x, y, CardWidth, CardHeight);
        parent.Add(slot);
        return slot;
    }

    /// <summary>Pairs the slots with their models, and hides those that have none.</summary>
    List<(CardSlotViewModel Slot, CardSlotModel Model)> Arrange(CardGridModel model)
    {
        List<(CardSlotViewModel, CardSlotModel)> pairs = [];
        Pair(_player.Grid, model.PlayerSlots);
        Pair(_opponent.Grid, model.OpponentSlots);
        // The goalkeepers' slots skip Pair, so they are never switched off here; HideSlot in their
        // model governs the empty look instead.
        return [.. pairs, (_player.GoalkeeperSlot, model.PlayerGoalkeeper), (_opponent.GoalkeeperSlot, model.OpponentGoalkeeper)];

        void Pair(CardSlotViewModel[][] grid, IReadOnlyList<CardGridModel.CardColumnModel> columns)
        {
            // Columns beyond the grid are logged and then ignored, because the loop below walks
            // the grid and not the models.
            if (columns.Count > grid.Length)
                Runtime.Log.Error("Too many columns in grid model", Object);
            foreach (var (x, slots) in grid.Index())
            {
                // A column without a model counts as empty, so that its slots are switched off and
                // don't linger.
                var models = columns.ElementAtOrDefault(x)?.Slots ?? [];
                if (models.Count > slots.Length)
                    Runtime.Log.Error("Too many rows in grid model", Object);
                // With one model in a column of two, slot 0 stays and slot 1 is switched off.
                foreach (var (y, slot) in slots.Index())
                    slot.Object.Active = y < models.Count;
                // Zip ends with the shorter list: surplus models are dropped, and a slot that was
                // switched off keeps the model it had.
                pairs.AddRange(slots.Zip(models));
            }
        }
    }

    /// <param name="Grid">Column by column, the front row first.</param>
    sealed record TeamTransforms(
        CardSlotViewModel[][] Grid,
        CardSlotViewModel GoalkeeperSlot,
        SceneObject DiscardTransform,
        SceneObject PreDiscardTransform,
        SceneObject RecallTransform,
        Goal Goal);
}
