/*
 * Drives an AssetLoadRequestContainer by hand, with file versions coming from a subject and loads
 * that end only when a test says so. Announce publishes a version and steps the game until its
 * load has begun; Finish then completes that load and steps again so that the result can reach the
 * subscriber. What was shown gathers in _seen and what was given back in _unloaded.
 */
using System.Reactive.Subjects;
using Fieldmark.Client.LiveAssets;
using Xunit;

namespace Fieldmark.Game.Tests.LiveAssets;

/// <summary>Objects that many use, made from files that change in the meantime.</summary>
public sealed class SharedRequestTests : IDisposable
{
    readonly TestGame _game = new();
    readonly Subject<CachedFileInfo> _files = new();
    readonly Dictionary<string, TaskCompletionSource<string?>> _loads = [];
    readonly List<string> _unloaded = [], _seen = [];
    readonly AssetLoadRequestContainer<string> _container;

    public SharedRequestTests()
    {
        // Loads are kept under the file's version, where Finish finds them. Two may run at once,
        // since the first test needs the old and the new one begun before either ends.
        _container = new(_ => _files, (file, _) => (_loads[file.Etag!] = new()).Task, _unloaded.Add, maxLoadOperations: 2);
        _game.Inside(() =>
        {
            _container.Initialise(_game.Runtime.Log, _game.Runtime);
            return 0;
        });
    }

    public void Dispose()
    {
        _container.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void An_older_version_that_is_ready_late_does_not_replace_the_newer_one()
    {
        using var user = _game.Inside(() => _container.LoadAsset("card").Subscribe(_seen.Add));
        Announce("old");
        Announce("new");

        Finish("new");
        Finish("old");

        Assert.Equal(["new"], _seen);
        Assert.Equal(["old"], _unloaded);
    }

    [Fact]
    public void The_default_is_seen_until_the_real_one_has_come_and_is_never_unloaded()
    {
        var user = _game.Inside(() => _container.LoadAsset("card", "default").Subscribe(_seen.Add));
        Announce("broken");
        // A load that ends with null shows nothing new, so the default stays.
        Finish("broken", null);
        Assert.Equal(["default"], _seen);

        Announce("whole");
        Finish("whole");
        Assert.Equal(["default", "whole"], _seen);

        _game.Inside(() =>
        {
            user.Dispose();
            return 0;
        });
        _game.Step(0.1);
        Assert.Equal(["whole"], _unloaded);
    }

    void Announce(string version)
    {
        _game.Inside(() =>
        {
            _files.OnNext(new("card.png", version));
            return 0;
        });
        _game.StepUntil(() => _loads.ContainsKey(version), "The load");
    }

    void Finish(string version) => Finish(version, version);

    void Finish(string version, string? result)
    {
        _loads[version].SetResult(result);
        _game.Step(0.1);
    }
}
