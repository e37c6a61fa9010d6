/*
 * Registers four configuration layers with a game, subscribes a hundred readers to the merged
 * result, and measures one change of a layer. Run first repeats Change until a single call reaches
 * the readers a hundred times, and only then measures it. The counter reached is shared by the
 * subscriptions, which raise it, and Change, which sets it back.
 */
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Engine;
using Fieldmark.Game.App;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Bench;

/// <summary>How long a change of one layer of the configuration takes to reach a hundred readers.</summary>
static class ConfigurationBench
{
    sealed record Cluster(
        [property: JsonProperty("host")] string Host, [property: JsonProperty("port")] int Port,
        [property: JsonProperty("secure")] bool Secure);

    sealed class Clusters
    {
        [JsonProperty("clusters")] public Dictionary<string, Cluster> All { get; set; } = [];
        [JsonProperty("default")] public string Default { get; set; } = "";
    }

    record struct Match(
        [property: JsonProperty("alertTimeSeconds")] int AlertTime, [property: JsonProperty("reconnectTimeout")] float ReconnectTimeout);

    record struct Button([property: JsonProperty("disabled")] bool Disabled, [property: JsonProperty("highlight")] bool Highlight);

    /// <summary>
    /// A BehaviorSubject hands its latest document to whoever subscribes, so a layer has an empty
    /// object to give even before the first change.
    /// </summary>
    sealed class Layer(int weight) : IConfigProvider
    {
        public BehaviorSubject<JToken?> Documents { get; } = new(new JObject());
        public int ConfigurationWeight => weight;
        public IObservable<JToken?> Configuration => Documents;
    }

    [Benchmark("configuration")]
    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("fieldmark-bench-");
        // Two layers have the same weight, so the merge has to deal with a tie as well.
        Layer[] layers = [new(1), new(1), new(50), new(100)];
        using var runtime = new Runtime(log: new SwitchableLogger());
        using (var game = new GameClient(runtime, new GameOptions { DataFolder = folder.FullName }, services =>
        {
            foreach (var layer in layers)
                services.RegisterInstance<IConfigProvider>(layer);
        }))
        {
            var configuration = game.Get<IConfigService>();
            var reached = 0;
            // Four readers in each of 25 turns make the hundred that the wait below counts on.
            for (var i = 0; i < 25; i++)
            {
                configuration.GetConfig<Clusters>("/").Subscribe(_ => reached++);
                configuration.GetConfig<Match>("/match").Subscribe(_ => reached++);
                configuration.GetConfig<Button>("/frontend/buttons/home-pass").Subscribe(_ => reached++);
                configuration.GetConfig<bool>("/frontend/competition/showExtendedStats").Subscribe(_ => reached++);
            }
            var change = 0;
            // Nothing is merged before every layer of the game has spoken.
            SpinWait.SpinUntil(() =>
            {
                // The step lets the game go on starting up. What it delivers is not counted,
                // because Change sets the counter to 0 straight afterwards, so the loop ends only
                // when the readers are reached before Change returns.
                runtime.Step(0.02);
                Change();
                return reached >= 100;
            });
            Measure.Report("configuration", Measure.Frames(Change, count: 500, warmUp: 2000).Milliseconds, "ms");

            void Change()
            {
                reached = 0;
                change++;
                // The layers take turns: change 5 goes to index 1, as 5 % 4 is 1. A new document
                // replaces the layer's whole previous one.
                layers[change % layers.Length].Documents.OnNext(new JObject
                {
                    ["match"] = new JObject { ["alertTimeSeconds"] = change },
                    ["frontend"] = new JObject
                    {
                        ["buttons"] = new JObject { ["home-pass"] = new JObject { ["highlight"] = change % 2 == 0 } },
                        ["competition"] = new JObject { ["showExtendedStats"] = change % 2 == 0 },
                    },
                });
            }
        }
        // The game is disposed at the end of the block above, before the folder it was given is
        // deleted.
        folder.Delete(recursive: true);
    }
}
