using System.Diagnostics;
using System.Runtime.CompilerServices;
using Autofac;
using Autofac.Core;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Xunit;

namespace Fieldmark.Game.Tests.App;

public class MemoryTests
{
    // Alone: while other games keep the thread pool busy, what the old one has given it to do waits there, and holds all of it.
    [Fact(DisableParallelization = true)]
    public void A_game_that_begins_anew_leaves_nothing_of_the_old_one_behind()
    {
        var types = new HashSet<Type>();
        using var game = TestGame.Play(replace: services => services.RegisterCallback(registry => registry.Registered += (_, added) =>
        {
            if (added.ComponentRegistration is { Sharing: InstanceSharing.Shared, Ownership: InstanceOwnership.OwnedByLifetimeScope } shared)
                types.UnionWith(shared.Services.OfType<TypedService>().Select(service => service.ServiceType)
                    .Where(type => type.FullName!.StartsWith("Fieldmark", StringComparison.Ordinal)));
        }));
        game.GoHome();
        var old = Services(game, types);
        Assert.True(old.Count > 50);
        game.Client.Restart();
        game.StepUntil(() => !game.IsHome, "The end of the old game");
        game.GoHome();
        // Tables and options are the same objects in every game.
        Assert.Equal(
            "",
            Remaining(game, () =>
                old.Where(service => service.Value.Target is { } alive && alive != Get(game, service.Key))
                    .Select(service => service.Key.Name)));
    }

    [Fact(DisableParallelization = true)]
    public void A_screen_that_was_left_does_not_stay_in_memory()
    {
        // Screens that need an id get none, and say so.
        using var game = TestGame.AtHome().Expect("Code: ");
        var routes = game.Get<IEnumerable<SceneRouteInfo>>().Where(route => route.Url.StartsWith("/frontend/", StringComparison.Ordinal));
        var left = routes.Select(route => (route.Scene, Root: Visit(game, route))).ToList();
        Assert.Equal("", Remaining(game, () => left.Where(screen => screen.Root.IsAlive).Select(screen => screen.Scene)));
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference Visit(TestGame game, SceneRouteInfo route)
    {
        game.Get<INavigationService>().PushState(route.Url, new() { { "Dialog", true } });
        // One that lacks its parameters leaves by itself, so it is caught as soon as it is there.
        game.StepUntil(() => game.Runtime.Scenes.Find(route.Scene) != null, route.Scene);
        var root = new WeakReference(game.Runtime.Scenes.Find(route.Scene)!.Roots[0]);
        game.Step(1);
        game.Get<IErrorService>().DismissAllErrors();
        game.Get<INavigationService>().PushState("/frontend");
        game.Step(1);
        return root;
    }

    /// <summary>What is still there when everything that can end has ended.</summary>
    static string Remaining(TestGame game, Func<IEnumerable<string>> alive)
    {
        string names;
        var started = Stopwatch.GetTimestamp();
        // On a busy machine other threads may hold on to something for a while, such as a download.
        do
        {
            game.Step(0.5);
            GC.Collect();
            GC.WaitForPendingFinalizers();
            names = string.Join(' ', alive());
        }
        while (names.Length > 0 && Stopwatch.GetElapsedTime(started) < TimeSpan.FromSeconds(60));
        return names;
    }

    // Methods of their own, since the test's frame would keep alive what it has held.

    [MethodImpl(MethodImplOptions.NoInlining)]
    static Dictionary<Type, WeakReference> Services(TestGame game, IEnumerable<Type> types) =>
        types.ToDictionary(type => type, type => new WeakReference(Get(game, type)));

    static object Get(TestGame game, Type type) => game.Get<ILifetimeScope>().Resolve(type);
}
