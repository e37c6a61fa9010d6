/*
 * Sends the same ping through the generated stub and through the client's own API, and reports the
 * difference of the two medians. Both ways step the runtime until the answer is there, so that the
 * stepping weighs on both. Run first needs the API settings from the game, because the stub is
 * built on their channel.
 */
using System.Diagnostics;
using System.Reactive.Linq;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Engine;
using Fieldmark.Game.App;
using Games.Corvane.TesselMobilePresentation.Auth.V1;

namespace Fieldmark.Bench;

/// <summary>What the client's own work adds to one call, compared with the generated stub on the same channel.</summary>
static class CallBench
{
    /// <summary>
    /// Each way makes 20,000 calls in turns of 100 and keeps the last 10,000. WarmUp has to be a
    /// multiple of Turn, since a turn is kept or dropped as a whole.
    /// </summary>
    const int Calls = 10_000, WarmUp = 10_000, Turn = 100;

    [Benchmark("call-cost")]
    public static void Run()
    {
        using var backend = new BenchBackend();
        using var runtime = new Runtime(log: new SwitchableLogger());
        using var game = new GameClient(runtime, backend.GameOptions);
        ApiSettings? settings = null;
        game.Get<IRequestSettings>().ApiSettings.Subscribe(latest => settings = latest);
        game.Get<ILocalGameDataService>().Load().Subscribe();
        // The settings come through the subscription above while the game is stepped, with no game
        // time passing.
        while (settings == null)
            runtime.Step(0);

        var stub = new AuthService.AuthServiceClient(settings.Channel);
        var api = game.Get<IAuthApi>();
        List<double> bare = [], through = [];
        for (var i = 0; i < WarmUp + Calls; i += Turn)
        {
            // By turns, so that a machine that slows down slows both.
            Take(bare, i, () =>
            {
                var call = stub.PingAsync(new PingRequest()).ResponseAsync;
                while (!call.IsCompleted)
                    runtime.Step(0);
            });
            Take(through, i, () =>
            {
                var done = false;
                using var call = api.Ping(RequestType.Unauthenticated).Subscribe(_ => done = true);
                while (!done)
                    runtime.Step(0);
            });
        }
        Measure.Report("call-cost", Measure.Median(through) - Measure.Median(bare), "us");
    }

    static void Take(List<double> into, int done, Action call)
    {
        for (var i = 0; i < Turn; i++)
        {
            var start = Stopwatch.GetTimestamp();
            call();
            // Here done is the number of calls before this turn, the same for all its calls.
            if (done >= WarmUp)
                into.Add(Stopwatch.GetElapsedTime(start).TotalMicroseconds);
        }
    }
}
