namespace Fieldmark.Backend.World;

/// <summary>The texts that stand for tiers, waves, positions and skills in files and messages, and the wording of abilities.</summary>
public static class CardTexts
{
    public static string Text(this CardTier tier) => tier switch
    {
        CardTier.Base or CardTier.Collector or CardTier.Exclusive => tier.ToString(),
        CardTier.FieldmarkPerformers => "Fieldmark Performers",
        _ => "Tier " + (int)tier,
    };

    public static string Text(this CardWave wave) => wave switch
    {
        CardWave.Chrome => "CHROME",
        CardWave.Weekly => "WEEKLY",
        CardWave.Ftue => "FTUE",
        CardWave.T15 => "T.15",
        _ => "WAVE " + (int)wave,
    };

    public static string Text(this CardPosition position) => position switch
    {
        CardPosition.Goalkeeper => "goalkeeper",
        CardPosition.Defender => "defender",
        CardPosition.Midfielder => "midfielder",
        _ => "forward",
    };

    public static string Text(this CardSkill skill) => skill switch
    {
        CardSkill.Strength => "strength",
        CardSkill.Speed => "speed",
        CardSkill.Control => "control",
        CardSkill.Accuracy => "accuracy",
        _ => "leadership",
    };

    /// <summary>The tier that a message names, or none for a text that names no tier.</summary>
    public static CardTier? ParseTier(string text) =>
        Enum.GetValues<CardTier>().Cast<CardTier?>().FirstOrDefault(tier => tier!.Value.Text() == text);

    /// <summary>Name and rule of an ability. A rule has to fit into two lines of a card: 76 characters.</summary>
    public static (string Name, string Rule) Wording(this CardAbilityKind kind) => kind switch
    {
        CardAbilityKind.Stun => ("Stun", "Once, for 2 energy: an opposing card rests this turn and the next."),
        CardAbilityKind.Boost => ("Boost", "Once, for 2 energy: one of your cards gets +3 attack this turn."),
        CardAbilityKind.Fast => ("Fast", "Can be placed in the fast phase."),
        CardAbilityKind.Deploy => ("Deploy", "When placed, look at the top 3 cards of your deck and take one."),
        CardAbilityKind.Playmaker => ("Playmaker", "When placed, you may discard a card, then draw one."),
        CardAbilityKind.Revitalizer => ("Revitalizer", "When placed, all your cards on the pitch are fresh again."),
        CardAbilityKind.FirstTouch => ("First Touch", "Once a turn, on receiving a pass: +2 attack for this turn."),
        CardAbilityKind.TikiTaka => ("Tiki-Taka", "Once a turn, on receiving a pass: opponent -1 energy."),
        CardAbilityKind.Champion => ("Champion", "On winning an attack: opponent -1 energy, you +1."),
        CardAbilityKind.Resilience => ("Resilience", "Once: stays on the pitch after a lost duel, then rests."),
        CardAbilityKind.Support => ("Support", "Your other cards in this and the next column have +1 defence."),
        CardAbilityKind.Leadership => ("Leadership", "Your other cards in this row have +1 attack."),
        CardAbilityKind.Teamwork => ("Teamwork", "+1 attack and defence with a club mate on the pitch."),
        CardAbilityKind.Captain => ("Captain", "+1 energy when your turn begins."),
        CardAbilityKind.ManMarking => ("Man Marking", "The attacker in this column has -1 attack."),
        CardAbilityKind.ZonalMarking => ("Zonal Marking", "Also defends the next column while it is empty."),
        CardAbilityKind.LongBall => ("Long Ball", "Passes to any column."),
        CardAbilityKind.RemovePositionPenalty => ("Deep Threat", "Attacks from the back row without the usual -1."),
        CardAbilityKind.Shotblocker => ("Shotblocker", "+1 defence on your goal line, from the hand as well."),
        _ => throw new ArgumentOutOfRangeException(nameof(kind)),
    };
}
