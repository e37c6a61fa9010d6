/*
 * Checks how configuration documents are merged, how a path finds a value in one, and how readers
 * of IConfigService follow the layers. The first tests call JSONConfig and JSONPointer directly
 * with small documents. The later ones run a TestGame, with Layer objects registered as further
 * providers where the test must push documents by hand and record what GetConfig delivers.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Challenges;
using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Client.PlayerState.Tutorial;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.App;

public class ConfigurationTests
{
    /// <summary>
    /// Objects merge member by member and arrays place by place. A null in the upper layer only
    /// fills a gap: over [1,2,3], [null,null,null,4,null] gives [1,2,3,4,null]. A plain value
    /// replaces an object that is a member, but not one that is an array's element.
    /// </summary>
    [Theory]
    [InlineData("""{"a":1,"b":{"c":1,"d":2}}""", """{"b":{"c":5},"e":true}""", """{"a":1,"b":{"c":5,"d":2},"e":true}""")]
    [InlineData("""{"a":1}""", """{"a":null}""", """{"a":1}""")]
    [InlineData("""{}""", """{"a":null}""", """{"a":null}""")]
    [InlineData("""{"a":1}""", """{"A":2}""", """{"a":1,"A":2}""")]
    [InlineData("""{"x":[1,2,3]}""", """{"x":[9]}""", """{"x":[9,2,3]}""")]
    [InlineData("""{"x":[1,2,3]}""", """{"x":[null,null,null,4,null]}""", """{"x":[1,2,3,4,null]}""")]
    [InlineData("""{"x":[{"a":1}]}""", """{"x":[5]}""", """{"x":[{"a":1}]}""")]
    [InlineData("""{"x":{"a":1}}""", """{"x":5}""", """{"x":5}""")]
    [InlineData("""{"x":{"a":1}}""", """{"x":[1]}""", """{"x":[1]}""")]
    [InlineData("""[1]""", """{"a":1}""", """{"a":1}""")]
    public void Layers_merge_deeply(string lower, string upper, string merged)
    {
        var (below, above) = (JToken.Parse(lower), JToken.Parse(upper));
        Assert.Equal(JToken.Parse(merged).ToString(), JSONConfig.Merge(below, above)!.ToString());
        // Both inputs must come out unchanged, so Merge can't write into the lower document.
        Assert.Equal((JToken.Parse(lower).ToString(), JToken.Parse(upper).ToString()), (below.ToString(), above.ToString()));
    }

    /// <summary>
    /// An empty path, a lone slash and a path without a leading slash all give the whole document.
    /// Indexes may have leading zeros, a slash at the end is ignored, names are matched by case,
    /// and ~1 and ~0 stand for / and ~.
    /// </summary>
    [Theory]
    [InlineData("", "all")]
    [InlineData("/", "all")]
    [InlineData("list", "all")]
    [InlineData("/list/01", "2")]
    [InlineData("/list/1/", "2")]
    [InlineData("/list/-1", null)]
    [InlineData("/list/5", null)]
    [InlineData("/list/x", null)]
    [InlineData("/a~1b", "3")]
    [InlineData("/a~0b", "4")]
    [InlineData("/List", null)]
    [InlineData("/list/1/deeper", null)]
    public void A_pointer_finds(string path, string? found)
    {
        var document = JToken.Parse("""{"list":[1,2,3],"a/b":3,"a~b":4}""");
        Assert.Equal(found, JSONPointer.Get(document, path) is { } value ? value == document ? "all" : value.ToString() : null);
    }

    [Theory]
    [InlineData("/a~")]
    [InlineData("/a~2")]
    public void A_broken_escape_is_refused(string path) => Assert.Throws<ArgumentException>(() => JSONPointer.Get(new JObject(), path));

    sealed class Layer(int weight) : IConfigProvider
    {
        /// <summary>
        /// A Subject keeps nothing for late subscribers, so Give only reaches a game that already
        /// listens.
        /// </summary>
        public Subject<JToken?> Documents { get; } = new();
        public int ConfigurationWeight => weight;
        public IObservable<JToken?> Configuration => Documents;
        public void Give(string json) => Documents.OnNext(JToken.Parse(json));
    }

    record struct Limits([property: JsonProperty("time")] int Time);

    [Fact]
    public void The_games_own_layers_come_in_their_order()
    {
        using var game = new TestGame();
        Assert.Equal(
            [typeof(ChallengeEventService), typeof(CompetitionService), typeof(FtueService), typeof(RemoteConfigService)],
            game.Get<IEnumerable<IConfigProvider>>().Select(provider => provider.GetType()));
    }

    [Fact]
    public void Readers_end_with_the_latest_document_also_when_one_of_them_changes_it()
    {
        var layer = new Layer(1000);
        using var game = new TestGame(replace: services => services.RegisterInstance<IConfigProvider>(layer));
        var configuration = game.Get<IConfigService>();
        layer.Give("{}");
        var last = 0;
        // Subscribed before the reader, so it gives the document with 2 while the one with 1 is
        // still being handed out. A plain nested delivery would show the reader 2 and then 1.
        using var changer = configuration.GetConfig<Limits>("/test").Where(limits => limits.Time == 1)
            .Subscribe(_ => layer.Give("""{"test":{"time":2}}"""));
        using var reader = configuration.GetConfig<Limits>("/test").Subscribe(limits => last = limits.Time);
        layer.Give("""{"test":{"time":1}}""");
        Assert.Equal(2, last);
    }

    [Fact]
    public void The_heavier_layer_wins_equal_ones_in_order_and_overrides_lie_on_top()
    {
        var (tutorial, first, second) = (new Layer(1000), new Layer(900), new Layer(900));
        using var game = new TestGame(replace: services =>
        {
            services.RegisterInstance<IConfigProvider>(tutorial);
            services.RegisterInstance<IConfigProvider>(first);
            services.RegisterInstance<IConfigProvider>(second);
        });
        var configuration = game.Get<IConfigService>();
        var times = new List<int>();
        using var reader = configuration.GetConfig<Limits>("/test").Subscribe(limits => times.Add(limits.Time));
        first.Give("""{"test":{"time":1}}""");
        second.Give("""{"test":{"time":2}}""");
        Assert.Equal([0], times); // Not before every layer has spoken.
        tutorial.Give("""{}""");
        tutorial.Give("""{"other":1}"""); // Nothing new for this reader.
        tutorial.Give("""{"test":{"time":3}}""");
        game.Client.Override("""{"test":{"time":4}}""", """{"test":{"time":5}}""");
        game.Client.Override("{broken");
        first.Give("""{"test":{"time":9}}""");
        tutorial.Give("""{"test":{"time":"soon"}}""");
        game.Client.Override("""{"test":{"time":"soon"}}"""); // Can't be read: this reader keeps what it has.
        game.Client.Override();
        tutorial.Give("""{"test":null}""");
        // 0 is the default at subscription. 2 comes from the second of the equal layers, 3 from
        // the heavier one and 5 from the last override; the broken override and the hidden 9
        // change nothing. Once the overrides are gone, the heavier layer's null lets the 2 below
        // show again.
        Assert.Equal([0, 2, 3, 5, 2], times);
    }
}
