/*
 * Checks how a GameModel turns a match document and the state of a drag into flags, and how the
 * document itself is copied and read. State builds each document from one fixed base plus the JSON
 * a test adds. The theory then has the Flags methods turn both teams into words such as 4.CanPlace
 * and compares them with its row, while the other tests look at serialised text and single values.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.Match;

public sealed class GameModelTests
{
    static readonly LocalDataState Local = new(10, new Dictionary<string, CardData?>());

    /// <summary>
    /// Card 4 may go to (0,0), which would remove card 1, or to (1,1), and card 5 only to (1,0).
    /// The base document gives card 1 no ability called UNKNOWN, and the rows expect no flag for
    /// it.
    /// </summary>
    const string Moves = """
        {"type": "chooseAction", "payload": {
            "possibleDeployment": {"4": [{"slot": {"x": 0, "y": 0}, "removedCards": [1]}, {"slot": {"x": 1, "y": 1}, "removedCards": []}], "5": [{"slot": {"x": 1, "y": 0}}]},
            "possibleMoves": {"2": [{"x": 0, "y": 0}]}, "validReceivers": [1], "goalkeepersToPlace": [0],
            "possibleSkillBoosts": {"4": [2]}, "possibleAbilities": {"1": ["KICK", "UNKNOWN"]}, "canYield": true}}
        """;

    /// <summary>
    /// What the player may do, and what a drag shows, as the names of all flags that are set. Cards 1 and 2 are on the pitch.
    /// </summary>
    [Theory]
    [InlineData(Moves, "{}",
        "0.CanPlaceGoalkeeper 1.ValidReceiver 1.ValidReplace 1.KICK 2.CanMove 2.ValidSkillBoost 4.CanPlace 4.CanSkillBoost 5.CanPlace (0,0).ValidPlace (1,0).ValidPlace (1,1).ValidPlace keeper.ValidPlace")]
    [InlineData(Moves, """{"cardToPlace": 4}""",
        "1.ValidReceiver 1.ValidReplace 1.KICK 2.ValidSkillBoost 2.CanBeSkillBoosted 4.CanPlace 4.Placing 4.CanSkillBoost (0,0).ValidPlace (0,0).CanPlace (1,0).ValidPlace (1,1).ValidPlace (1,1).CanPlace")]
    [InlineData(Moves, """{"cardToPlace": 4, "placingSlot": {"x": 0, "y": 0}}""", "+1.Removing +(0,0).Placing")]
    [InlineData(Moves, """{"cardToPlace": 4, "placingSlot": {"x": 0, "y": 0}, "skillBoostedCard": 2}""", "-1.Removing +2.SkillBoosting")]
    [InlineData(Moves, """{"cardToPlace": 0, "placingGoalkeeper": true}""", "+keeper.CanPlace +keeper.Placing -4.CanPlace")]
    [InlineData(
        Moves, """{"movingCard": 2, "movingSlot": {"x": 0, "y": 0}}""", "+2.Moving +(0,0).CanMove +(0,0).Moving +1.PreviewPosition")]
    [InlineData(Moves, """{"passing": true, "receivingCard": 1}""", "+1.CanReceive +1.Receiving -2.CanMove")]
    [InlineData("""{"type": "discardCard", "payload": {"cards": [4, 5]}}""", "{}", "4.CanDiscard 5.CanDiscard")]
    [InlineData(
        """{"type": "discardCard", "payload": {"cards": [4, 5]}}""", """{"cardToDiscard": 5, "discarding": true}""",
        "5.CanDiscard 5.Discarding")]
    [InlineData("""{"type": "pickActiveCards", "payload": {"num": 1, "cards": [{"team": 0, "card": 1}, {"team": 1, "card": 2}]}}""",
        """{"selectedActiveCards": [{"team": 1, "card": 2}]}""", "1.CanBeSelected other:2.CanBeSelected other:2.IsSelected")]
    [InlineData("""{"type": "chooseAction"}""", "{}", "")]
    [InlineData("""{"teamIndex": 1, "type": "chooseAction", "payload": {"goalkeepersToPlace": [0]}}""", "{}", "")]
    public void Shows_what_may_be_done_and_what_a_drag_does(string request, string input, string expected)
    {
        var state = State($$"""{"inputRequired": {{request}}}""");
        var model = new GameModel(
            state, null, 0, 1, "match", JObject.Parse(input).ToObject<InputState>(MatchJson.Serialiser), Local, GameMode.Friendly);
        var flags = Flags(model.PlayerTeam).Concat(Flags(model.OpponentTeam).Select(flag => "other:" + flag)).ToList();
        // A row without signs must list all flags in exact order, and an empty row demands that
        // there are none. With signs each word is checked alone: +1.Removing must be among the
        // flags, -1.Removing must not, and flags not named are ignored. Sign all words of a row or
        // none, because one sign makes the check cut the first character off each word.
        var words = expected.Split(' ', StringSplitOptions.RemoveEmptyEntries).ToList();
        if (words.Any(word => word[0] is '+' or '-'))
            Assert.All(words, word => Assert.Equal(word[0] == '+', flags.Contains(word[1..])));
        else
            Assert.Equal(words, flags);
    }

    [Fact]
    public void A_copy_can_be_changed_without_touching_what_is_shown()
    {
        var state = State("{}");
        state.UpdateIndex = 7;
        var before = JObject.FromObject(state, MatchJson.Serialiser).ToString();
        var copy = state.Clone();
        Assert.Equal((7, before), (copy.UpdateIndex, JObject.FromObject(copy, MatchJson.Serialiser).ToString()));

        // These changes reach into the hand, an inner array of the pitch, a card and the ball.
        // Were one of them shared with the source, its text would no longer equal the one taken
        // before.
        copy.Teams[0].Hand[0] = 9;
        copy.Teams[0].ActiveCards[1][1] = 9;
        copy.Teams[0].Cards[2].SkillBoost = new("", 4);
        copy.Teams[0].Energy = copy.Ball.Team = copy.TurnNumber = 9;
        Assert.Equal(before, JObject.FromObject(state, MatchJson.Serialiser).ToString());
    }

    [Fact]
    public void Reads_what_is_missing_or_unknown_as_nothing()
    {
        var state = State("""{"ball": {"movementType": "teleport"}, "phase": {"phase": "fast", "later": {"x": []}}}""");
        Assert.Equal(
            (MovementType.Invalid, GamePhase.Fast, (int?)null), (state.Ball.MovementType, state.Phase!.Phase, state.Teams[0].Strikes));
        var model = new GameModel(state, state, 0, 1, "match", new(), Local, GameMode.Friendly);
        Assert.Equal((null, -1), (model.Ftue.NewStage, model.Ftue.CardIndex));
    }

    static GameState State(string more)
    {
        // A card's index is its position in cards, 0 to 5. In activeCards -1 is an empty slot, so
        // card 1 stands at (0,0) and card 2 at (1,1).
        const string team = """
            {"cards": [{"id": "A"}, {"id": "A", "abilities": {"KICK": {"type": "activate"}}}, {"id": "A"}, {"id": "A"}, {"id": "A"}, {"id": "A"}],
             "hand": [0, 4, 5], "activeCards": [[1, -1], [-1, 2]], "activeGoalkeeper": -1}
            """;
        var document =
            JObject.Parse(
                $$$"""{"gameContext": {"teamData": [{"name": "One"}, {"name": "Two"}]}, "characterData": {"A": {"position": "forward"}}, "teams": [{{{team}}}, {{{team}}}]}""");
        // Merge joins objects key by key but appends arrays by default, so a teams array in the
        // extra JSON would add teams instead of changing these two.
        document.Merge(JObject.Parse(more));
        return document.ToObject<GameState>(MatchJson.Serialiser)!;
    }

    /// <summary>
    /// Exact rows depend on this order: card by card its flags, preview and usable abilities, then
    /// the slots column by column, then the goalkeeper's slot.
    /// </summary>
    static IEnumerable<string> Flags(TeamModel team) =>
    [
        .. team.Cards.SelectMany(card => Flags(card, $"{card.CardIndex}")
            .Concat(card.PreviewPosition != null ? [$"{card.CardIndex}.PreviewPosition"] : [])
            .Concat(card.Abilities.Values.Where(ability => ability.CanActivate).Select(ability => $"{card.CardIndex}.{ability.Id}"))),
        .. team.ActiveCards.SelectMany(column => column).SelectMany(slot => Flags(slot, $"({slot.Position.X},{slot.Position.Y})")),
        .. Flags(team.GoalkeeperSlot, "keeper"),
    ];

    /// <summary>
    /// Reflection finds each public bool property that is true and uses its name as the word.
    /// Adding or renaming such a property on these models can therefore change what the exact rows
    /// must list.
    /// </summary>
    static IEnumerable<string> Flags(object model, string name) => model.GetType().GetProperties()
        .Where(property => property.Name != "IsPlayer" && property.PropertyType == typeof(bool) && (bool)property.GetValue(model)!)
        .Select(property => $"{name}.{property.Name}");
}
