/*
 * Holds the coach's lines in English and German and turns them into one JSON document. All is the
 * whole source: a list of dialogue ids, each with its phrases in speaking order. Write walks it
 * from top to bottom and gives each id a property under "sequences", whose value is an array with
 * one object for each phrase. The enum's numbers and the highlight names go into the JSON as they
 * stand, so both are part of the format and not only of this code. Write keeps no state between
 * calls.
 */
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
            new(new("So you’re the new one! I’m Bramm. I’ve coached here since the stands were made of wood.",
                "Du bist also neu hier! Ich bin Bramm. Ich war hier schon Trainer, als die Tribüne noch aus Holz war.")),
            new(new("Start in the academy. Six short matches, and you know all there is to know.",
                "Fang in der Akademie an. Sechs kurze Partien, und du weißt alles Nötige."), "home-play"),
        ]),
        ("match-rules",
        [
            new(new("Well held! Now listen: a match has two halves of six rounds, and three goals win it at once. Each goal clears the pitch.",
                "Gut gehalten! Eine Partie hat zweimal sechs Runden. Wer drei Tore schießt, gewinnt sofort. Nach jedem Tor ist der Platz leer.")),
            new(new("If an attack beats your defence by 7 or more, or your time runs out, you get a strike. Three, and it’s over.",
                "Übertrifft ein Angriff deine Abwehr um 7 oder mehr oder läuft deine Zeit ab, wirst du verwarnt. Beim dritten Mal ist Schluss.")),
            new(new("Now put a card on the ball and score me one last goal.",
                "Jetzt stell eine Karte zum Ball und schieß mir ein letztes Tor."), Position: ManagerPosition.Right),
        ]),
        ("academy-completed",
        [
            new(new("Six matches, and you read the game like an old hand. I’ve got nothing left to teach you.",
                "Sechs Partien, und du liest das Spiel wie ein alter Hase. Beibringen kann ich dir nichts mehr.")),
            new(new("I’ve signed twenty players for your first deck. And here’s a pack with five more, on me.",
                "Für dein erstes Deck habe ich zwanzig Leute verpflichtet. Und diese Packung mit fünf weiteren geht auf mich.")),
        ]),
        ("challenges",
        [
            new(new("You’ve finished a challenge, and it earned you XP. After eight hours another one takes its place.",
                "Du hast eine Aufgabe geschafft, und das hat dir XP gebracht. Nach acht Stunden kommt hier die nächste."),
                "home-challenges"),
            new(new("XP fills your season pass. Here you see how far the next reward is.",
                "XP füllen deinen Saisonpass. Hier siehst du, wie weit es bis zur nächsten Belohnung ist."), "season-ticket"),
        ]),
        ("friendly-match",
        [
            new(new("Friendlies are open now. Nothing is at stake there except your pride.",
                "Ab jetzt gibt es Freundschaftsspiele. Dort steht nur dein Stolz auf dem Spiel."), "mode-friendly"),
        ]),
        ("store",
        [
            new(new("Welcome to the store! There’s a free pack for you every day, so drop by.",
                "Willkommen im Shop! Jeden Tag liegt eine Gratispackung für dich bereit, schau also vorbei.")),
        ]),
        ("name-change",
        [
            new(new("The announcer wants to know what to shout when you score. What’s your team called?",
                "Der Stadionsprecher fragt, was er bei deinen Toren rufen soll. Wie heißt dein Team?"), "nameplate"),
        ]),
        ("competition-unlocked",
        [
            new(new("You’re ready for the cup. Everybody starts in League 8. I did too, and look at me now.",
                "Du bist reif für den Pokal. Alle fangen in Liga 8 an. Ich auch, und schau mich heute an."), "poster-competitive"),
            new(new("A match costs one cup energy. The best three go up every Monday, so choose your moments.",
                "Eine Partie kostet eine Pokalenergie. Jeden Montag steigen die besten drei auf. Wähle also den richtigen Moment."),
                "poster-competitive", ManagerPosition.Right),
        ]),
        ("promoted",
        [
            new(new("Promoted! I’ve told the groundsman to mow the pitch twice.",
                "Aufgestiegen! Ich habe dem Platzwart gesagt, er soll zweimal mähen.")),
        ]),
        ("relegated",
        [
            new(new("Down one league. It hits the last three, and whoever was here but not in the cup. Every team with a history knows it.",
                "Eine Liga runter. Das trifft die letzten drei und alle, die da waren, aber nicht im Pokal. Kennt jeder alte Verein.")),
        ]),
        ("pass-ended",
        [
            new(new("The old season pass is over, and you left a few things in the dressing room. Here they are.",
                "Der alte Saisonpass ist vorbei, und du hast ein paar Sachen in der Kabine liegen lassen. Hier sind sie.")),
        ]),
        ("new-season",
        [
            new(new("New season, new shirts! I’ve signed twenty players for you, so you can go straight into the cup.",
                "Neue Saison, neue Trikots! Ich habe zwanzig Leute für dich verpflichtet, du kannst also gleich in den Pokal."),
                "tab-cards"),
        ]),
        ("tier-nine",
        [
            new(new("Wait. Is that a Tier 9? Put your gloves on before you touch it.",
                "Moment. Ist das eine Stufe 9? Zieh Handschuhe an, bevor du sie anfasst.")),
        ]),
        ("wallet-full",
        [
            new(new("Your purse is full! It holds 999\u202f999\u202f999 and not one more, so only what still fitted has arrived.",
                "Dein Geldbeutel ist voll! 999\u202f999\u202f999 passen hinein und nicht eine mehr. Angekommen ist nur, was noch Platz hatte.")),
        ]),
    ];

    /// <summary>
    /// Appends the document to the stream from wherever it stands and leaves it open, since the
    /// JSON writer doesn't close a stream that it was given. The caller disposes of it, and has to
    /// rewind a memory stream before reading the result back.
    /// </summary>
    public static void Write(Stream stream)
    {
        // There is no explicit flush: the text gathers in the writer's memory and reaches the
        // stream when this variable is disposed of at the end of the method. Without "using", the
        // stream would stay empty. The default encoder would turn "ü" into a six-character escape
        // and do the same to the curly apostrophes; this one leaves them readable and the document
        // smaller.
        using var json = new Utf8JsonWriter(stream, new JsonWriterOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping });
        json.WriteStartObject();
        json.WriteStartObject("sequences");
        // The properties come out in the order of the list. The writer doesn't check for repeated
        // names, so an id that stood in All twice would give two properties of the same name, of
        // which many readers keep only one. Ids therefore have to be unique.
        foreach (var (id, phrases) in All)
        {
            json.WriteStartArray(id);
            // The order in the array is the order of speech. A dialogue without phrases would
            // still be written, as an empty array.
            foreach (var phrase in phrases)
            {
                json.WriteStartObject();
                // Whether his picture is shown at all, apart from where: Left and Right give 1,
                // Hidden gives 0. A phrase with the default position thus has image 1 and position
                // 0, and a hidden one would have image 0 and position 2.
                json.WriteNumber("image", phrase.Position == ManagerPosition.Hidden ? 0 : 1);
                // Both languages go out together, so the document is the same for every player and
                // the choice is left to the reader. A further language needs its own property
                // here.
                json.WriteStartObject("text");
                json.WriteString("en", phrase.Text.English);
                json.WriteString("de", phrase.Text.German);
                json.WriteEndObject();
                // Written even when the phrase points at nothing. Readers then find an empty
                // string and not a missing property.
                json.WriteString("highlight_object", phrase.Highlight);
                // The number is the member's place in the enum: Left 0, Right 1, Hidden 2. A new
                // member belongs at the end, since one put in between would shift the numbers
                // after it.
                json.WriteNumber("position", (int)phrase.Position);
                json.WriteEndObject();
            }
            json.WriteEndArray();
        }
        // The first call closes "sequences", the second the document. The writer throws on an end
        // that doesn't match, but not on one that is missing when it is disposed of; that would
        // leave JSON cut short.
        json.WriteEndObject();
        json.WriteEndObject();
    }
}
