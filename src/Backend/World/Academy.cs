/*
 * Holds the fixed content of the academy: the names of its stages and the cards of both teams. The
 * teams are written as short rows, which Team turns into full cards once, when the class is
 * initialised, so everybody who reads a list shares the same Card objects. Static fields are set
 * in the order in which they stand, and AwayTeam takes its first number from HomeTeam.Count, so
 * HomeTeam has to stay above it. An exception while the cards are made would make the whole class
 * unusable, Stages included.
 */
namespace Fieldmark.Backend.World;

/// <summary>The academy: six matches that teach the game, played with two teams of its own.</summary>
public static class Academy
{
    /// <summary>In the order in which they are played.</summary>
    public static readonly IReadOnlyList<string> Stages =
        ["first-match", "second-match", "third-match", "fourth-match", "fifth-match", "sixth-match"];

    /// <summary>
    /// The learner's team, the goalkeeper first, from so many clubs that the cards of a hand are easily told apart. It has a fast card,
    /// a footballer on two cards, and one card each for support, first touch, stun and boost.
    /// </summary>
    public static readonly IReadOnlyList<Card> HomeTeam = Team(1,
    [
        ("Noor", "Haldane", "Ilvesta", CardPosition.Goalkeeper, 2, 0, 6, 4, CardAbilityKind.Shotblocker),
        ("Dario", "Venn", "Averno Tide", CardPosition.Forward, 4, 8, 2, 4, null),
        ("Dario", "Venn", "Averno Tide", CardPosition.Forward, 3, 6, 2, 5, null),
        ("Sora", "Minazuke", "Solenne", CardPosition.Forward, 2, 4, 1, 2, CardAbilityKind.Fast),
        ("Thalia", "Zervanos", "Vellamar", CardPosition.Forward, 5, 9, 2, 4, CardAbilityKind.FirstTouch),
        ("Leilani", "Kahoru", "Kestrel Quay", CardPosition.Forward, 1, 3, 1, 3, null),
        ("Edie", "Larkspur", "Hollinmoor", CardPosition.Midfielder, 3, 5, 4, 4, CardAbilityKind.Stun),
        ("Ren", "Ishidori", "Okari Bay", CardPosition.Midfielder, 4, 6, 4, 5, CardAbilityKind.Boost),
        ("Tuva", "Hestvarg", "Skarnvik", CardPosition.Midfielder, 2, 4, 3, 3, null),
        ("Yaroslav", "Dubrenko", "Tarsk Union", CardPosition.Midfielder, 1, 2, 2, 4, null),
        ("Iara", "Ventosul", "Costa Lumen", CardPosition.Midfielder, 3, 5, 3, 3, null),
        ("Ama", "Quillard", "Solenne", CardPosition.Midfielder, 5, 7, 4, 5, null),
        ("Saara", "Ilvola", "Ilvesta", CardPosition.Midfielder, 2, 3, 4, 2, null),
        ("Seamus", "Killorne", "Hollinmoor", CardPosition.Defender, 3, 2, 6, 3, CardAbilityKind.Support),
        ("Sefa", "Brannik", "Kestrel Quay", CardPosition.Defender, 2, 1, 5, 3, null),
        ("Despina", "Kalloura", "Vellamar", CardPosition.Defender, 1, 1, 3, 4, null),
        ("Wiremu", "Taharoa", "Okari Bay", CardPosition.Defender, 4, 2, 8, 3, null),
        ("Signe", "Brattholm", "Skarnvik", CardPosition.Defender, 3, 3, 5, 2, null),
        ("Radek", "Holubnik", "Tarsk Union", CardPosition.Defender, 2, 1, 5, 2, null),
        ("Kofi", "Asantewar", "Costa Lumen", CardPosition.Defender, 3, 2, 6, 4, null),
    ]);

