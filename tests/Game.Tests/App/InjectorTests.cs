/*
 * Tests how services and components receive what they need through methods called Initialise,
 * which run after construction. The nested types are small services and components that record
 * what they were given. Two tests register them in a TestGame; the last one uses none of them and
 * instead searches the engine's and the game's assemblies for parameters that nothing is
 * registered for.
 */
using System.Reflection;
using Autofac;
using Fieldmark.Client.Navigation;
using Fieldmark.Engine;
using Fieldmark.Game.App;
using Fieldmark.Game.Match.Pitch;
using Xunit;

namespace Fieldmark.Game.Tests.App;

public class InjectorTests
{
    public class Base
    {
        public List<string> Calls { get; } = [];
        /// <summary>
        /// Private like the one in Left, yet both must be called, the base's first.
        /// </summary>
        void Initialise(Runtime runtime) => Calls.Add($"base {runtime != null}");
    }

    public sealed class Left : Base
    {
        public Right Right = null!;
        /// <summary>
        /// Nothing here registers IDisposable, and since the parameter is nullable it is given null
        /// rather than causing a failure.
        /// </summary>
        void Initialise(Right right, IDisposable? missing)
        {
            Right = right;
            Calls.Add($"left {missing == null}");
        }
    }

    /// <summary>
    /// Has a method of the same name that is part of a contract and must not be called by the
    /// injector.
    /// </summary>
    public interface IStarts
    {
        void Initialise(string whatever);
    }

    public sealed class Right : IStarts
    {
        public Left Left = null!;
        void Initialise(Left left) => Left = left;
        public void Initialise(string whatever) => throw new InvalidOperationException("An ordinary operation was taken for an injection.");
    }

    public sealed class PerScene : IDisposable
    {
        public bool IsDisposed { get; private set; }
        public void Dispose() => IsDisposed = true;
    }

    public sealed class Part : Component
    {
        public Left? Left;
        public PerScene? PerScene;
        void Initialise(Left left, PerScene perScene) => (Left, PerScene) = (left, perScene);
    }

    /// <summary>
    /// Left and Right need each other, which constructors alone could not provide; both have to
    /// exist before either is initialised.
    /// </summary>
    [Fact]
    public void Services_that_need_each_other_are_each_initialised_once_from_the_base_up()
    {
        using var game = new TestGame(replace: services =>
        {
            services.RegisterType<Left>().SingleInstance();
            services.RegisterType<Right>().AsSelf().As<IStarts>().SingleInstance();
        });
        var right = game.Get<Right>();
        Assert.Same(right, right.Left.Right);
        Assert.Same(right, game.Get<IStarts>());
        Assert.Equal(["base True", "left True"], game.Get<Left>().Calls);
    }

    [Fact]
    public void Components_get_their_services_and_the_scope_of_their_scene_ends_with_it()
    {
        using var game = new TestGame(replace: services =>
        {
            services.RegisterType<Left>().SingleInstance();
            services.RegisterType<Right>().SingleInstance();
            services.RegisterType<PerScene>().InstancePerLifetimeScope();
        });
        SceneObject root = new("root"), otherRoot = new("other");
        // Attached before their scenes are loaded, so Load has to serve them.
        var (part, other) = (root.Attach(new Part()), otherRoot.Attach(new Part()));
        var scene = game.Get<SceneLoader>().Load("test", root, SceneLayer.Screen);
        game.Get<SceneLoader>().Load("other", otherRoot, SceneLayer.Screen);
        Assert.Same(game.Get<Left>(), part.Left);
        // What joins later is served as well.
        Assert.Same(part.PerScene, root.Add(new SceneObject("late")).Attach(new Part()).PerScene);
        game.Runtime.Scenes.Unload(scene);
        // Each scene's scope has a PerScene of its own, so unloading the first scene disposes that
        // one and leaves the other's.
        Assert.Equal((true, false), (part.PerScene!.IsDisposed, other.PerScene!.IsDisposed));
    }

    /// <summary>What nobody has bound would otherwise greet the player who opens that screen.</summary>
    [Fact]
    public void Everything_that_services_and_components_ask_for_is_bound()
    {
        using var game = new TestGame();
        // The match adds what only its scene has.
        using var services = game.Get<ILifetimeScope>().BeginLifetimeScope(
            static match => match.Register<ISlotLocator>(static _ => throw new NotSupportedException()));
        var nullability = new NullabilityInfoContext();
        // Looks at each Initialise where it is declared, leaves out those that implement an
        // interface, and accepts a missing service where the parameter is nullable. An entry would
        // read like "Left needs Right".
        var missing = from type in typeof(GameClient).Assembly.GetTypes().Concat(typeof(Component).Assembly.GetTypes())
                      where !type.IsInterface && !type.ContainsGenericParameters
                      let contracts = type.GetInterfaces().SelectMany(contract => type.GetInterfaceMap(contract).TargetMethods).ToHashSet()
                      from method in type.GetMethods(
                          BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                      where method.Name == "Initialise" && !contracts.Contains(method)
                      from need in method.GetParameters()
                      where nullability.Create(need).WriteState != NullabilityState.Nullable && !services.IsRegistered(need.ParameterType)
                      select $"{type.Name} needs {need.ParameterType.Name}";
        Assert.Empty(missing);
    }
}
