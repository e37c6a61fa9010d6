using Fieldmark.Backend.Calls;
using Fieldmark.Backend.Match;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Backend.Modes;

/// <summary>The conversation that all modes share: one request, then the outcome. A client gives up by closing its side.</summary>
sealed class FindMatch(GameWorld world, PlayerClock clock, Matchmaker matchmaker, RunningMatches matches)
{
    public async Task ForDeck(
        GameMode mode, IAsyncStreamReader<FindMatchRequest> requests, IServerStreamWriter<FindMatchResponse> responses,
        ServerCallContext call)
    {
        if (!await requests.MoveNext(call.CancellationToken))
            throw GaveUp();
        var request = requests.Current;
        var player = clock.Advance(call.State());
        if (mode == GameMode.Competitive)
        {
            if (player.MatchesPlayed < Leagues.MatchesBeforeOpening)
                throw new Refusal(ErrorCodes.CompetitionLocked);
            matches.CheckEnergy(player);
        }
        var deck = player.Decks.Find(deck => deck.Id == request.DeckId && deck.Season == request.Season)
            ?? throw new Refusal(ErrorCodes.DeckUnknown);
        var errors = DeckRules.Broken(world, player, deck.CardIds, deck.Season, mode).ToList();
        if (errors.Count > 0)
        {
            await responses.WriteAsync(new() { InvalidDeck = new() { Errors = { errors } } });
            return;
        }
        await Search(new(mode, call.Player(), deck.CardIds, deck.Season, ""), requests, responses, call);
    }

    public async Task Search<TRequest>(
        MatchSearch search, IAsyncStreamReader<TRequest> requests, IServerStreamWriter<FindMatchResponse> responses, ServerCallContext call)
    {
        // Matches are played where they are found, so the way that led here leads there as well.
        if (!Uri.TryCreate("http://" + call.Host, UriKind.Absolute, out var here))
            throw new Refusal(ErrorCodes.RequestInvalid, StatusCode.InvalidArgument);
        using var gaveUp = CancellationTokenSource.CreateLinkedTokenSource(call.CancellationToken);
        var closing = CancelOnClose(requests, gaveUp);
        try
        {
            var found = await matchmaker.Find(search, gaveUp.Token);
            found.Server = new() { Address = here.Host, GrpcPort = here.Port, GrpcInsecure = !call.GetHttpContext().Request.IsHttps };
            await responses.WriteAsync(new() { MatchFound = found });
        }
        catch (OperationCanceledException) when (gaveUp.IsCancellationRequested)
        {
            throw GaveUp();
        }
        finally
        {
            // A read that outlives its call would break the next one on this connection.
            await gaveUp.CancelAsync();
            await closing;
        }
    }

    public ValidateDeckResponse Validate(GameMode mode, ValidateDeckRequest request, ServerCallContext call) =>
        new() { Errors = { DeckRules.Broken(world, call.State(), request.CardIds, request.Season, mode) } };

    static async Task CancelOnClose<TRequest>(IAsyncStreamReader<TRequest> requests, CancellationTokenSource gaveUp)
    {
        try
        {
            while (await requests.MoveNext(gaveUp.Token))
            {
                // Whatever else a client sends on this stream means nothing.
            }
            await gaveUp.CancelAsync();
        }
        catch (Exception)
        {
            // The call is over, one way or the other.
        }
    }

    static RpcException GaveUp() => new(new Status(StatusCode.Cancelled, "The player stopped searching"));
}