    /// <summary>The opponents, a little weaker and without abilities.</summary>
    public static readonly IReadOnlyList<Card> AwayTeam = Team(HomeTeam.Count + 1,
    [
        ("Gethin", "Marrick", "Brackwater", CardPosition.Goalkeeper, 2, 0, 5, 3, null),
        ("Yara", "Costin", "Brackwater", CardPosition.Forward, 4, 7, 2, 3, null),
        ("Callum", "Dreyfoot", "Brackwater", CardPosition.Forward, 3, 5, 2, 3, null),
        ("Stellan", "Orrby", "Brackwater", CardPosition.Forward, 2, 4, 1, 2, null),
        ("Zinzi", "Makholwe", "Brackwater", CardPosition.Forward, 5, 8, 2, 3, null),
        ("Milo", "Aster", "Monte Ocaso", CardPosition.Forward, 1, 3, 0, 2, null),
        ("Rhys", "Colloway", "Brackwater", CardPosition.Midfielder, 3, 4, 4, 3, null),
        ("Moana", "Terehiva", "Brackwater", CardPosition.Midfielder, 2, 3, 3, 3, null),
        ("Piotr", "Walnecki", "Brackwater", CardPosition.Midfielder, 4, 5, 4, 3, null),
        ("Nadia", "Zerroua", "Brackwater", CardPosition.Midfielder, 1, 2, 1, 3, null),
        ("Owen", "Starbrook", "Brackwater", CardPosition.Midfielder, 3, 4, 3, 2, null),
        ("Thiago", "Marembo", "Monte Ocaso", CardPosition.Midfielder, 2, 3, 2, 4, null),
        ("Paloma", "Cerranza", "Monte Ocaso", CardPosition.Midfielder, 4, 5, 3, 4, null),
        ("Kaito", "Ferrand", "Brackwater", CardPosition.Defender, 3, 2, 6, 3, null),
        ("Una", "Thackwood", "Brackwater", CardPosition.Defender, 2, 1, 4, 3, null),
        ("Bogdan", "Velescar", "Brackwater", CardPosition.Defender, 4, 2, 7, 2, null),
        ("Isla", "Grennoch", "Brackwater", CardPosition.Defender, 1, 1, 3, 2, null),
        ("Tendai", "Mukoriwa", "Brackwater", CardPosition.Defender, 3, 2, 5, 3, null),
        ("Baltasar", "Ruedano", "Monte Ocaso", CardPosition.Defender, 2, 1, 4, 2, null),
        ("Luz", "Carmenara", "Monte Ocaso", CardPosition.Defender, 3, 2, 5, 2, null),
    ]);

    /// <summary>
    /// Makes one card of each row and numbers them without gaps from firstNumber. The home team's
    /// 20 rows get 1 to 20, and the away team starts at 21 and ends at 40, so no number is used
    /// twice. The place of a row therefore matters: a row put in the middle moves the numbers and
    /// skills of those after it, and one more at home moves all numbers of the away team. The four
    /// whole numbers in a row are cost, attack, defence and skill, and two that are swapped still
    /// compile.
    /// </summary>
    static IReadOnlyList<Card> Team(int firstNumber,
        (string First, string Second, string Club, CardPosition Position, int Cost, int Attack, int Defence, int Skill, CardAbilityKind? Ability)[] players) =>
        [.. players.Select((player, index) =>
        {
            // The id comes from the number and not from the name, which is why one footballer can
            // stand on two cards: the second and third rows at home share a name but get numbers 2
            // and 3. It is made ahead of the card because the ability needs it as well. Number
            // below has to use the same sum, or id and number would part.
            var id = CardGenerator.CardId(Season.Hidden, firstNumber + index);
            // One skill each, in turn: with five skills on the pitch every lesson about matching icons finds its example.
            var skill = (CardSkill)(1 + index % 5);
            // Skills and Skill are different things: the first holds the one icon that follows
            // from the row's place, the second is the last whole number of the row. The icon's
            // value runs from 1 to 5 and starts again, so index 0 gives 1, index 4 gives 5, index
            // 5 gives 1, and 20 rows hold each value four times. A row with null for its ability
            // gets an empty list, not a null one.
            return new Card
            {
                Id = id,
                Number = CardGenerator.Number(firstNumber + index),
                Season = Season.Hidden,
                Tier = CardTier.Base,
                Wave = CardWave.Ftue,
                FirstName = player.First,
                SecondName = player.Second,
                Club = player.Club,
                Position = player.Position,
                Skills = [skill],
                Abilities = player.Ability is { } kind ? [CardGenerator.Ability(id, kind, withRule: true)] : [],
                Cost = player.Cost,
                Attack = player.Attack,
                Defence = player.Defence,
                Skill = player.Skill,
            };
        })];
}
