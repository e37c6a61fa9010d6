/*
 * Turns the card enums into fixed strings through switch expressions, without any state. The Text
 * overloads end in a catch-all arm, so a new enum member gets a text without an error, though
 * perhaps not a fitting one; Wording throws instead, so a new ability needs its own arm there.
 * ParseTier reverses the tier texts by comparing each in turn, exactly and with regard to case,
 * which works only while no two tiers share a text. CardGenerator builds an ability's title and
 * description from Wording, and CardDataFile reads the rule there again when the description is
 * empty.
 */
namespace Fieldmark.Backend.World;

/// <summary>The texts that stand for tiers, waves, positions and skills in files and messages, and the wording of abilities.</summary>
public static class CardTexts
{
    /// <summary>
    /// Tier2 to Tier9 take their number from the enum value, so Tier7 gives "Tier 7"; inserting a
    /// member before them would shift these texts. Base, Collector and Exclusive use the member's
    /// own name, so renaming one changes both the card file and what ParseTier accepts: "Collector"
    /// is found, "collector" gives null.
    /// </summary>
    public static string Text(this CardTier tier) => tier switch
    {
        CardTier.Base or CardTier.Collector or CardTier.Exclusive => tier.ToString(),
        CardTier.FieldmarkPerformers => "Fieldmark Performers",
        _ => "Tier " + (int)tier,
    };

    /// <summary>
    /// The numbered waves rely on their enum values 1 to 4, which CardGenerator also computes
    /// directly: with 100 squad members, the one at index 50 gets 1 + 50 * 4 / 100 = 3, hence "WAVE
    /// 3". A wave added after T15 without an arm of its own would come out as "WAVE 9".
    /// </summary>
    public static string Text(this CardWave wave) => wave switch
    {
        CardWave.Chrome => "CHROME",
        CardWave.Weekly => "WEEKLY",
        CardWave.Ftue => "FTUE",
        CardWave.T15 => "T.15",
        _ => "WAVE " + (int)wave,
    };

    /// <summary>
    /// These are lower-case words, unlike the enum names, so ToString would not give the same
    /// result in the card file. Forward has no arm of its own: it shares the last one with
    /// undefined values, and a fifth position would also read "forward" until it gets an arm.
    /// </summary>
    public static string Text(this CardPosition position) => position switch
    {
        CardPosition.Goalkeeper => "goalkeeper",
        CardPosition.Defender => "defender",
        CardPosition.Midfielder => "midfielder",
        _ => "forward",
    };

    /// <summary>
    /// As with positions, the last member is the catch-all, so an undefined skill reads
    /// "leadership". This is the skill type listed under "SkillTypes"; the ability kind of the same
    /// name is separate and gets its name and rule from Wording.
    /// </summary>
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
    public static (Words Name, Words Rule) Wording(this CardAbilityKind kind) => kind switch
    {
        CardAbilityKind.Stun => (new("Stun", "Ausbremsen"),
            new(
                "Once, for 2 energy: an opposing card rests this round and the next.",
                "Einmal, für 2 Energie: Eine Gegnerkarte ruht diese und die nächste Runde.")),
        CardAbilityKind.Boost => (new("Surge", "Antrieb"),
            new(
                "Once, for 2 energy: one of your cards gets +3 attack this round.",
                "Einmal, für 2 Energie: Eine deiner Karten hat diese Runde +3 Angriff.")),
        CardAbilityKind.Fast => (new("Fast", "Schnell"),
            new("Can be placed in the fast phase.", "Darf in der Tempophase aufgestellt werden.")),
        CardAbilityKind.Deploy => (new("Deploy", "Nachschub"),
            new(
                "When placed, look at the top 3 cards of your deck and take one.",
                "Beim Aufstellen: Sieh die obersten 3 Karten deines Decks an, nimm eine.")),
        CardAbilityKind.Playmaker => (new("Playmaker", "Spielmacher"),
            new(
                "When placed, draw a card. You may discard one first.",
                "Beim Aufstellen: Zieh eine Karte. Vorher darfst du eine abwerfen.")),
        CardAbilityKind.Revitalizer => (new("Revitalizer", "Muntermacher"),
            new(
                "When placed, all your resting cards are ready again.",
                "Beim Aufstellen: Alle deine ruhenden Karten sind wieder bereit.")),
        CardAbilityKind.FirstTouch => (new("First Touch", "Ballannahme"),
            new(
                "Once a round, on receiving a pass: +2 attack for this round.",
                "Einmal pro Runde, wenn ein Pass ankommt: +2 Angriff für diese Runde.")),
        CardAbilityKind.TikiTaka => (new("Tiki-Taka", "Tiki-Taka"),
            new("Once a round, on receiving a pass: opponent −1 energy.", "Einmal pro Runde, wenn ein Pass ankommt: Gegner −1 Energie.")),
        CardAbilityKind.Champion => (new("Champion", "Champion"),
            new("On winning an attack: opponent −1 energy, you +1.", "Nach einem gewonnenen Angriff: Gegner −1 Energie, du +1.")),
        CardAbilityKind.Resilience => (new("Resilience", "Zähigkeit"),
            new(
                "Once: stays on the pitch after a lost duel, then rests.",
                "Einmal: Bleibt nach verlorenem Zweikampf auf dem Platz und ruht dann.")),
        CardAbilityKind.Support => (new("Support", "Rückhalt"),
            new(
                "Your other cards in this column and beside it have +1 defence.",
                "Deine anderen Karten in dieser und den Nachbarspalten: +1 Abwehr.")),
        CardAbilityKind.Leadership => (new("Leadership", "Führung"),
            new("Your other cards in this row have +1 attack.", "Deine anderen Karten in dieser Reihe haben +1 Angriff.")),
        CardAbilityKind.Teamwork => (new("Teamwork", "Teamgeist"),
            new(
                "+1 attack and defence with a club mate on the pitch.",
                "+1 Angriff und Abwehr, solange noch jemand vom selben Verein spielt.")),
        CardAbilityKind.Captain => (new("Captain", "Kapitän"),
            new("+1 energy when your turn begins.", "+1 Energie zu Beginn deines Zuges.")),
        CardAbilityKind.ManMarking => (new("Man Marking", "Manndeckung"),
            new("The attacker in this column has −1 attack.", "Wer in dieser Spalte angreift, hat −1 Angriff.")),
        CardAbilityKind.ZonalMarking => (new("Zonal Marking", "Raumdeckung"),
            new("Also defends a column beside it while that is empty.", "Verteidigt auch eine Nachbarspalte, solange sie leer ist.")),
        CardAbilityKind.LongBall => (new("Long Ball", "Langer Ball"),
            new("Passes to any column.", "Spielt Pässe in jede Spalte.")),
        CardAbilityKind.RemovePositionPenalty => (new("Deep Threat", "Distanzschuss"),
            new("No −1 for attacking from the back row.", "Kein −1 beim Angriff aus der hinteren Reihe.")),
        CardAbilityKind.Shotblocker => (new("Shotblocker", "Schussblock"),
            new("+1 defence in front of your goal, from the hand as well.", "+1 Abwehr vor deinem Tor, auch von der Hand aus.")),
        _ => throw new ArgumentOutOfRangeException(nameof(kind)),
    };
}
