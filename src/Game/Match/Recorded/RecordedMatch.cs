using Fieldmark.Client.Core;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.PlayerState;
using Games.Corvane.Stonegate.V2;
using Newtonsoft.Json.Linq;
using Delta = Fieldmark.Client.MatchState.Session.Delta;

namespace Fieldmark.Game.Match.Recorded;

/// <summary>A whole match as the match server sent it, for test scenes. Both teams are asked for their moves as people are.</summary>
public static class RecordedMatch
{
    public static readonly string BatchesFile = Content.Path("recordings", "match.jsonl");
    public static readonly string CardsFile = Content.Path("recordings", "cards.json");

    static readonly Lazy<List<GameState>> Replayed = new(Replay);
    static readonly Lazy<Dictionary<string, CardData?>> Definitions =
        new(static () => JObject.Parse(File.ReadAllText(CardsFile))["cards"]!.ToObject<Dictionary<string, CardData?>>()!);

    public static IReadOnlyList<GameState> States => Replayed.Value;

    public static IReadOnlyDictionary<string, CardData?> Cards => Definitions.Value;

    /// <summary>A state as one of the teams sees it, following the one before.</summary>
    public static GameModel Game(int index, int player = 0) => Game(States[index], States[Math.Max(0, index - 1)], player);

    public static GameModel Game(GameState state, GameState? lastState, int player = 0, InputState? input = null) =>
        new(state, lastState, player, 1 - player, "K7F2-9QX", input ?? new(), new LocalDataState(10, Cards), GameMode.Friendly);

    /// <summary>The first moment of the match at which this holds.</summary>
    public static GameModel First(Func<GameModel, bool> moment, int player = 0) => All(player).First(moment);

    public static IEnumerable<GameModel> All(int player = 0) => Enumerable.Range(0, States.Count).Select(index => Game(index, player));

    static List<GameState> Replay()
    {
        List<GameState> states = [];
        var store = new DeltaStore<GameState>(new SwitchableLogger(null));
        using var following = store.Subscribe(states.Add);
        foreach (var (index, batch) in File.ReadLines(BatchesFile).Index())
            store.ApplyDelta(index, StateChanged.Parser.ParseJson(batch).Deltas.Select(Delta.From));
        states.RemoveAll(static state => state.Teams.Length == 0);
        return states;
    }
}
