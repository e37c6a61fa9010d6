/*
 * A player at the other end of the connection. Join opens the stream, Next applies one batch of
 * changes to Document, and Play goes on reading and answers each request for its own team with a
 * random choice from the offers. Join has to come before Next, Until and Play, and can be called
 * again after the connection was lost. Token, team and answered requests outlive a new Join, while
 * document and version begin afresh.
 */
using System.Diagnostics;
using Fieldmark.Backend.Match;
using Fieldmark.Backend.World;
using Games.Corvane.Stonegate.V2;
using Google.Protobuf.WellKnownTypes;
using Grpc.Core;
using Grpc.Net.Client;

namespace Fieldmark.Backend.Tests.Match;

/// <summary>Takes part in a match over the wire: it knows nothing but what the server sends, and does what is offered.</summary>
sealed class MatchClient : IDisposable
{
    readonly GrpcChannel _channel;
    readonly Dice _dice;
    /// <summary>
    /// The ids of requests that were answered or at least tried. It is kept over a new Join,
    /// because the server may show the same request again.
    /// </summary>
    readonly HashSet<string> _answered = [];
    AsyncServerStreamingCall<JoinResponse>? _stream;

    public MatchClient(int port, string token, int team)
    {
        _channel = GrpcChannel.ForAddress($"http://127.0.0.1:{port}");
        Calls = new(_channel);
        (Token, Team, _dice) = (token, team, new Dice(token));
    }

    public Stonegate.StonegateClient Calls { get; }
    public string Token { get; }
    public int Team { get; }

    /// <summary>How long the player thinks about each answer.</summary>
    public TimeSpan Pause { get; init; }

    /// <summary>How many milliseconds the server took for each accepted answer.</summary>
    public List<double> AnswerTimes { get; } = [];

    /// <summary>
    /// Null until the first batch after a Join has been applied.
    /// </summary>
    public DocumentObject? Document { get; private set; }
    public int Version { get; private set; } = -1;

    /// <summary>
    /// Null while nobody is asked, and also while it is the opponent who is asked.
    /// </summary>
    public DocumentObject? Request =>
        Document?["inputRequired"] is DocumentObject request && (int)(double)request["teamIndex"]! == Team ? request : null;

    /// <summary>
    /// With version -1 the first batch has to be number 0, or one that replaces the whole document.
    /// Waiting for the headers makes sure that the server has taken up the call before this
    /// returns. A refusal may show only in Next, so callers that expect one call both.
    /// </summary>
    public async Task Join()
    {
        (Document, Version) = (null, -1);
        _stream?.Dispose();
        _stream = Calls.Join(new() { JoinToken = Token });
        await _stream.ResponseHeadersAsync;
    }

