/*
 * Fills a function's parameters by type from the container and invokes it without a target, so the
 * function must be static.
 */
using System.Reflection;
using Autofac;

namespace Fieldmark.Client.Kit.Cheats;

/// <summary>Calls marked functions with services from the container.</summary>
static class CheatFunctions
{
    public static object?[] ArgumentsFrom(this MethodInfo function, IComponentContext services) =>
        [.. function.GetParameters().Select(parameter => services.Resolve(parameter.ParameterType))];

    /// <summary>
    /// The function's own exception reaches the caller, without a TargetInvocationException around
    /// it.
    /// </summary>
    public static object? Call(this MethodInfo function, object?[] arguments) =>
        function.Invoke(null, BindingFlags.DoNotWrapExceptions, null, arguments, null);
}
