namespace Fieldmark.Backend.World;

/// <summary>Things a player does that challenges count. A match reports them as they happen, the other calls as they succeed.</summary>
public enum Feat
{
    /// <summary>A match is over, whatever its result; conceding does not count.</summary>
    MatchPlayed,
    MatchWon,
    MatchWonWithoutGoalAgainst,
    MatchWonFromBehind,
    GoalScored,

    /// <summary>An attack won, or an attack stopped.</summary>
    DuelWon,

    /// <summary>How many duels in a row have been won: reported with each duel as the length of the run.</summary>
    DuelsInARow,
    AttackStopped,
    ShotSaved,
    GoalkeeperPlaced,
    DefenderPlaced,
    MidfielderPlaced,
    ForwardPlaced,
    BallPassed,
    CardBoosted,
    AbilityUsed,
    PackOpened,
    CardReleased,
    CardBought,
}

/// <summary>A task that brings XP.</summary>
public sealed record Challenge(string Id, Feat Feat, int Target, int Xp, Words Title, Words Description)
{
    /// <summary>The progress after a feat, never above the target.</summary>
    public int Advance(int value, Feat feat, int amount = 1)
    {
        if (feat != Feat)
            return value;
        // A run ends with its match at the latest and can't be continued, so it counts whole or not at all.
        return feat == Feat.DuelsInARow ? amount >= Target ? Target : 0 : Math.Min(Target, value + amount);
    }
}

/// <summary>All challenges, and how they come to a player.</summary>
public static class Challenges
{
    /// <summary>How many challenges a player has at a time.</summary>
    public const int Slots = 3;

    public const int ReplacementsADay = 2;

    /// <summary>How long a slot stays empty after its challenge was done.</summary>
    public static readonly TimeSpan Cooldown = TimeSpan.FromHours(8);

    public static readonly IReadOnlyList<Challenge> All =
    [
        new("kick-off", Feat.MatchPlayed, 2, 25, new("Kick-off", "Anstoß"), new("Play 2 matches", "Spiele 2 Partien")),
        new("regular", Feat.MatchPlayed, 5, 50, new("Regular", "Stammkraft"), new("Play 5 matches", "Spiele 5 Partien")),
        new("three-points", Feat.MatchWon, 1, 30, new("Three points", "Drei Punkte"), new("Win a match", "Gewinne eine Partie")),
        new("hat-trick", Feat.MatchWon, 3, 60, new("Good run", "Guter Lauf"), new("Win 3 matches", "Gewinne 3 Partien")),
        new(
            "clean-sheet", Feat.MatchWonWithoutGoalAgainst, 1, 60, new("Clean sheet", "Weiße Weste"),
            new("Win without conceding a goal", "Gewinne ohne Gegentor")),
        new(
            "comeback", Feat.MatchWonFromBehind, 1, 60, new("Comeback", "Aufholjagd"),
            new("Win after being behind", "Gewinne nach einem Rückstand")),
        new("on-target", Feat.GoalScored, 3, 35, new("On target", "Treffsicher"), new("Score 3 goals", "Erziele 3 Tore")),
        new("goal-machine", Feat.GoalScored, 8, 60, new("Goal machine", "Tormaschine"), new("Score 8 goals", "Erziele 8 Tore")),
        new("ball-winner", Feat.DuelWon, 10, 35, new("Ball winner", "Zweikampfstark"), new("Win 10 duels", "Gewinne 10 Zweikämpfe")),
        new(
            "five-in-a-row", Feat.DuelsInARow, 5, 40, new("Five in a row", "Fünf am Stück"),
            new("Win 5 duels in a row in one match", "Gewinne 5 Zweikämpfe am Stück in einer Partie")),
        new("wall", Feat.AttackStopped, 8, 40, new("The wall", "Die Mauer"), new("Stop 8 attacks", "Stoppe 8 Angriffe")),
        new(
            "safe-hands", Feat.ShotSaved, 2, 40, new("Safe hands", "Sichere Hände"),
            new("Save 2 shots with your goalkeeper", "Halte 2 Schüsse mit deinem Torwart")),
        new(
            "last-line", Feat.GoalkeeperPlaced, 3, 25, new("Last line", "Letzte Linie"),
            new("Place your goalkeeper 3 times", "Stelle 3-mal deinen Torwart auf")),
        new("back-four", Feat.DefenderPlaced, 8, 25, new("Back four", "Viererkette"), new("Place 8 defenders", "Stelle 8 Verteidiger auf")),
        new(
            "fresh-legs", Feat.MidfielderPlaced, 10, 25, new("Fresh legs", "Frische Beine"),
            new("Place 10 midfielders", "Stelle 10 Mittelfeldspieler auf")),
        new(
            "all-forward", Feat.ForwardPlaced, 8, 25, new("All forward", "Alle nach vorn"),
            new("Place 8 forwards", "Stelle 8 Stürmer auf")),
        new(
            "short-passing", Feat.BallPassed, 12, 30, new("Short passing", "Kurzpassspiel"),
            new("Pass the ball 12 times", "Passe den Ball 12-mal")),
        new(
            "twice-as-good", Feat.CardBoosted, 2, 35, new("Twice as good", "Doppelt so gut"),
            new("Boost 2 cards with another card of the same footballer", "Verstärke 2 Karten mit einer zweiten desselben Spielers")),
        new(
            "special-talent", Feat.AbilityUsed, 5, 35, new("Special talent", "Besonderes Talent"),
            new("Use 5 abilities", "Setze 5 Fähigkeiten ein")),
        new("something-new", Feat.PackOpened, 2, 25, new("Something new", "Etwas Neues"), new("Open 2 packs", "Öffne 2 Packungen")),
        new("clear-out", Feat.CardReleased, 5, 25, new("Clear-out", "Aufräumen"), new("Release 5 cards", "Gib 5 Karten ab")),
        new(
            "transfer-coup", Feat.CardBought, 1, 30, new("Transfer coup", "Transfercoup"),
            new("Buy a card on the market", "Kaufe eine Karte auf dem Markt")),
    ];

    static readonly Dictionary<string, Challenge> ById = All.ToDictionary(challenge => challenge.Id);

    public static Challenge? Find(string id) => ById.GetValueOrDefault(id);

    /// <summary>A challenge for a free slot: none that the player has already, and none that counts the same feat.</summary>
    public static Challenge Next(Dice dice, IEnumerable<string> present)
    {
        var taken = present.Select(Find).OfType<Challenge>().ToList();
        return dice.Pick([.. All.Where(challenge => taken.All(other => other.Feat != challenge.Feat))]);
    }
}
