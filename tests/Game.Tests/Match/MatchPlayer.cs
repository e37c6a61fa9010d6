/*
 * Plays one side of a match through the client's own service, choosing at random among the moves
 * the client's model allows. The constructor joins and subscribes; from then on `Show` turns each
 * state that arrives into `_model`, and `Play`, called repeatedly from outside, reads the open
 * request from that model and invokes one matching answer. `_answered` ties the two together: it
 * stops a second answer to the same request until the first one fails. States are observed on the
 * main thread of the game.
 */
using System.Diagnostics;
using System.Reactive.Linq;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.MatchState.Session;
using Fieldmark.Client.PlayerState;
using Fieldmark.Engine;

namespace Fieldmark.Game.Tests.Match;

/// <summary>A player who knows only what the client shows, and does only what it lets him do.</summary>
sealed class MatchPlayer : IDisposable
{
    static readonly LocalDataState Local = new(10, new Dictionary<string, CardData?>());

    readonly IMatchService _service;
    readonly MatchStartOptions _options;
    readonly Random _random;
    readonly IDisposable _states;
    /// <summary>
    /// Null until a state at or after the start index has come; until then `Play` does nothing.
    /// </summary>
    GameModel? _model;
    /// <summary>
    /// Id of the request that was answered last; null again once that answer has failed.
    /// </summary>
    string? _answered;
    long _failedAt;

    public MatchPlayer(TestGame game, MatchStartOptions options, Random random)
    {
        (_service, _options, _random) = (game.Get<IMatchService>(), options, random);
        // The join is only started here; the caller has to step the game until the task completes.
        Joining = _service.JoinMatch(options);
        _states = _service.GameState.ObserveOn(game.Runtime.MainThread).Subscribe(Show);
    }

    public Task<bool> Joining { get; }

    public string MatchId => _options.MatchFoundResponse.Match.Id;

    /// <summary>Every state that came, in order.</summary>
    public List<GameState> States { get; } = [];

    public EndState? End => States.Count == 0 ? null : States[^1].EndState;

    /// <summary>For how long nothing has been heard of the match.</summary>
    public Stopwatch LastNews { get; } = Stopwatch.StartNew();

    /// <summary>How often the player had to try again.</summary>
    public int Failures { get; private set; }

    /// <summary>Answers the open request, if there is one. To be called again and again.</summary>
    public void Play()
    {
        // Nobody tries again within the same breath.
        if (Environment.TickCount64 - _failedAt < 20)
            return;
        // Passes over a request without an id, one meant for the other team, and one already
        // answered, so repeated calls do no harm.
        if (_model?.State.InputRequired is not { Id: { } id } request || request.TeamIndex != _model.PlayerIndex || id == _answered)
            return;
        // Set before the action runs, because a failure may be reported from within the call
        // itself and must find the id here to clear it.
        _answered = id;
        // The last case serves both kinds of picking; `Pick` tells them apart by the request's
        // type.
        var choices = request.Type switch
        {
            InputRequired.ChooseAction => Moves(id, MatchJson.Read<ChooseActionInputPayload>(request.Payload)!),
            InputRequired.DiscardCard => Discards(id, MatchJson.Read<DiscardCardsPayload>(request.Payload)!),
            _ => [Pick(request, MatchJson.Read<PickActiveCardsPayload>(request.Payload)!)],
        };
        // Needs at least one choice: `Next(0)` gives 0, and the index into an empty list would
        // throw.
        choices[_random.Next(choices.Count)](() =>
        {
            // Counts late failures too, though only one that belongs to the latest answer reopens
            // its request.
            Failures++;
            // As on the screen, the request is open again, until a later state says otherwise.
            if (_answered == id)
                (_answered, _failedAt) = (null, Environment.TickCount64);
        });
    }

    public void Dispose() => _states.Dispose();

    void Show(GameState state)
    {
        // Recorded before the check below, so states older than the start index are listed and
        // count as news, but never reach the model.
        States.Add(state);
        LastNews.Restart();
        if (state.UpdateIndex < _options.StartIndex)
            return;
        // Built before the field is replaced, so the new model gets the state of the one before as
        // its predecessor.
        _model = Model(state, new());
        // Tells the service how far the player has seen; a rejoin starts from that index.
        _service.SetLatestGameDeltaIndex(state.UpdateIndex);
    }

