using Newtonsoft.Json;

namespace Fieldmark.Client.MatchState.Document;

/// <summary>
/// Everything that the match server shows of a match, after one batch of changes. Nobody changes a published state; to show a move
/// before the server has answered, change a <see cref="Clone"/>.
/// </summary>
public sealed class GameState : IDeltaState
{
    [JsonIgnore]
    public int UpdateIndex { get; set; }

    public GameContext GameContext { get; set; } = new();

    /// <summary>What never changes about a card, by its id.</summary>
    public Dictionary<string, CharacterData> CharacterData { get; set; } = [];

    public TeamState[] Teams { get; set; } = [];

    /// <summary>Until then the match is being set up, and nothing is animated.</summary>
    public bool SetupFinished { get; set; }

    /// <summary>There once the match is over.</summary>
    public EndState? EndState { get; set; }

    public TeamConceded? TeamConceded { get; set; }

    public PossessionFlip? PossessionFlip { get; set; }

    public AttackState? Attack { get; set; }

    public PhaseState? Phase { get; set; }

    public HalfTimeState? HalfTimeState { get; set; }

    public BannerState? Banner { get; set; }

    public FtueState Ftue { get; set; } = new();

    /// <summary>The answer that the server waits for.</summary>
    public InputRequired? InputRequired { get; set; }

    public bool CanSurrender { get; set; }

    /// <summary>From 0.</summary>
    public int TurnNumber { get; set; }

    public bool ExtraTimeNow { get; set; }

    public int MaxTurns { get; set; }

    /// <summary>How many turns extra time can take; 0 from a server that doesn't say.</summary>
    public int ExtraTurns { get; set; }

    /// <summary>
    /// Where play stands, from minus to plus <see cref="FieldHalfLength"/>. Team 0 attacks towards plus, team 1 towards minus.
    /// </summary>
    public int FieldPosition { get; set; }

    public int MaxGoals { get; set; }

    public int FieldHalfLength { get; set; }

    public BallState Ball { get; set; } = new() { Team = -1 };

    public ActiveAbility? ActiveAbility { get; set; }

    /// <summary>A flipped card adds its skill only when it matches.</summary>
    public bool SkillFlipNoMatchPenalty { get; set; }

    [JsonProperty("hidePhaseUI")]
    public bool HidePhaseUI { get; set; }

    [JsonProperty("hideEnergyUI")]
    public bool HideEnergyUI { get; set; }

    [JsonProperty("hideScoreUI")]
    public bool HideScoreUI { get; set; }

    /// <summary>The ids of what is to be seen by itself when it is new.</summary>
    [JsonIgnore]
    public IEnumerable<string> Moments => new[]
    {
        PossessionFlip?.Id, HalfTimeState?.Id, Banner is { Type: BannerType.AttackSkipped } skipped ? skipped.Id : null, Attack?.Id,
        $"goal {Teams.Sum(static team => team.Goals)}", $"strike {Teams.Sum(static team => team.Strikes)}", TeamConceded?.Id,
    }.OfType<string>();

    /// <summary>Play stands before the other side's goal: an attack that this team wins is a goal.</summary>
    public bool IsAtGoal(int attackingTeam) => FieldPosition == (attackingTeam == 0 ? FieldHalfLength : -FieldHalfLength);

    /// <summary>
    /// A copy whose teams, cards, hands, grids and ball can be changed. Everything else is shared: replace it, don't change it.
    /// </summary>
    public GameState Clone()
    {
        var copy = (GameState)MemberwiseClone();
        copy.Teams = Array.ConvertAll(Teams, static team => team.Clone());
        copy.Ball = Ball.Clone();
        return copy;
    }
}

/// <summary>The last team that gave up. A new id tells the other player.</summary>
public sealed record TeamConceded(string? Id, int Team);
