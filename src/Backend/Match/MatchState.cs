using Fieldmark.Backend.World;
using System.Text.Json.Serialization;

namespace Fieldmark.Backend.Match;

/// <summary>How the ball came to where it lies.</summary>
public enum BallMovement
{
    Reset,
    PossessionFlip,
    Pass,
    Recover,
    Tackle,
}

public enum Period
{
    FirstHalf,
    HalfTime,
    SecondHalf,
    InjuryTime,
}

public enum SkippedAttack
{
    Undefended,
    AttackerExhausted,
    LooseBall,
}

/// <summary>Who has the ball, on which of his slots; team -1 when nobody has it.</summary>
public readonly record struct Ball(int Team, int Slot, BallMovement Movement);

/// <summary>A phase of a turn. A fast phase ends after one action.</summary>
public sealed record Phase(string Id, int Team, bool Fast, bool CanPlayGoalkeeper);

// Clients show these once, by their ids.
public sealed record PeriodEvent(string Id, Period Period);
public sealed record CardEvent(string Id, int Card);

public sealed record AbilityEvent(int Team, int Card, CardAbility Ability);
public sealed record Flip(int Card, int Matching, int BonusBoost);
public sealed record Duellist(int Card, Flip[] Flips, int Total);
/// <param name="InNewWeek">A match of the cup that began in an earlier week than the one it counts for.</param>
public sealed record Result(int WinningTeam, bool Conceded, bool InNewWeek = false);

/// <summary>What a lesson points at: a card, or a slot when <c>Card</c> is -1, or nothing when <c>Team</c> is -1.</summary>
public sealed record Cue(string Stage, int Team = -1, int Card = -1, int Slot = -1);

/// <summary>
/// What happened to a card since it came on the pitch; a card that leaves it starts afresh. Nothing has happened to most, so only what
/// did is written down.
/// </summary>
public record struct CardState
{
    const JsonIgnoreCondition Nothing = JsonIgnoreCondition.WhenWritingDefault;

    [JsonIgnore(Condition = Nothing)] public int Exhaustion { get; set; }
    [JsonIgnore(Condition = Nothing)] public int ExtraAttack { get; set; }
    [JsonIgnore(Condition = Nothing)] public int Used { get; set; }
    [JsonIgnore(Condition = Nothing)] public bool Stunned { get; set; }
    [JsonIgnore(Condition = Nothing)] public string? BoostId { get; set; }
    [JsonIgnore(Condition = Nothing)] public int BoostCard { get; set; }
}

/// <summary>An ability that waits for its turn to take effect.</summary>
public readonly record struct Trigger(int Card, int Ability);

/// <summary>One side of a running match. Cards are named by their place in the team's deck list.</summary>
public sealed class TeamState
{
    public int Goals { get; set; }
    public int Energy { get; set; } = MatchRules.OpeningEnergy;
    public int Strikes { get; set; }

    /// <summary>The cards to draw; the last one is on top.</summary>
    public List<int> Deck { get; set; } = [];

    /// <summary>Always in rising order, so that it does not tell when a card was drawn.</summary>
    public List<int> Hand { get; set; } = [];

    public List<int> DiscardPile { get; set; } = [];

    /// <summary>The card on each slot, -1 on an empty one.</summary>
    public int[] Slots { get; set; } = [-1, -1, -1, -1, -1, -1];

    public int Goalkeeper { get; set; } = -1;
    public CardState[] Cards { get; set; } = [];
    public CardEvent? ForcedDiscard { get; set; }
    public CardEvent? SilentDiscard { get; set; }

    /// <summary>How long this side's player has been shown events since he last acted; his answer time is longer by it.</summary>
    public int SecondsShown { get; set; }

    /// <summary>This side's player let his time run out while a person waited, and hasn't moved since.</summary>
    public bool IsOverdue { get; set; }

    /// <summary>This side's player has answered at least once.</summary>
    public bool HasMoved { get; set; }

    /// <summary>How often each <see cref="Feat"/> was done, for the player's challenges.</summary>
    public int[] Feats { get; set; } = new int[Enum.GetValues<Feat>().Length];

