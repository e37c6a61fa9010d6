using System.Text.Encodings.Web;
using System.Text.Json;

namespace Fieldmark.Backend.World;

/// <summary>Where the manager stands while he speaks, numbered as in "manager.json".</summary>
public enum ManagerPosition { Left, Right, Hidden }

/// <summary>One thing that the manager says, and what on the screen he speaks of.</summary>
public sealed record ManagerPhrase(Words Text, string Highlight = "", ManagerPosition Position = ManagerPosition.Left);

/// <summary>Coach Bramm's dialogues. They are fetched at run time, so he can learn new ones without a new release.</summary>
public static class ManagerDialogues
{
    public const string FileName = "manager.json";

    /// <summary>The dialogues by id, in the order in which a player meets them.</summary>
    public static readonly IReadOnlyList<(string Id, ManagerPhrase[] Phrases)> All =
    [
        ("welcome",
        [
            new(new("So you're the new one! I'm Bramm. I've coached here since the stands were made of wood.",
                "Du bist also neu hier! Ich bin Bramm. Ich trainiere hier, seit die Tribüne noch aus Holz war.")),
            new(new("Start in the academy. Six short matches, and you know all there is to know.",
                "Fang in der Akademie an. Sechs kurze Partien, und du weißt alles Nötige."), "match-panel"),
        ]),
        ("academy-completed",
        [
            new(new("Six matches, and you read the game like an old hand. I've got nothing left to teach you.",
                "Sechs Partien, und du liest das Spiel wie ein alter Hase. Beibringen kann ich dir nichts mehr.")),
            new(new("A team of your own is waiting. Open the pack, it's on me.",
                "Jetzt wartet eine eigene Mannschaft. Mach die Packung auf, die geht auf mich.")),
        ]),
        ("season-pass",
        [
            new(new("Every match earns you XP. Here you see how far the next reward is. Let's look at the season pass.",
                "Jede Partie bringt dir XP. Hier siehst du, wie weit es bis zur nächsten Belohnung ist. Schauen wir uns den Saisonpass an."), "season-ticket"),
        ]),
        ("challenges",
        [
            new(new("Three challenges, fresh every day. Finish one and its XP goes straight to your season pass.",
                "Drei Aufgaben, jeden Tag frisch. Schaffst du eine, wandern ihre XP gleich in deinen Saisonpass."), "home-challenges"),
            new(new("Don't like one? Swap it. Even I never enjoyed running laps.",
                "Eine gefällt dir nicht? Tausch sie. Runden laufen mochte ich auch nie."), Position: ManagerPosition.Right),
        ]),
        ("cards",
        [
            new(new("This is your squad. Twenty cards make a deck, and exactly one of them stands in goal.",
                "Das ist dein Kader. Zwanzig Karten sind ein Deck, und genau eine davon steht im Tor."), "tab-cards"),
            new(new("Got two cards of the same player? Put both in. In a match, one can boost the other.",
                "Zwei Karten vom selben Spieler? Nimm beide mit. In der Partie verstärkt die eine die andere."), Position: ManagerPosition.Right),
        ]),
        ("friendly-match",
        [
            new(new("Fancy a real opponent? In a friendly nothing is at stake except your pride.",
                "Lust auf einen echten Gegner? Im Freundschaftsspiel steht nur dein Stolz auf dem Spiel."), "match-panel"),
        ]),
        ("store",
        [
            new(new("The store is open. There's a free pack for you every day, so drop by.",
                "Der Shop hat geöffnet. Jeden Tag liegt eine Gratispackung für dich bereit, schau also vorbei."), "tab-store"),
        ]),
        ("name-change",
        [
            new(new("The announcer wants to know what to shout when you score. What's your name?",
                "Der Stadionsprecher fragt, was er bei deinen Toren rufen soll. Wie heißt du?"), "nameplate"),
        ]),
        ("trading",
        [
            new(new("One coach's spare is another one's star. Buy here, sell here, and mind the fee.",
                "Was du übrig hast, sucht jemand anders. Hier kaufst und verkaufst du. Achte auf die Gebühr."), "tab-trading"),
        ]),
        ("competition-unlocked",
        [
            new(new("You're ready for the cup. Everybody starts in League 8. I did too, and look at me now.",
                "Du bist reif für den Pokal. Alle fangen in Liga 8 an. Ich auch, und schau mich heute an."), "match-panel"),
            new(new("A match costs one energy. The best three go up every Monday, so choose your moments.",
                "Eine Partie kostet eine Energie. Jeden Montag steigen die besten drei auf. Wähl also den richtigen Moment."), "match-panel", ManagerPosition.Right),
        ]),
        ("promoted",
        [
            new(new("Promoted! I've told the groundsman to mow the pitch twice.",
                "Aufgestiegen! Ich habe dem Platzwart gesagt, er soll zweimal mähen.")),
        ]),
        ("relegated",
        [
            new(new("Down one league. It happens to every team with a history. On Monday we start again.",
                "Eine Liga runter. Das passiert jeder Mannschaft mit Geschichte. Am Montag fangen wir neu an.")),
        ]),
        ("pass-ended",
        [
            new(new("The old season pass is over, and you left a few things in the dressing room. Here they are.",
                "Der alte Saisonpass ist vorbei, und du hast ein paar Sachen in der Kabine liegen lassen. Hier sind sie.")),
        ]),
        ("new-season",
        [
            new(new("New season, new shirts! I've signed twenty players for you, so you can go straight into the cup.",
                "Neue Saison, neue Trikots! Ich habe zwanzig Leute für dich verpflichtet, du kannst also gleich in den Pokal."), "tab-cards"),
        ]),
        ("tier-nine",
        [
            new(new("Wait. Is that a Tier 9? Put your gloves on before you touch it.",
                "Moment. Ist das eine Stufe 9? Zieh Handschuhe an, bevor du sie anfasst.")),
        ]),
    ];

    public static void Write(Stream stream)
    {
        using var json = new Utf8JsonWriter(stream, new JsonWriterOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping });
        json.WriteStartObject();
        json.WriteStartObject("sequences");
        foreach (var (id, phrases) in All)
        {
            json.WriteStartArray(id);
            foreach (var phrase in phrases)
            {
                json.WriteStartObject();
                json.WriteNumber("image", phrase.Position == ManagerPosition.Hidden ? 0 : 1);
                json.WriteStartObject("text");
                json.WriteString("en", phrase.Text.English);
                json.WriteString("de", phrase.Text.German);
                json.WriteEndObject();
                json.WriteString("highlight_object", phrase.Highlight);
                json.WriteNumber("position", (int)phrase.Position);
                json.WriteEndObject();
            }
            json.WriteEndArray();
        }
        json.WriteEndObject();
        json.WriteEndObject();
    }
}
