/*
 * Plays a match along the steps of a scripted lesson, then hands it to the ordinary turn code.
 * SetUpLesson lays out both sides, StartLesson gives out the ball and opens the first phase, and
 * Teach runs steps until one waits for the player or starts an attack. The match keeps the index
 * of the next step, which turns negative when the script is over. Until then StartTurn,
 * AskForAction and EndPhase lead back to Teach.
 */
namespace Fieldmark.Backend.Match;

// Lessons: a match that follows a script until its rules are explained.
sealed partial class Referee
{
    bool IsTeaching => match.Lesson >= 0;

    void SetUpLesson(Lesson lesson)
    {
        (match.Lesson, match.LessonVersion) = (0, lesson.Version);
        match.CanSurrender = match.Setup.IsRepeated;
        match.MaxGoals = 1;
        // Attacks won by team 1 lower the position, so the negative end lies before the player's
        // goal.
        match.FieldPosition = lesson.IsUnderPressure ? -MatchRules.FieldHalfLength : 0;
        SetUp(match.Teams[0], lesson.Player);
        SetUp(match.Teams[1], lesson.Opponent);

        void SetUp(TeamState side, LessonSide wanted)
        {
            side.Energy = wanted.Energy;
            foreach (var (card, slot) in wanted.Pitch)
                side.Slots[slot] = card;
            side.Hand.Clear();
            side.Hand.AddRange(wanted.Hand);
            int[] placed = [.. wanted.Hand, .. side.Slots, .. wanted.Next];
            // A card that stayed here as well would be in play twice.
            side.Deck.RemoveAll(card => placed.Contains(card));
            match.Shuffle(side.Deck);
            // The top of the deck is its end: with 4 and 9 as next cards it ends in 9, 4, and 4 is
            // drawn first.
            side.Deck.AddRange(wanted.Next.Reverse());
        }
    }

    void StartLesson(Lesson lesson)
    {
        var team = lesson.IsUnderPressure ? 1 : 0;
        match.Period = new(NextId(), Period.FirstHalf);
        match.KickOffTeam = team;
        match.Ball = new(team, lesson.BallSlot, BallMovement.Reset);
        if (lesson.Flip is var (own, theirs))
        {
            ShowFlip([own, theirs], winner: 0, toss: -1);
            match.Cue = new("possessionFlip");
        }
        Publish(lesson.Flip is null ? Seconds.Banner : Seconds.PossessionFlip);
        // Opened without Refresh, so the first move is made with just the scripted hand and
        // energy.
        match.Phase = new(NextId(), 0, lesson.IsFast, lesson.IsUnderPressure);
        Teach();
    }

    /// <summary>Goes on with the lesson up to the next move that the player has to make, and after the last step with free play.</summary>
    void Teach()
    {
        var steps = Lesson.Of(match.Setup.AcademyStage!).Steps;
        // A request to pick cards has no moves and stays, since the PickCards step builds on it.
        if (match.Request?.Moves is not null)
            match.Request = null;
        while (match.Lesson < steps.Length)
        {
            // Counted on before the step runs, because Attack re-enters Teach through EndTurn and
            // StartTurn and would otherwise repeat itself.
            switch (steps[match.Lesson++])
            {
                case Tell tell:
                    match.Cue = tell.Cue;
                    Publish(Seconds.Banner);
                    break;
                case OpponentPlaces places:
                    Pay(places.Card);
                    match.Teams[1].Hand.Remove(places.Card);
                    match.Teams[1].Slots[places.Slot] = places.Card;
                    break;
                case OpponentPlacesGoalkeeper:
                    Pay(MatchRules.Goalkeeper);
                    match.Teams[1].Hand.Remove(MatchRules.Goalkeeper);
                    match.Teams[1].Goalkeeper = MatchRules.Goalkeeper;
                    break;
                case LetAttack attack:
                    match.Cue = attack.Stage is null ? null : new(attack.Stage);
                    // The opponent has no phase of his own in which he would get his energy for the next turn.
                    if (steps.Skip(match.Lesson).Any(step => step is LetAttack))
                        match.Teams[1].Energy += MatchRules.EnergyPerTurn;
                    Attack();
                    return;
                case Let { Move: PickCards pick } let:
                    match.Cue = let.Cue;
                    match.Request = match.Request! with { Cards = pick.Cards };
                    Publish(Seconds.Banner);
                    return;
                case Let let:
                    // Attack clears the phase, so the first move after it brings a card and
                    // energy, and later ones in that phase don't.
                    if (match.Phase is null)
                        Refresh(0);
                    match.Cue = let.Cue;
                    match.Request = NewRequest(0, RequestKind.ChooseAction) with { Moves = Moves.Of(match, 0).Only(let.Move) };
                    Publish(Seconds.Other);
                    return;
            }
        }
        // Has to come first: while the lesson counts as running, both calls below would lead
        // straight back here.
        EndLesson();
        if (match.Phase is null)
            StartTurn();
        else
            AskForAction();

        void Pay(int card) => match.Teams[1].Energy -= match.Card(1, card).Printed.Cost;
    }

    void EndLesson()
    {
        match.Lesson = -1;
        match.Cue = null;
        match.CanSurrender = true;
    }
}