    /// <summary>Duels won since the last one lost.</summary>
    public int DuelRun { get; set; }

    public bool WasBehind { get; set; }

    public TeamState Clone()
    {
        var copy = (TeamState)MemberwiseClone();
        (copy.Deck, copy.Hand, copy.DiscardPile) = ([.. Deck], [.. Hand], [.. DiscardPile]);
        (copy.Slots, copy.Cards, copy.Feats) = ([.. Slots], [.. Cards], [.. Feats]);
        return copy;
    }

    public int SlotOf(int card) => Array.IndexOf(Slots, card);

    /// <summary>Where the first card of a column stands, the front row before the back one; -1 in an empty column.</summary>
    public int SlotIn(int column) =>
        Slots[Pitch.Slot(column, 0)] >= 0 ? Pitch.Slot(column, 0) : Slots[Pitch.Slot(column, 1)] >= 0 ? Pitch.Slot(column, 1) : -1;

    public void AddToHand(int card)
    {
        var place = Hand.BinarySearch(card);
        Hand.Insert(~place, card);
    }
}

/// <summary>A running match: what both players see, and what only the server knows.</summary>
public sealed class MatchState
{
    [JsonIgnore]
    public MatchSetup Setup { get; set; } = null!;

    /// <summary>The state of the match's <see cref="Dice"/>, so that equal matches run equally.</summary>
    public ulong Random { get; set; }
    public int LastId { get; set; }
    public TeamState[] Teams { get; set; } = [];
    public bool SetupFinished { get; set; }
    public bool CanSurrender { get; set; }
    public bool ExtraTime { get; set; }
    public int Turn { get; set; }

    /// <summary>Positive towards the goal of team 1.</summary>
    public int FieldPosition { get; set; }

    public int MaxGoals { get; set; } = MatchRules.GoalLimit;
    public Ball Ball { get; set; } = new(-1, 0, BallMovement.Reset);
    public Phase? Phase { get; set; }
    public Request? Request { get; set; }
    public PeriodEvent? Period { get; set; }

    /// <summary>Who had the ball first. The other side kicks off the second half.</summary>
    public int KickOffTeam { get; set; }

    /// <summary>Passes of the running phase, which are limited; the computer makes do with fewer.</summary>
    public int Passes { get; set; }

    public List<Trigger> Triggers { get; set; } = [];

    /// <summary>The next step of the academy's lesson; -1 once play is free.</summary>
    public int Lesson { get; set; } = -1;

    /// <summary>The <see cref="Match.Lesson.Version"/> that this step belongs to.</summary>
    public string? LessonVersion { get; set; }

    public Cue? Cue { get; set; }
    public Result? Result { get; set; }

    /// <summary>Its lesson has another script by now.</summary>
    [JsonIgnore]
    public bool IsOutdated => Lesson >= 0 && LessonVersion != Match.Lesson.Of(Setup.AcademyStage!).Version;

    public MatchCard Card(int team, int card) => Setup.Cards[team][card];

    /// <summary>Play stands on this team's own goal line, so that the next attack won against it is a goal.</summary>
    public bool IsOnOwnLine(int team) => FieldPosition == (team == 0 ? -MatchRules.FieldHalfLength : MatchRules.FieldHalfLength);

    /// <summary>The card that has the ball, or -1 when the ball's slot is empty.</summary>
    public int Carrier => Ball.Team < 0 ? -1 : Teams[Ball.Team].Slots[Ball.Slot];

    public MatchState Clone()
    {
        var copy = (MatchState)MemberwiseClone();
        (copy.Teams, copy.Triggers) = ([Teams[0].Clone(), Teams[1].Clone()], [.. Triggers]);
        return copy;
    }

    public void Shuffle(List<int> cards)
    {
        var dice = new Dice(Random);
        dice.Shuffle(cards);
        Random = dice.State;
    }

    /// <summary>A number from 0 to below <paramref name="limit"/>.</summary>
    public int Roll(int limit)
    {
        var dice = new Dice(Random);
        var rolled = dice.Below(limit);
        Random = dice.State;
        return rolled;
    }
}
