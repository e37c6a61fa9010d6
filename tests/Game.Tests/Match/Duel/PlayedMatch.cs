using Fieldmark.Backend.Match;
using Fieldmark.Backend.World;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Newtonsoft.Json.Linq;
using CardData = Fieldmark.Client.PlayerState.CardData;
using GameMode = Fieldmark.Client.Core.GameMode;

namespace Fieldmark.Game.Tests.Match.Duel;

/// <summary>Matches that the real rules play between two computers, as a client is shown them.</summary>
static class PlayedMatch
{
    static readonly IReadOnlyList<Card> Season = CardGenerator.Generate(2);
    static readonly LocalDataState Local = new(10, new Dictionary<string, CardData?>());

    /// <summary>Each duel of one match, with the state after it. The player is either team, by the seed.</summary>
    public static IEnumerable<(GameModel Game, GameModel Next)> DuelsOf(int seed)
    {
        var documents = Play(seed);
        for (var i = 1; i < documents.Count; i++)
        {
            if (documents[i]["attack"] == null)
                continue;
            var (before, state, after) = (Read(documents[i - 1]), Read(documents[i]), Read(documents[i + 1]));
            yield return (Game(state, before, seed % 2), Game(after, state, seed % 2));
        }
    }

    /// <summary>The duels of one match after the other.</summary>
    public static IEnumerable<(GameModel Game, GameModel Next)> Duels(int matches = 200) =>
        Enumerable.Range(1, matches).SelectMany(DuelsOf);

    /// <summary>Every question of one match between two people, as whoever is asked sees it.</summary>
    public static IEnumerable<(MatchState State, GameModel Game)> Requests(int seed)
    {
        var setup = Setup(seed);
        setup = setup with { Teams = [.. setup.Teams.Select(team => team with { Computer = null })] };
        var change = MatchRules.KickOff(MatchRules.Begin(setup).State, 0);
        while (change.State.Request is { } request)
        {
            yield return (change.State, Game(Read(change.Documents[^1]), null, request.Team));
            change = MatchRules.Act(change.State, request.Team, request.Id, ComputerPlayer.PlayByHabit(change.State), 0);
        }
    }

    public static GameModel Game(GameState state, GameState? before, int player, GameMode mode = GameMode.Friendly) =>
        new(state, before, player, 1 - player, "match", new InputState(), Local, mode);

    static List<DocumentObject> Play(int seed)
    {
        var change = MatchRules.KickOff(MatchRules.Begin(Setup(seed)).State, 0);
        var documents = change.Documents.ToList();
        while (change.State.Request is { } request)
        {
            change = MatchRules.Act(change.State, request.Team, request.Id, ComputerPlayer.PlayByHabit(change.State), 0);
            documents.AddRange(change.Documents);
        }
        return documents;
    }

    static MatchSetup Setup(int seed)
    {
        var dice = new Dice((ulong)seed);
        var cards = Season.Where(card => card.IsPlayable).ToList();
        dice.Shuffle(cards);
        // Several versions of the same footballers, so that some cards are boosted and flip twice.
        var outfield = cards.Where(card => !card.IsGoalkeeper).GroupBy(card => card.FirstName + card.SecondName)
            .SelectMany(versions => versions.Take(2));
        List<Card> deck = [cards.First(card => card.IsGoalkeeper), .. outfield.Take(MatchRules.DeckSize - 1)];
        TeamSetup Team(string name, IReadOnlyList<Card> cards) =>
            new(name, new("avatar", "banner", "ball", "back"), new(4, 27, 8, 2, 3, 9), cards, 100);
        TeamSetup[] teams = [Team("Mirela_K", deck), Team("Osric_77", ComputerDeck.Against(deck, Season, dice))];
        return new(Backend.Modes.GameMode.Friendly, teams, (ulong)seed);
    }

    static GameState Read(DocumentObject document) =>
        MatchJson.Read<GameState>(JObject.Parse(DocumentObject.ToValue(document).ToString()))!;
}
