using System.Numerics;
using Fieldmark.Client.Core;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.Navigation;
using Fieldmark.Engine;
using Fieldmark.Game.Match.Flow;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Match.Recorded;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Game.Tests.Match.Pitch;

/// <summary>The real client in a moment of the recorded match. The server notes what the player does and answers nothing.</summary>
sealed class MatchMoment : IDisposable
{
    readonly ScriptedMatchServer _server = new();
    readonly TaskCompletionSource<GameState> _next = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public MatchMoment(Func<GameModel, bool> moment, int player = 0, string? cue = null)
    {
        Model = RecordedMatch.First(moment, player);
        var state = Model.State.Clone();
        state.Ftue = new FtueState { Stage = cue };
        _server.Joins =
        [
            async stream =>
            {
                await stream.Send(Document(state));
                await stream.Open(Document(await _next.Task));
            },
        ];
        var found = _server.Found();
        found.Match.PlayerIndex = player;
        var options = new MatchStartOptions(found, GameMode.Friendly, -1);
        Game.Get<INavigationService>().PushState("/match", new Parameters { { "matchStartOptions", options } });
        // A lesson's hint may lie over the middle of the screen, so it isn't looked for by eye.
        Game.StepUntil(() => Game.Runtime.Scenes.FindAll<MatchScreenViewModel>().Any(screen => screen.IsLive), "the match");
        Screen = Game.Runtime.Scenes.FindAll<MatchScreenViewModel>().Single();
        var centre = Slot(new(new(1, 0)));
        Game.StepUntil(() => Screen.Object.Contains(Game.Runtime.Input.FindAt(centre.StageMiddle)), "the pitch uncovered");
        Game.Runtime.Sounds.Posted += (sound, _) => Heard.Add(sound.Name);
    }

    public TestGame Game { get; } = TestGame.AtHome(Player.PastAcademy);

    public GameModel Model { get; }

    public MatchScreenViewModel Screen { get; }

    public List<string> Heard { get; } = [];

    public bool HasActed => !_server.Received.IsEmpty;

    /// <summary>All that the player has sent.</summary>
    public IEnumerable<JObject> Actions => _server.Received.Select(JObject.Parse);

    public IEnumerable<CardSlotViewModel> LitSlots =>
        Screen.Pitch.Object.FindAll<CardSlotViewModel>().Where(slot => slot.Model is { AcceptsCard: true } or { CanReceive: true });

    /// <summary>Where the card of the hand is seen, as opposed to its place in the fan.</summary>
    public static Vector2 Seen(HandCardViewModel card) => card.Body.Object.StageMiddle;

    public HandCardViewModel Card(Func<HandCardModel, bool> which) =>
        Game.See<HandCardViewModel>(card => card.Model is { Player: true } model && which(model));

    public PitchCardViewModel OnPitch(Func<PitchCardModel, bool> which) => Game.See<PitchCardViewModel>(card => which(card.Model!));

    public SceneObject Slot(FieldPosition position) => Screen.Pitch.Grid.GetSlot(true, position)!.GetCardTransform();

    /// <summary>Waits for the one action that the player has sent.</summary>
    public JObject Action()
    {
        Game.StepUntil(() => HasActed, "an action");
        return Actions.Single();
    }

    /// <summary>The server sends one more state.</summary>
    public void GoOn(Action<GameState> change)
    {
        var next = Model.State.Clone();
        change(next);
        _next.SetResult(next);
    }

    /// <summary>The server asks the same once more, as if what the player has done changed nothing.</summary>
    public void AskAnew(int team) => GoOn(state => state.InputRequired = new()
    {
        Id = "next", TeamIndex = team, Type = state.InputRequired!.Type, Payload = state.InputRequired.Payload,
    });

    /// <param name="answer">Ends when the server has made up its mind; without it that takes no time.</param>
    public void RefuseActions(Task? answer = null) => _server.OnAction = async () =>
    {
        await (answer ?? Task.CompletedTask);
        throw ScriptedMatchServer.Stream.Refuse(Grpc.Core.StatusCode.FailedPrecondition, "illegal_action");
    };

    public void AcceptActions() => _server.OnAction = () => Task.CompletedTask;

    public void Dispose()
    {
        _next.TrySetCanceled();
        Game.Dispose();
        _server.Dispose();
    }

    static string Document(GameState state) => JObject.FromObject(state, MatchJson.Serialiser).ToString();
}
