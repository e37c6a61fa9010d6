/*
 * Switches the client between backends and counts what follows. The test class is itself the
 * IConfigProvider of the OnlineGame, so a value pushed into _configuration becomes the client's
 * configuration, and SetCluster then picks a backend by name. Each emission of ApiSettings adds to
 * _opened, which holds one entry before a test begins; refusals arrive as error codes at
 * IErrorService.
 */
using System.Reactive.Subjects;
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Errors;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.Network;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.Network;

/// <summary>Which backend the client talks to, and how.</summary>
public sealed class ClusterTests : IConfigProvider, IDisposable
{
    readonly BehaviorSubject<JToken?> _configuration = new(new JObject());
    readonly List<Cluster> _opened = [];
    readonly OnlineGame _online;

    public ClusterTests()
    {
        // ExternallyOwned keeps the container from disposing this instance, whose own Dispose in
        // turn disposes the game.
        _online = new OnlineGame(replace: services => services.RegisterInstance<IConfigProvider>(this).ExternallyOwned());
        _online.Get<IRequestSettings>().ApiSettings.Subscribe(settings => _opened.Add(settings.Cluster));
        Assert.Single(_opened);
    }

    public int ConfigurationWeight => 1;

    public IObservable<JToken?> Configuration => _configuration;

    public void Dispose() => _online.Dispose();

    /// <summary>
    /// Plain text is refused when neither secure nor allowPlaintext is set, unless the host is this
    /// machine, such as ::1. The third host merely begins with "localhost" and must not pass for
    /// it.
    /// </summary>
    [Theory]
    [InlineData("""{"host": "203.0.113.5", "port": 443, "secure": true}""", true)]
    [InlineData("""{"host": "203.0.113.5", "port": 80}""", false)]
    [InlineData("""{"host": "localhost.example.org", "port": 80}""", false)]
    [InlineData("""{"host": "203.0.113.5", "port": 80, "allowPlaintext": true}""", true)]
    [InlineData("""{"host": "::1", "port": 80}""", true)]
    public void Tokens_travel_in_clear_text_only_on_this_machine_or_when_told_to(string cluster, bool opens)
    {
        var refusals = new List<string?>();
        _online.Get<IErrorService>().ReportedError.Subscribe(error => refusals.Add(error.Code));
        var configuration = new JObject { ["clusters"] = new JObject { ["other"] = JObject.Parse(cluster) } };
        // The configuration has to come before SetCluster, because an unknown name gives way to
        // the default.
        _configuration.OnNext(configuration);
        _online.Cluster.SetCluster("other");
        // Whatever else changes in the configuration, the player is told once.
        _configuration.OnNext(new JObject(configuration) { ["match"] = new JObject { ["alertTimeSeconds"] = 3 } });
        // The constructor's entry counts too, so 2 means that "other" was opened and 1 that it was
        // refused.
        Assert.Equal(opens ? 2 : 1, _opened.Count);
        Assert.Equal(opens ? [] : ["insecure_cluster"], refusals);
    }

    [Fact]
    public void Changes_of_the_configuration_leave_an_open_channel_alone()
    {
        _configuration.OnNext(new JObject { ["match"] = new JObject { ["alertTimeSeconds"] = 3 } });
        // A cluster that is no longer there gives way to the default, which is open already.
        _online.Cluster.SetCluster("gone");
        Assert.Single(_opened);
    }

    [Fact]
    public void Later_matches_are_trusted_to_the_backend_that_is_chosen_then()
    {
        var refusals = new List<string?>();
        _online.Get<IErrorService>().ReportedError.Subscribe(error => refusals.Add(error.Code));
        _configuration.OnNext(JObject.Parse("""
            {"clusters": {
                "first": {"host": "203.0.113.5", "port": 80, "allowPlaintext": true},
                "next": {"host": "203.0.113.6", "port": 80, "allowPlaintext": true}
            }}
            """));
        _online.Cluster.SetCluster("first");
        var matches = _online.Get<IMatchService>();
        // The screen of a match does that when it goes.
        matches.Dispose();
        _online.Cluster.SetCluster("next");
        Assert.Empty(refusals);

        // The server has the address of "first", where plain text was allowed. Now "next" is
        // chosen, with another address, so that permission no longer covers the match and joining
        // it ends in a refusal.
        _ = matches.JoinMatch(new(new()
        {
            Server = new() { Address = "203.0.113.5", GrpcPort = 80, GrpcInsecure = true }, Match = new() { JoinToken = "key" },
        }, GameMode.Friendly, -1));
        _online.Game.StepUntil(() => refusals.Count > 0, "A refusal");
        Assert.Equal(["insecure_cluster"], refusals);
    }
}