    GameModel Model(GameState state, InputState input)
    {
        var match = _options.MatchFoundResponse.Match;
        // Teams are numbered 0 and 1, so `1 - PlayerIndex` is the opponent.
        return new(state, _model?.State, match.PlayerIndex, 1 - match.PlayerIndex, match.Id, input, Local, _options.GameMode);
    }

    /// <summary>What the team would look like during a drag.</summary>
    TeamModel During(InputState input) => Model(_model!.State, input).PlayerTeam;

    /// <summary>
    /// Collects calls that are ready to be made; nothing is sent until `Play` invokes one with its
    /// failure callback.
    /// </summary>
    List<Action<Action>> Moves(string id, ChooseActionInputPayload payload)
    {
        var team = _model!.PlayerTeam;
        var choices = new List<Action<Action>>();
        foreach (var card in team.Hand)
        {
            var index = card.CardIndex;
            if (card.CanPlaceGoalkeeper)
                choices.Add(failed => _service.ActionPlaceGoalkeeper(id, index, failed));
            if (!card.CanPlace && !card.CanSkillBoost)
                continue;
            // Slots and targets are marked only in a model in which this card is being dragged, so
            // each hand card needs a model of its own.
            var placing = During(new() { CardToPlace = index });
            choices.AddRange(placing.ActiveCards.SelectMany(column => column).Where(slot => slot.CanPlace)
                .Select(slot => (Action<Action>)(failed => _service.ActionPlaceCard(id, index, slot.Position, failed))));
            // The card on the pitch is the target, and the dragged card from the hand is the
            // duplicate spent on it.
            choices.AddRange(placing.Cards.Where(target => target.CanBeSkillBoosted)
                .Select(target => (Action<Action>)(failed => _service.ActionSkillBoost(id, target.CardIndex, index, failed))));
        }
        foreach (var card in team.Cards.Where(card => card.CanMove))
            choices.AddRange(
                During(new() { MovingCard = card.CardIndex }).ActiveCards.SelectMany(column => column).Where(slot => slot.CanMove)
                .Select(slot => (Action<Action>)(failed => _service.ActionMoveCard(id, card.CardIndex, slot.Position, failed))));
        choices.AddRange(During(new() { Passing = true }).Cards.Where(card => card.CanReceive)
            .Select(card => (Action<Action>)(failed => _service.ActionPassBall(id, card.CardIndex, failed))));
        choices.AddRange(team.Cards.SelectMany(card => card.Abilities.Values.Where(ability => ability.CanActivate)
            .Select(ability => (Action<Action>)(failed => _service.ActionActivateAbility(id, card.CardIndex, ability.Id, failed)))));
        // Nobody would want to see every turn filled with all that can be done.
        if (payload.CanYield && (choices.Count == 0 || _random.Next(3) == 0))
            return [failed => _service.ActionYield(id, failed)];
        // Reached with an empty list only when nothing can be done and yielding isn't allowed;
        // where it is allowed, other moves win two times in three.
        return choices;
    }

    /// <summary>
    /// An optional discard adds card -1, which stands for discarding nothing.
    /// </summary>
    List<Action<Action>> Discards(string id, DiscardCardsPayload payload) =>
    [
        .. _model!.PlayerTeam.Hand.Where(card => card.CanDiscard)
            .Select(card => (Action<Action>)(failed => _service.DiscardCard(id, card.CardIndex, failed))),
        .. payload.Optional ? [failed => _service.DiscardCard(id, -1, failed)] : Array.Empty<Action<Action>>(),
    ];

    Action<Action> Pick(InputRequired request, PickActiveCardsPayload payload)
    {
        var isOnPitch = request.Type == InputRequired.PickActiveCards;
        // Picks on the pitch may come from both teams, as marked in the model; a selection brings
        // its cards in the payload.
        var offered = isOnPitch
            ? _model!.Teams.SelectMany(team =>
                team.Cards.Where(card => card.CanBeSelected).Select(card => new CardReference(team.TeamIndex, card.CardIndex))).ToArray()
            : payload.Cards;
        _random.Shuffle(offered);
        // With `Num` 2, an optional pick takes 0, 1 or 2 cards and a required one takes 2, or
        // fewer if fewer are offered.
        var picked = offered[..Math.Min(offered.Length, payload.Optional ? _random.Next(payload.Num + 1) : payload.Num)];
        return failed =>
        {
            if (isOnPitch)
                _service.PickActiveCards(request.Id!, picked, failed);
            else
                _service.PickSelectionCards(request.Id!, picked, failed);
        };
    }
}
