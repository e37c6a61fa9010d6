/*
 * Runs the backend as a process of its own, joins 300 players, and sends their calls at a fixed
 * pace for a minute; rate, median and p99 come from the calls that were answered. Then it kills
 * the process while renames are under way and starts another on the same folder. Each LoadPlayer
 * keeps its headers and the count of its answered renames through both halves, so that the name
 * found afterwards can be held against that count.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using Games.Corvane.TesselMobilePresentation.Auth.V1;
using Games.Corvane.TesselMobilePresentation.Decks.V1;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Games.Corvane.TesselMobilePresentation.Profile.V1;
using Games.Corvane.TesselMobilePresentation.Training.V1;
using Games.Corvane.TesselMobilePresentation.V1;
using Grpc.Core;
using Grpc.Net.Client;
using Deck = Games.Corvane.TesselMobilePresentation.V1.Deck;
using Commands = Games.Corvane.TesselMobilePresentation.Ui.V1;
using RemoteConfig = Games.Corvane.TesselMobilePresentation.Remoteconfig.V1;

namespace Fieldmark.Bench;

/// <summary>
/// Hundreds of players at once, all with their streams open; then the backend is killed and has to know every change
/// that it has answered.
/// </summary>
static class BackendLoadBench
{
    const int Players = 300;
    /// <summary>
    /// Spread over 300 players, this gives each of them a call every 0.6 seconds.
    /// </summary>
    const int CallsASecond = 500;
    static readonly TimeSpan Duration = TimeSpan.FromMinutes(1);

    [Benchmark("backend-load", "backend-load-median", "backend-load-p99", "backend-load-lost")]
    public static void Run() => RunAsync().Wait();

    static async Task RunAsync()
    {
        // Both processes get this folder, so what the second one knows can only come from what the
        // first wrote here.
        var folder = Directory.CreateTempSubdirectory("fieldmark-bench-").FullName;
        var (process, port) = BackendProcess.Start(folder);
        var players = await Task.WhenAll(Enumerable.Range(0, Players).Select(_ => LoadPlayer.Join(port)));

        var times = new ConcurrentBag<double>();
        var calls = new List<Task>();
        var failures = 0;
        var start = Stopwatch.GetTimestamp();
        for (var number = 0; Stopwatch.GetElapsedTime(start) < Duration; number++)
        {
            // The time is reckoned from the start and not from the last call: call 750 is due at
            // 1.5 seconds. A loop that has fallen behind sends without a pause until it has caught
            // up.
            var due = TimeSpan.FromSeconds((double)number / CallsASecond);
            if (due - Stopwatch.GetElapsedTime(start) is { Ticks: > 0 } early)
                await Task.Delay(early);
            // Not awaited here, as a slow answer would otherwise hold back the calls after it and
            // hide the load.
            calls.Add(Call(players[number % Players], number));
        }
        await Task.WhenAll(calls);
        var sorted = times.Order().ToArray();
        // The clock runs until the last answer, so calls that are still waiting when the minute
        // ends lower the rate.
        Measure.Report("backend-load", sorted.Length / Stopwatch.GetElapsedTime(start).TotalSeconds, "calls/s");
        Measure.Report("backend-load-median", sorted[sorted.Length / 2], "ms");
        Measure.Report("backend-load-p99", sorted[sorted.Length * 99 / 100], "ms");
        if (failures > 0)
            throw new InvalidOperationException($"{failures} calls failed.");

        // The end comes in the middle of work.
        var working = players.Select(async player =>
        {
            try
            {
                while (true)
                    await player.Rename();
            }
            catch (RpcException)
            {
                // The backend is gone.
            }
        }).ToList();
        await Task.Delay(500);
        process.Kill();
        // These tasks end only when a call fails, so after this no count of renames changes any
        // more.
        await Task.WhenAll(working);
        await process.WaitForExitAsync();

        (process, port) = BackendProcess.Start(folder);
        var lost = 0;
        foreach (var player in players)
            lost += await player.CountLost(port);
        Measure.Report("backend-load-lost", lost, "changes");
        process.Kill();
        await process.WaitForExitAsync();
        Directory.Delete(folder, true);

        // The kind of call changes after each round through the players: numbers 0 to 299 rename,
        // 300 to 599 save a deck, 600 to 1199 check one, and then it begins again. The time
        // includes any wait for the same player's earlier rename. Calls end on different threads,
        // hence the bag and the interlocked count.
        async Task Call(LoadPlayer player, int number)
        {
            var started = Stopwatch.GetTimestamp();
            try
            {
                await ((number / Players % 4) switch { 0 => player.Rename(), 1 => player.SaveDeck(), _ => player.CheckDeck() });
                times.Add(Stopwatch.GetElapsedTime(started).TotalMilliseconds);
            }
            catch (RpcException)
            {
                Interlocked.Increment(ref failures);
            }
        }
    }

    /// <summary>A player with a connection of its own and everything open that a client keeps open.</summary>
    sealed class LoadPlayer(int port, Metadata headers, Deck deck)
    {
        readonly SemaphoreSlim _renaming = new(1);
        readonly GrpcChannel _channel = Open(port);
        /// <summary>
        /// Renames that were answered; it changes only while _renaming is held.
        /// </summary>
        int _named;

        /// <summary>
        /// The first channel serves only to make the account and read the first state, and closes
        /// on return. The new account must have exactly one season with one deck, or Single throws.
        /// The four streams then run on the player's own channel, which stays open.
        /// </summary>
        public static async Task<LoadPlayer> Join(int port)
        {
            using var channel = Open(port);
            var auth = new AuthService.AuthServiceClient(channel);
            var secret = (await auth.CreateAuthSecretAsync(new())).AuthSecret;
            var headers = new Metadata { { "zqv-auth", (await auth.CreateAccountAsync(new() { AuthSecret = secret })).AccessToken } };
            using var state = new FrontendService.FrontendServiceClient(channel).Watch(new(), headers);
            await state.ResponseStream.MoveNext();
            var deck = state.ResponseStream.Current.Decks.SeasonDecks.Values.Single().Decks.Values.Single();
            var player = new LoadPlayer(port, headers, deck);
            var frontend = new FrontendService.FrontendServiceClient(player._channel);
            Listen(frontend.Watch(new(), headers));
            Listen(frontend.WatchCardInventory(new(), headers));
            Listen(new Commands.UICommandService.UICommandServiceClient(player._channel).Watch(new(), headers));
            Listen(new RemoteConfig.RemoteConfigService.RemoteConfigServiceClient(player._channel).Watch(new(), headers));
            return player;
        }

        public async Task Rename()
        {
            // One after another, so that the last answer tells which name must be found again.
            await _renaming.WaitAsync();
            try
            {
                await new ProfileService.ProfileServiceClient(_channel)
                    .SetDisplayNameAsync(new() { DisplayName = $"Name {_named + 1}" }, headers);
                // Reached only after an answer. A rename that was cut off is not counted, even if
                // the backend had stored it.
                _named++;
            }
            finally
            {
                _renaming.Release();
            }
        }

        /// <summary>
        /// The same cards in a random order, so that a save brings a change.
        /// </summary>
        public async Task SaveDeck() => await new DecksService.DecksServiceClient(_channel).UpsertDeckAsync(
            new() { Deck = new() { Id = "deck-1", Season = deck.Season, CardIds = { deck.Cards.OrderBy(_ => Random.Shared.Next()) } } },
            headers);

        public async Task CheckDeck() => await new TrainingModeService.TrainingModeServiceClient(_channel)
            .ValidateDeckAsync(new ValidateDeckRequest { CardIds = { deck.Cards }, Season = deck.Season }, headers);

        public async Task<int> CountLost(int port)
        {
            // The old channel leads to the port of the killed process. The access token is sent
            // again, so the account has to be found in the folder too.
            _channel.Dispose();
            using var later = Open(port);
            var name = (await new AuthService.AuthServiceClient(later).GetLinksForUserAsync(new(), headers)).DisplayName;
            // The number stands behind the five characters of "Name ". With 45 answered and "Name
            // 42" found, 3 are lost; "Name 46" was stored but not answered, and counts as 0 and
            // not as -1.
            return Math.Max(0, _named - int.Parse(name.AsSpan(5), CultureInfo.InvariantCulture));
        }

        static GrpcChannel Open(int port) => GrpcChannel.ForAddress($"http://127.0.0.1:{port}");

        /// <summary>
        /// Nobody awaits the task, so the error that ends a stream when the backend is killed does
        /// not reach the benchmark.
        /// </summary>
        static void Listen<T>(AsyncServerStreamingCall<T> call) where T : class => _ = Task.Run(async () =>
        {
            while (await call.ResponseStream.MoveNext())
            {
                // A client would show it.
            }
        });
    }
}
