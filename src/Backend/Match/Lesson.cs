using System.Security.Cryptography;
using System.Text;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>One step of a lesson.</summary>
abstract record LessonStep;

/// <summary>Points something out. The client waits for the player, the match goes on at once.</summary>
sealed record Tell(Cue Cue) : LessonStep
{
    public Tell(string stage, int team = -1, int card = -1, int slot = -1) : this(new Cue(stage, team, card, slot)) { }
}

/// <summary>Offers one move and nothing else, and waits for it.</summary>
sealed record Let(Cue Cue, MatchAction Move) : LessonStep
{
    public Let(string stage, MatchAction move, int card = -1) : this(new Cue(stage, card < 0 ? -1 : 0, card), move) { }
}

/// <summary>The opponent places a card, and pays for it. What comes next shows it.</summary>
sealed record OpponentPlaces(int Card, int Slot) : LessonStep;

sealed record OpponentPlacesGoalkeeper : LessonStep;

/// <summary>Ends the turn with its attack.</summary>
sealed record LetAttack(string? Stage = null) : LessonStep;

/// <summary>How a side stands when a lesson begins: energy, hand, pitch, and the cards to come from the deck in their order.</summary>
sealed record LessonSide(int Energy, int[] Hand, (int Card, int Slot)[] Pitch, int[] Next);

/// <summary>
/// The first moves of an academy match. They explain a few rules each; then play is free until the first goal. What the player can see for
/// himself needs no words.
/// </summary>
sealed record Lesson(LessonSide Player, LessonSide Opponent, LessonStep[] Steps)
{
    const int Left = 0, LeftBack = 1, Centre = Pitch.Centre, CentreBack = 3, Right = 4, RightBack = 5;

    string? _version;

    /// <summary>The opponent has the ball and stands before the player's goal.</summary>
    public bool IsUnderPressure { get; init; }

    /// <summary>Where the ball lies at first.</summary>
    public int BallSlot { get; init; } = Centre;

    /// <summary>The lesson begins in the fast phase.</summary>
    public bool IsFast { get; init; }

    /// <summary>The cards that both sides flip for the ball. The player's has the higher skill.</summary>
    public (int Own, int Theirs)? Flip { get; init; }

