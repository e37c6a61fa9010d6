/*
 * Checks one document of a match against the one shown before it. Check first makes sure that the
 * changes between the two lead to the new one, then looks at ranges, the places of the cards, the
 * offers and the events. It keeps nothing itself: the caller passes the documents in order, each
 * with its predecessor, and null before the first. The small readers at the end cast without
 * asking, so a missing or wrongly typed member fails the test with an exception.
 */
using Fieldmark.Backend.Match;
using Xunit;

namespace Fieldmark.Backend.Tests.Match;

/// <summary>What the client relies on in every document of a match, looked at from outside like the client does.</summary>
static class Invariants
{
    /// <summary>
    /// These are shown once each; they are told apart by their id, or by their uid where there is
    /// no id.
    /// </summary>
    static readonly string[] Events = ["possessionFlip", "banner", "attack", "activeAbility", "teamConceded"];

    public static void Check(DocumentObject? before, DocumentObject document)
    {
        // Nobody could ever mend the document of a client that was sent a wrong change.
        Assert.True(DocumentObject.AreEqual(DocumentChanges.Apply(before, DocumentChanges.Between(before, document, 0)), document));
        var characters = Object(document, "characterData");
        var teams = List(document, "teams").Cast<DocumentObject>().ToArray();
        Assert.InRange(Number(document, "fieldPosition"), -1, 1);
        Assert.InRange(Number(document, "turnNumber"), 0, 16);
        foreach (var team in teams)
        {
            var cards = List(team, "cards");
            Assert.InRange(Number(team, "energy"), 0, MatchRules.MostEnergy);
            Assert.InRange(Number(team, "goals"), 0, MatchRules.GoalLimit);
            Assert.InRange(Number(team, "strikes"), 0, MatchRules.StrikeLimit);
            // Every card is in exactly one place, and neither deck nor hand tells in which order the cards came.
            var places = new int[cards.Length];
            // Each place a card is found in adds one to its count, and the counts are judged
            // together below.
            foreach (var pile in (string[])["deck", "hand", "discardPile"])
            {
                // Deck and hand have to rise strictly: 2, 5, 9 passes, while 5, 2 would give away
                // the order. The discard pile may keep its own order.
                var last = -1.0;
                foreach (var card in Numbers(team, pile))
                {
                    places[(int)card]++;
                    Assert.True(card > last || pile == "discardPile");
                    last = card;
                }
            }
            // A slot without a number of at least 0 is empty and counts for no card.
            foreach (var column in List(team, "activeCards"))
                foreach (var card in (object?[])column!)
                    if (card is >= 0.0 and var index)
                        places[(int)index]++;
            if (Number(team, "activeGoalkeeper") is >= 0 and var goalkeeper)
                places[goalkeeper]++;
            // A count of 0 is a card that got lost, 2 one that is in two places.
            Assert.True(Array.TrueForAll(places, count => count == 1));
            // Card 0 is never discarded. It has to be looked for as a double: a boxed integer
            // equals no boxed double, and the check would pass whatever the pile holds.
            Assert.Equal(-1, Array.IndexOf(List(team, "discardPile"), 0.0));
            if (before is null)
                Assert.All(cards, card => Assert.NotNull(characters[(string)((DocumentObject)card!)["id"]!]));
        }

        var ball = Object(document, "ball");
        Assert.InRange(Number(ball, "team"), -1, 1);
        if (document["inputRequired"] is DocumentObject request)
        {
            Assert.InRange(Number(request, "teamIndex"), 0, 1);
            CheckOffers(Object(request, "payload"), teams, Number(request, "teamIndex"));
            // The same request must not come in two documents running. If the last document had
            // none, null is compared, and any id passes.
            Assert.NotEqual(before?["inputRequired"] is DocumentObject last ? last["id"] : null, request["id"]);
        }
        if (before is null)
            return;

        // What was shown once is gone from the next document, or there is a new event in its place.
        foreach (var name in Events)
            if (document[name] is DocumentObject shown && before[name] is DocumentObject old)
                Assert.NotEqual(old["id"] ?? old["uid"], shown["id"] ?? shown["uid"]);
        // Both teams' goals are added up, so a document brings one new goal at most, and none is
        // taken back.
        var goals = 0;
        for (var team = 0; team < 2; team++)
            goals += Number(teams[team], "goals") - Number((DocumentObject)List(before, "teams")[team]!, "goals");
        Assert.InRange(goals, 0, 1);
        // After a goal play is set up anew: no phase is running, the field position has changed
        // and the ball belongs to another team.
        if (goals == 1)
        {
            Assert.Null(document["phase"]);
            Assert.NotEqual(before["fieldPosition"], document["fieldPosition"]);
            Assert.NotEqual(Object(before, "ball")["team"], ball["team"]);
        }
    }

    static void CheckOffers(DocumentObject payload, DocumentObject[] teams, int team)
    {
        var hand = Numbers(teams[team], "hand");
        // The members are named after the cards they belong to, so each name has to be the number
        // of a card in the hand.
        if (payload["possibleDeployment"] is DocumentObject places)
            for (var i = 0; i < places.Count; i++)
                Assert.Contains(double.Parse(places[i].Name), hand);
        // Whoever must pick a number of cards has to be offered at least that many, or he could
        // never answer.
        if (payload["num"] is double count && payload["optional"] is false)
            Assert.InRange(List(payload, "cards").Length, (int)count, 100);
        if (payload["remaining"] is double && payload["optional"] is false)
            Assert.NotEmpty(List(payload, "cards"));
    }

    /// <summary>
    /// The number is a boxed double and has to be unboxed as one first. A direct cast to int would
    /// throw.
    /// </summary>
    static int Number(DocumentObject parent, string name) => (int)(double)parent[name]!;

    static DocumentObject Object(DocumentObject parent, string name) => (DocumentObject)parent[name]!;

    static object?[] List(DocumentObject parent, string name) => (object?[])parent[name]!;

    static double[] Numbers(DocumentObject parent, string name) => Array.ConvertAll(List(parent, name), number => (double)number!);
}
