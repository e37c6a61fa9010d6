using System.Reflection;
using Autofac;

namespace Fieldmark.Game.Tests;

/// <summary>Lets a test see, delay or spoil single calls of a service that otherwise stays the real one.</summary>
public static class Interception
{
    /// <param name="answer">Gets the name of the method and the real answer, and says what is answered.</param>
    public static void Intercept<T>(this ContainerBuilder services, Func<string, object?, object?> answer) where T : class =>
        services.RegisterDecorator<T>((_, _, real) =>
        {
            var proxy = DispatchProxy.Create<T, Proxy>();
            ((Proxy)(object)proxy).Call = (method, arguments) => answer(method.Name, method.Invoke(real, arguments));
            return proxy;
        });

    public class Proxy : DispatchProxy
    {
        internal Func<MethodInfo, object?[]?, object?> Call { get; set; } = null!;

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args) => Call(targetMethod!, args);
    }
}