    /// <summary>
    /// Another one for every other script. A match keeps the place that it has reached in its own, which means something else in any other.
    /// </summary>
    public string Version => _version ??= Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(
        $"{Text(Player)} {Text(Opponent)} {BallSlot} {IsFast} {IsUnderPressure} {Flip} {string.Join(' ', Steps.Select(Text))}"))[..8]);

    public static Lesson Of(string stage) => All[Academy.Stages.ToList().IndexOf(stage)];

    // Cards are named by their places in the academy's two teams. A card's skill is its place modulo five, so a flip matches when
    // a card on its side of the pitch lies a multiple of five places away.
    //
    // The first lesson teaches that a column without a defender is a free way to the goal. So there is none wherever the player is to
    // do something else: a defender stands in it, or the goalkeeper covers it.
    static readonly Lesson[] All =
    [
        // Place, pass, attack; then the same again, up to the goal. Energy is hidden here, so there is no free play.
        new(new(10, [0, 1, 8, 10, 13], [(2, Left)], [5, 11]), new(5, [0, 7, 13, 18], [(9, Left)], [8]),
        [
            new Tell("matchIntro"),
            new Tell("previewCardRework", 0, 10),
            new Let("highlightFirstPlaceCardRework", new PlaceCard(10, Centre)),
            new Tell("possessionIntroRework"),
            new OpponentPlaces(13, Centre),
            new Tell("previewOpponentCardRework", 1, 13),
            new Tell("highlightFirstPassIntroRework", 0, 2),
            new Let("highlightFirstPassRework", new PassBall(2)),
            new Let("highlightFirstEndTurnRework", new Yield()),
            new LetAttack("firstAttackRework"),
            new Tell("groundGained"),
            new Let("highlightPlaceCard", new PlaceCard(11, LeftBack)),
            new Let("highlightPassStronger", new PassBall(11)),
            new Let("highlightEndTurn", new Yield()),
            new LetAttack(),
        ]),

        // The flip for the ball, energy, a flip that doesn't match, and rest.
        new(new(5, [0, 8, 11, 14], [(2, Centre)], [12, 9, 4, 6]), new(5, [0, 13, 14, 19], [(17, Right)], [6]),
        [
            new Tell("highlightEnergyRework"),
            new Tell("highlightCardCostIntroRework", 0, 11),
            new Let("highlightAddtionalPlaceCardRework", new PlaceCard(11, Left)),
            new OpponentPlaces(14, Centre),
            new OpponentPlaces(13, Left),
            new Tell("strongerDefenderRework", 1, 13),
            new Let("highlightEndTurn", new Yield()),
            new LetAttack("secondAttackRework"),
            new OpponentPlaces(19, Centre),
            new Tell("exhaustedCardIntroRework", 0, 2),
            new Let("highlightEndTurnNoActionRework", new Yield()),
            new LetAttack(),
            new Tell("freePlay"),
        ])
        {
            Flip = (4, 6),
        },

        // Moving, and a goal against a goalkeeper.
        new(new(8, [0, 1, 9, 14], [(10, Centre), (8, RightBack)], [6, 12, 17, 3]),
            new(5, [0, 7, 12], [(17, Left), (13, Centre), (15, Right)], [10, 6]),
        [
            new Tell("moveCardIntroRework", 0, 8),
            new Let("highlightMoveCardRework", new MoveCard(8, Right)),
            new Tell("ballCarrierImmovable", 0, 10),
            new Let("placeAdjacentCardRework", new PlaceCard(1, Left)),
            new Tell("passStrongerAttackingCardRework", 0, 1),
            new Let("highlightFirstPass3rdMatchRework", new PassBall(1)),
            new Let("highlightEndTurn", new Yield()),
            new LetAttack(),
            new OpponentPlacesGoalkeeper(),
            new Tell("opponentGoalkeeper"),
            new Let("highlightEndTurnNoAction3rdMatchRework", new Yield()),
            new LetAttack(),
            new Let("highlightEndTurn", new Yield()),
            new LetAttack(),
        ]),

        // The fast phase, replacing and boosting.
        new(new(8, [0, 1, 2, 3, 14], [(12, RightBack)], [8, 9]),
            new(5, [0, 7, 12], [(9, Centre), (14, Left), (17, LeftBack), (19, Right)], [5]),
        [
            new Tell("fastPhaseIntro"),
            new Tell("fastCardIntro", 0, 3),
            new Let("placeFastCard", new PlaceCard(3, Centre)),
            new LetAttack(),
            new Let("highlightReplaceCard", new PlaceCard(1, Centre)),
            new Tell("skillBoostIntro", 0, 2),
            new Let("highlightSkillBoost", new BoostSkill(1, 2)),
            new Tell("attackPenaltyExplanation", 0, 12),
            new Tell("defenderOrder", 1, 14),
            new Tell("freePlay"),
        ])
        {
            IsFast = true,
        },

        // Abilities.
        new(new(10, [0, 1, 9, 14], [(13, Left), (4, Centre), (8, Right), (6, LeftBack), (7, RightBack)], []),
            new(5, [0, 7, 12], [(13, Centre), (8, Left), (17, Right)], []),
        [
            new Tell("cardsHaveAbilities", 0, 13),
            new Tell("supportAbility", 0, 13),
            new Tell("previewFirstTouchCard", 0, 4),
            new Let("highlightPassCentre", new PassBall(4)),
            new Tell("firstTouchAbilityActivated"),
            new Let("previewActivateCard", new ActivateAbility(6, AbilityOf(6)), 6),
            new Let("selectOpponentToStun", new PickCards(RequestKind.PickActiveCards, [new(1, 8)])),
            new Let("activateAbility", new ActivateAbility(7, AbilityOf(7)), 7),
            new Let("boostBallCarrier", new PickCards(RequestKind.PickActiveCards, [new(0, 4)])),
            new Tell("freePlay"),
        ])
        {
            BallSlot = Right,
        },

        // A save, the goal kick after it, and what is different in a real match.
        new(new(5, [0, 1, 9, 14], [], [10, 4]), new(5, [0, 7, 12], [(2, Centre)], [17]),
        [
            new Tell("previewGoalkeeper", 0, MatchRules.Goalkeeper),
            new Let("highlightGoalkeeperPlaceCard", new PlaceGoalkeeper(MatchRules.Goalkeeper)),
            new Let("highlightEndTurn", new Yield()),
            new LetAttack("firstAttackGoalkeeper"),
            new Tell("backSlotsEnabled", 0, slot: CentreBack),
            new Tell("matchRules"),
        ])
        {
            IsUnderPressure = true,
        },
    ];

    static string Text(LessonSide side) =>
        $"{side.Energy} {string.Join(' ', side.Hand)} {string.Join(' ', side.Pitch)} {string.Join(' ', side.Next)}";

    /// <summary>Records write all that they hold, except lists.</summary>
    static string Text(LessonStep step) => step is Let { Move: PickCards pick } ? $"{step} {string.Join(' ', pick.Cards)}" : $"{step}";

    static string AbilityOf(int card) => Academy.HomeTeam[card].Abilities[0].Id;
}
