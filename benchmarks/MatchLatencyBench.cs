using Fieldmark.Backend;
using Fieldmark.Backend.Tests;
using Fieldmark.Backend.Tests.Match;
using Games.Corvane.TesselMobilePresentation.Training.V1;
using Grpc.Core;

namespace Fieldmark.Bench;

/// <summary>How soon the match server answers an action while many matches are played.</summary>
static class MatchLatencyBench
{
    const int Matches = 100;
    const int AnswersEach = 60;

    [Benchmark("match-latency", "match-latency-median", "match-garbage")]
    static void Run() => RunAsync().Wait();

    static async Task RunAsync()
    {
        var folder = Directory.CreateTempSubdirectory("fieldmark-bench-").FullName;
        // Pictures are drawn once in a backend's life; that is not what is measured here.
        var backend = await LocalBackend.Start(new() { Folder = folder, DrawAhead = false });
        var players = await Task.WhenAll(Enumerable.Range(0, Matches).Select(_ => Find(backend.GrpcPort)));
        var allocated = GC.GetTotalAllocatedBytes();
        await Task.WhenAll(players.Select(async (player, index) =>
        {
            // People don't act in step.
            await Task.Delay(index * 17);
            await player.Join();
            await player.Play(AnswersEach);
        }));
        // The first answers also pay for code that runs for the first time.
        var times = players.SelectMany(player => player.AnswerTimes.Skip(AnswersEach / 3)).Order().ToArray();
        Measure.Report("match-latency", times[times.Length * 99 / 100], "ms");
        Measure.Report("match-latency-median", times[times.Length / 2], "ms");
        // Server and players together. Unlike the times, it doesn't depend on what else the machine does.
        Measure.Report(
            "match-garbage", (GC.GetTotalAllocatedBytes() - allocated) / 1000.0 / players.Sum(player => player.AnswerTimes.Count),
            "kB an answer");
        await backend.DisposeAsync();
        Directory.Delete(folder, true);
    }

    static async Task<MatchClient> Find(int port)
    {
        using var client = new TestClient(port);
        var secret = (await client.Auth.CreateAuthSecretAsync(new())).AuthSecret;
        client.SignIn((await client.Auth.CreateAccountAsync(new() { AuthSecret = secret })).AccessToken);
        using var watching = client.Watch();
        var season = (await watching.Next(state => state.Decks is not null)).Decks.SeasonDecks.Keys.First();
        using var call = new TrainingModeService.TrainingModeServiceClient(client.Calls).FindMatch();
        await call.RequestStream.WriteAsync(new() { DeckId = "deck-0", Season = season });
        await call.ResponseStream.MoveNext();
        var match = call.ResponseStream.Current.MatchFound.Match;
        return new(port, match.JoinToken, match.PlayerIndex) { Pause = TimeSpan.FromSeconds(0.3 + 0.4 * Random.Shared.NextDouble()) };
    }
}
