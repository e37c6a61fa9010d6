/*
 * Creates an account on a local backend and searches for matches with it over gRPC, apart from the
 * client under test. The constructor gets a token, adds it to all later calls and starts Watch in
 * the background, which keeps the player's decks and the number of matches played. Find waits for
 * the first decks, so it blocks until Watch has heard of them. Disposing the channel is also what
 * ends Watch.
 */
using Games.Corvane.TesselMobilePresentation.Academy.V1;
using Games.Corvane.TesselMobilePresentation.Auth.V1;
using Games.Corvane.TesselMobilePresentation.Friendly.V1;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Games.Corvane.TesselMobilePresentation.V1;
using Grpc.Core;
using Grpc.Core.Interceptors;
using Grpc.Net.Client;

namespace Fieldmark.Game.Tests.Match;

/// <summary>A new player of a backend, who finds matches.</summary>
sealed class MatchFinder : IDisposable
{
    /// <summary>The backend may just have been started anew.</summary>
    static readonly CallOptions WhenReady = new CallOptions().WithWaitForReady();

    readonly GrpcChannel _channel;
    readonly CallInvoker _calls;
    /// <summary>
    /// Completed by the first message with decks; TrySetResult ignores later ones.
    /// </summary>
    readonly TaskCompletionSource<WatchResponse.Types.Decks> _decks = new();

    public MatchFinder(int port)
    {
        // Short pauses between attempts, so that a backend that was started anew is found again
        // within about a tenth of a second.
        _channel = GrpcChannel.ForAddress($"http://127.0.0.1:{port}", new()
        {
            InitialReconnectBackoff = TimeSpan.FromMilliseconds(20),
            MaxReconnectBackoff = TimeSpan.FromMilliseconds(100),
        });
        var auth = new AuthService.AuthServiceClient(_channel);
        // Goes over the bare channel, as there is no token yet.
        var token = auth.CreateAccount(new() { AuthSecret = auth.CreateAuthSecret(new()).AuthSecret }).AccessToken;
        _calls = _channel.Intercept(headers =>
        {
            headers.Add("zqv-auth", token);
            return headers;
        });
        // Comes last, because Watch uses the calls that carry the token.
        _ = Task.Run(Watch);
    }

    /// <summary>How many matches have counted for the player.</summary>
    public int MatchesPlayed { get; private set; }

    /// <summary>A friendly match, or one of the academy's.</summary>
    public FindMatchResponse.Types.MatchFound Find(string? academyStage = null)
    {
        var (season, decks) = _decks.Task.Result.SeasonDecks.First();
        // Runs on the thread pool because the caller blocks on the result: a continuation that
        // wanted the caller's context back would wait for ever.
        return Task.Run(async () =>
        {
            if (academyStage != null)
            {
                using var lesson = new AcademyModeService.AcademyModeServiceClient(_calls).FindMatch(WhenReady);
                await lesson.RequestStream.WriteAsync(new() { FtueId = academyStage });
                return await Outcome(lesson.ResponseStream);
            }
            using var call = new FriendlyModeService.FriendlyModeServiceClient(_calls).FindMatch(WhenReady);
            await call.RequestStream.WriteAsync(new() { DeckId = decks.Decks.Keys.First(), Season = season });
            return await Outcome(call.ResponseStream);
        }).Result;

        // Reads the stream to its end and answers from the last message, so news on the way is
        // passed over. The answer is null if that message has no match.
        static async Task<FindMatchResponse.Types.MatchFound> Outcome(IAsyncStreamReader<FindMatchResponse> responses)
        {
            var last = new FindMatchResponse();
            await foreach (var response in responses.ReadAllAsync())
                last = response;
            return last.MatchFound;
        }
    }

    public void Dispose() => _channel.Dispose();

    /// <summary>Listens to what happens to the player; a backend that is started anew is asked again.</summary>
    async Task Watch()
    {
        while (true)
            try
            {
                using var call = new FrontendService.FrontendServiceClient(_calls).Watch(new());
                await foreach (var message in call.ResponseStream.ReadAllAsync())
                {
                    // A message without competition events leaves the count as it was.
                    MatchesPlayed = message.CompetitionEvents?.LockStatus.MatchesPlayed ?? MatchesPlayed;
                    if (message.Decks != null)
                        _decks.TrySetResult(message.Decks);
                }
            }
            catch (RpcException)
            {
                await Task.Delay(20);
            }
            catch (ObjectDisposedException)
            {
                // The channel is disposed. A stream that was open may end with an RpcException
                // first; then the next round's call ends here.
                return;
            }
    }
}
