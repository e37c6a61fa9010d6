/*
 * Puts recorded game states on a pitch with two hands, either as a still picture or as a running
 * replay. Show sets the models directly, while Play moves the same views from their present models
 * to the next state, so Show has to come first. The test scenes pick a telling moment from
 * RecordedMatch and show it. Only the replay scene fills Programme, which Start then plays state
 * by state.
 */
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Match.Recorded;

/// <summary>The pitch and both hands by themselves, showing the recorded match.</summary>
sealed class PitchReplay : Component
{
    public PitchReplay()
    {
        PlayerHand.Initialise(Pitch.Grid);
        OpponentHand.Initialise(Pitch.Grid);
        // RecordedPictures searches below the object it sits on, so it is added here, above the
        // pitch and both hands. The two ink strips cover 0 to 132 and 1788 to 1920.
        this.And(new RecordedPictures()).Children(
            Pitch.Object, OpponentHand, PlayerHand,
            new Box { Colour = Palette.Ink }.At(0, 0, Stage.Width, 132),
            new Box { Colour = Palette.Ink }.At(0, 1788, Stage.Width, 132));
    }

    public PitchStage Pitch { get; } = new();

    public HandCardsContainerViewModel PlayerHand { get; } = new(isPlayer: true);

    public HandCardsContainerViewModel OpponentHand { get; } = new(isPlayer: false);

    /// <summary>What is played once the scene has started.</summary>
    IEnumerable<GameModel> Programme { get; init; } = [];

    public PitchReplay Show(GameModel game)
    {
        Pitch.Grid.Model = new CardGridModel(game);
        Pitch.Field.Model = new FieldModel(game);
        Pitch.Ball.Model = new BallModel(game);
        PlayerHand.Model = new HandCardsContainerModel(game.PlayerTeam);
        OpponentHand.Model = new HandCardsContainerModel(game.OpponentTeam);
        Pitch.Cards.Model = new PitchCardsModel(game);
        MarkBallSide(game);
        return this;
    }

    /// <summary>
    /// Runs the steps in sequence: goal, grid, field, both hands together, cards, ball. Awaiting
    /// one before starting the next keeps the changes from overlapping.
    /// </summary>
    public async Task Play(GameModel game)
    {
        // A missing LastState makes the comparison false, so 1 against 0 is a goal but 1 against
        // nothing is not.
        var scorer = game.Teams.FirstOrDefault(static team => team.State.Goals > team.LastState?.Goals);
        if (scorer != null)
        {
            await Task.WhenAll(Pitch.Ball.AnimateScoring(scorer.IsPlayer), Pitch.Field.AnimateScoring(scorer.IsPlayer));
            await Pitch.Ball.PlayGoalVfx();
        }
        await Pitch.Grid.TransitionToModel(new CardGridModel(game));
        await Pitch.Field.TransitionToModel(new FieldModel(game));
        await Task.WhenAll(
            PlayerHand.TransitionToModel(new HandCardsContainerModel(game.PlayerTeam)),
            OpponentHand.TransitionToModel(new HandCardsContainerModel(game.OpponentTeam)));
        // Started but not yet awaited, so that the ball side is marked while the cards are still
        // moving.
        var cardsArrive = Pitch.Cards.TransitionToModel(new PitchCardsModel(game) { IsScored = scorer != null });
        MarkBallSide(game);
        await cardsArrive;
        await Pitch.Ball.TransitionToModel(new BallModel(game));
        await Pitch.Ball.Arrival;
    }

    protected override void Start() => PlayProgramme().RunOn();

    [TestScene("pitch")]
    static SceneObject Midfield() => Fullest(static game => game.State.FieldPosition == 0 && new BallModel(game).CanPass);

    /// <summary>
    /// The states are rebuilt with Passing set, because the recorded input does not have it; the
    /// one with the most cards able to receive wins.
    /// </summary>
    [TestScene("pitch-pass")]
    static SceneObject Pass() => new PitchReplay().Show(RecordedMatch.All().Where(static game => new BallModel(game).CanPass)
        .Select(static game => RecordedMatch.Game(game.State, null, input: new() { Passing = true }))
        .MaxBy(static game => game.PlayerTeam.Cards.Count(static card => card.CanReceive))!);

    [TestScene("pitch-guards")]
    static SceneObject Guards() => new PitchReplay().Show(RecordedMatch.All()
        .MaxBy(static game => new CardGridModel(game).OpponentSlots.Count(static column => column.Slots[0].Guard != null))!);

    [TestScene("pitch-far-goal")]
    static SceneObject FarGoal() => Fullest(static game => game.OpponentTeam.GoalkeeperSlot.Card != null);

    [TestScene("pitch-own-goal")]
    static SceneObject OwnGoal() => Fullest(static game => game.PlayerTeam.GoalkeeperSlot.Card != null);

    [TestScene("pitch-replay")]
    static SceneObject Replay() => new PitchReplay { Programme = RecordedMatch.All() }.Show(RecordedMatch.Game(0));

    /// <summary>
    /// Among the moments that match, takes the one with the most cards on the pitch, the earliest
    /// if several tie. The recording must hold at least one match, since MaxBy returns null for
    /// none.
    /// </summary>
    static PitchReplay Fullest(Func<GameModel, bool> moment) =>
        new PitchReplay().Show(RecordedMatch.All().Where(moment).MaxBy(static game => new PitchCardsModel(game).PitchCardModels.Count)!);

    async Task PlayProgramme()
    {
        foreach (var game in Programme)
        {
            await Play(game);
            await Runtime.Frames.Delay(0.3, Destroyed);
        }
    }

    /// <summary>
    /// The cards all get the same flag, whichever side they belong to: true when the ball's team is
    /// the player's index.
    /// </summary>
    void MarkBallSide(GameModel game)
    {
        foreach (var card in Pitch.Cards.GetCards())
            card.HighlightState(game.State.Ball.Team == game.PlayerIndex);
    }
}
