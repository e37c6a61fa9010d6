/*
 * Asks the help search questions as players would type them, in English and German, and expects a
 * certain answer to come first. Each row of data is a case of its own: the texts are loaded by
 * stepping the runtime, the row's language is selected, and the key of the best hit is compared
 * with the expected one. A change to the help texts or to the ranking can therefore shift the
 * result of rows that seem to have nothing to do with it.
 */
using Fieldmark.Client.Platform.Helpdesk;
using Fieldmark.Engine;
using Xunit;

namespace Fieldmark.Game.Tests.Platform;

/// <summary>What players ask, in their own words.</summary>
public sealed class HelpTests : IDisposable
{
    /// <summary>
    /// The test class is created anew for each row, so the language selected in one case can't
    /// reach another. It is disposed of after each row as well.
    /// </summary>
    readonly Runtime _runtime = new();

    /// <summary>
    /// A row holds the language, the question and the end of the answer's key: "10.a1" stands for
    /// "help.sections.10.a1". Questions may share an answer, as those about the yellow card and
    /// about the time for a turn do, and the same key serves both languages. Slang, missing
    /// apostrophes and small letters belong to the cases and shouldn't be tidied up.
    /// </summary>
    [Theory]
    [InlineData("en", "How far can I pass the ball?", "10.a1")]
    [InlineData("en", "Why did the ball snap back?", "10.a2")]
    [InlineData("en", "why is my striker grey", "10.a7")]
    [InlineData("en", "when does my goalie come on?", "10.a6")]
    [InlineData("en", "Why was his empty lane covered?", "11.a3")]
    [InlineData("en", "What does +1 on a boosted card mean?", "11.a6")]
    [InlineData("en", "why did I get a yellow card", "1.a8")]
    [InlineData("en", "it was a tie after turn 12, now what", "1.a4")]
    [InlineData("en", "Who has the ball at kick-off?", "1.a3")]
    [InlineData("en", "My attacker disappeared after the duel", "11.a5")]
    [InlineData("en", "I quit the game, can I come back to my match?", "1.a9")]
    [InlineData("en", "What happens to my pass when the season ends?", "9.a3")]
    [InlineData("en", "how do i give up", "1.a1")]
    [InlineData("en", "where did all my cards go after the goal", "1.a10")]
    [InlineData("en", "do i get xp when i lose", "1.a11")]
    [InlineData("en", "how long do i have for my turn", "1.a8")]
    [InlineData("en", "why cant i move the striker with the ball", "10.a4")]
    [InlineData("en", "why is the number on my card red", "10.a8")]
    [InlineData("en", "what happens if the duel is a draw", "11.a5")]
    [InlineData("en", "what is shotblocker", "11.a7")]
    [InlineData("en", "i lost the ball without a duel", "11.a8")]
    [InlineData("en", "How do I get more coins?", "4.a4")]
    [InlineData("en", "im out of money", "4.a4")]
    [InlineData("en", "What happens when I delete my account?", "6.a3")]
    [InlineData("en", "How much does printing cost?", "5.a4")]
    [InlineData("en", "where is my order", "5.a3")]
    [InlineData("en", "free pack", "2.a3")]
    [InlineData("en", "how do i get more cards", "2.a3")]
    [InlineData("en", "can i play against my friends", "1.a12")]
    [InlineData("en", "how do i sell a card", "4.a5")]
    [InlineData("en", "where do i redeem a code", "6.a2")]
    [InlineData("en", "how do i change my name", "6.a4")]
    [InlineData("en", "does the game cost real money", "4.a4")]
    [InlineData("de", "woher kriege ich Gold", "4.a4")]
    [InlineData("de", "Wie weit kann ich den Ball passen?", "10.a1")]
    [InlineData("de", "Wann darf der Keeper mitspielen?", "10.a6")]
    [InlineData("de", "Warum war die leere Bahn gedeckt?", "11.a3")]
    [InlineData("de", "Wofür war die gelbe Karte?", "1.a8")]
    [InlineData("de", "Was ist bei Unentschieden?", "1.a4")]
    [InlineData("de", "Was bringt mir dieselbe Karte zweimal?", "11.a6")]
    [InlineData("de", "wo sind meine karten nach dem tor hin", "1.a10")]
    [InlineData("de", "bekomme ich xp wenn ich verliere", "1.a11")]
    [InlineData("de", "wer hat in der zweiten halbzeit den ball", "1.a3")]
    [InlineData("de", "wie lange dauert die verlängerung", "1.a4")]
    [InlineData("de", "kann ich karten auf dem feld tauschen", "10.a4")]
    [InlineData("de", "wie verstärke ich einen spieler", "11.a6")]
    [InlineData("de", "Was kostet das Drucken?", "5.a4")]
    [InlineData("de", "gratispackung", "2.a3")]
    [InlineData("de", "spiele ich gegen echte menschen", "1.a12")]
    [InlineData("de", "wo kann ich karten verkaufen", "4.a5")]
    [InlineData("de", "warum bin ich abgestiegen", "3.a3")]
    public void A_question_finds_its_answer(string language, string question, string answer)
    {
        var texts = _runtime.Texts;
        // Loading goes on while the runtime steps, so the loop steps it until the task is
        // complete. Steps of zero seconds let the work proceed without any game time passing.
        var loading = texts.Initialise();
        while (!loading.IsCompleted)
            _runtime.Step(0);
        // The texts must be loaded before a language can be found among them, and it has to be
        // selected before the search, which gets the same texts.
        texts.Selected = texts.Find(language);

        // Only the first hit counts, because it is the one ranked best. If nothing is found, the
        // index fails and the case with it.
        var (section, index) = HelpSection.Find(texts, question)[0];
        // The key is compared and not the wording, so an answer can be rewritten or translated
        // without touching the rows.
        Assert.Equal($"help.sections.{answer}", section.Answer(index).Key);
    }

    public void Dispose() => _runtime.Dispose();
}