    /// <summary>Applies the next batch. False when the server has ended the stream.</summary>
    public async Task<bool> Next()
    {
        // A server that falls silent makes the test fail after twenty real seconds instead of
        // hanging.
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(20));
        if (!await _stream!.ResponseStream.MoveNext(limit.Token))
            return false;
        var batch = _stream.ResponseStream.Current.StateChanged;
        // The stream would hold on to it while the player thinks. A hundred such lengthen the collector's pauses, and so the times below.
        _stream.ResponseStream.Current.StateChanged = null;
        // A restarted server leaves numbers out, and then sends the whole document.
        if (batch.Version != Version + 1 && !(batch.Version > Version && batch.Deltas is [{ TypeCase: Delta.TypeOneofCase.Replace, Path.Count: 0 }]))
            throw new InvalidDataException($"Batch {batch.Version} follows {Version}.");
        // Reached only by a batch that fits: after version 7 that is 8, or a later one whose
        // single change replaces the whole document. Applying any other would build a document
        // that the server never had.
        Document = DocumentChanges.Apply(Document, batch);
        Version = batch.Version;
        return true;
    }

    /// <summary>
    /// The condition is tried before anything is read, so this returns at once if it holds already,
    /// and reads no batch more than it needs.
    /// </summary>
    public async Task Until(Func<bool> isReached)
    {
        while (!isReached())
            if (!await Next())
                throw new InvalidOperationException("The match has ended.");
    }

    /// <summary>
    /// A refused action comes back as an RpcException with its code in the trailers.
    /// </summary>
    public async Task Act(Struct action) => await Calls.ActionAsync(new() { JoinToken = Token, Payload = Value.ForStruct(action) });

    public async Task Leave() => await Calls.DestroyTokenAsync(new() { JoinToken = Token });

    /// <summary>Plays on until the end of the match, or until some requests have been answered. Each is answered once.</summary>
    public async Task Play(int answers = int.MaxValue)
    {
        while (Document?["endState"] is null && answers > 0)
        {
            // Add is false for an id that is known, so a request already dealt with leads on to
            // Next and its successor. Nothing is added while there is no request.
            if (Request is { } request && _answered.Add((string)request["id"]!))
            {
                try
                {
                    if (Pause > TimeSpan.Zero)
                        await Task.Delay(Pause);
                    // Pause and choice come before the clock starts, so the time is the server's
                    // and the connection's alone.
                    var action = Choose(request);
                    var start = Stopwatch.GetTimestamp();
                    await Act(action);
                    AnswerTimes.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                    // Only accepted answers count. One that is refused as stale or too late leaves
                    // the number as it was.
                    answers--;
                }
                catch (RpcException failure) when (failure.Trailers.GetValue("zqv-error-code") is "stale_input" or "match_over")
                {
                    // After joining anew, old requests come by again, and after a concession the last one.
                }
            }
            else if (!await Next())
                throw new InvalidOperationException("The stream ended before the match.");
        }
    }

    public static Struct Yield(DocumentObject request) => Answer(request, "chooseAction", ("actionType", "yield"));

    /// <summary>
    /// Answers from the payload alone. One without possibleDeployment asks for cards: the first is
    /// taken, and if there is none the answer is -1 for a discard and an empty list otherwise.
    /// </summary>
    Struct Choose(DocumentObject request)
    {
        var payload = (DocumentObject)request["payload"]!;
        if (payload["possibleDeployment"] is not DocumentObject places)
        {
            var cards = (object?[])payload["cards"]!;
            return (string)request["type"]! == "discardCard"
                ? Answer(request, "discardCard", ("card", cards.FirstOrDefault() ?? -1.0))
                : Answer(request, (string)request["type"]!, ("cards", cards.Take(1).ToArray()));
        }
        // Functions rather than finished answers, so only the one that is picked gets built.
        var choices = new List<Func<Struct>>();
        // A yield is now and then preferred to all offers, so turns also end early.
        if (payload["canYield"] is true && _dice.Chance(30))
            return Yield(request);
        // Goes through offers of the form card to list. What an entry of the list means depends on
        // the action: for a boost it is the target and the card is the duplicate given up for it,
        // for an ability its id, and otherwise a position.
        void Add(DocumentObject offers, string action, Func<object?, object?> position)
        {
            for (var i = 0; i < offers.Count; i++)
                foreach (var offer in (object?[])offers[i].Value!)
                {
                    var card = double.Parse(offers[i].Name);
                    choices.Add(action switch
                    {
                        "skillBoost" => () =>
                            Answer(request, "chooseAction", ("actionType", action), ("target", offer), ("duplicate", card)),
                        "activateAbility" => () =>
                            Answer(request, "chooseAction", ("actionType", action), ("card", card), ("abilityId", offer)),
                        _ => () => Answer(request, "chooseAction", ("actionType", action), ("card", card), ("position", position(offer))),
                    });
                }
        }
        // Here an offer is an object with a slot in it, while the moves below offer the bare slot.
        Add(places, "placeCard", offer => ((DocumentObject)offer!)["slot"]);
        Add((DocumentObject)payload["possibleMoves"]!, "moveCard", offer => offer);
        Add((DocumentObject)payload["possibleSkillBoosts"]!, "skillBoost", offer => offer);
        Add((DocumentObject)payload["possibleAbilities"]!, "activateAbility", offer => offer);
        foreach (var card in (object?[])payload["validReceivers"]!)
            choices.Add(() => Answer(request, "chooseAction", ("actionType", "passBall"), ("target", card)));
        foreach (var card in (object?[])payload["goalkeepersToPlace"]!)
            choices.Add(() => Answer(request, "chooseAction", ("actionType", "placeGoalkeeper"), ("card", card)));
        // With nothing on offer only a yield is left, whether the payload names it or not.
        return choices.Count == 0 ? Yield(request) : _dice.Pick(choices)();
    }

    /// <summary>
    /// The request's id is sent back with the answer; by it the server can tell a late answer from
    /// one to the current request.
    /// </summary>
    static Struct Answer(DocumentObject request, string type, params (string, object?)[] members) =>
        DocumentObject.ToValue(new DocumentObject([("id", request["id"]), ("type", type), .. members])).StructValue;

    public void Dispose()
    {
        _stream?.Dispose();
        _channel.Dispose();
    }
}
