using System.Reactive.Linq;
using System.Reflection;
using Autofac;

namespace Fieldmark.Game.Tests.Start;

/// <summary>A service that fails the first times it is asked for one thing, and does everything else as always.</summary>
public class Failing<T> : DispatchProxy where T : class
{
    static readonly MethodInfo Throw = typeof(Observable).GetMethods()
        .Single(method => method.Name == "Throw" && method.GetParameters().Length == 1);

    T _service = null!;
    string _operation = "";
    Exception _failure = null!;
    int _times;

    /// <summary>Lies over the real service in the composition of a game.</summary>
    public static void Register(ContainerBuilder builder, string operation, Exception failure, int times) =>
        builder.RegisterDecorator<T>((_, _, service) =>
        {
            var proxy = Create<T, Failing<T>>();
            var failing = (Failing<T>)(object)proxy;
            (failing._service, failing._operation, failing._failure, failing._times) = (service, operation, failure, times);
            return proxy;
        });

    protected override object? Invoke(MethodInfo? method, object?[]? arguments)
    {
        if (method!.Name != _operation || _times-- <= 0)
            return method.Invoke(_service, BindingFlags.DoNotWrapExceptions, null, arguments, null);
        return Throw.MakeGenericMethod(method.ReturnType.GetGenericArguments()[0]).Invoke(null, [_failure]);
    }
}
