using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using Autofac;
using Autofac.Core;
using Autofac.Core.Registration;
using Autofac.Core.Resolving.Pipeline;

namespace Fieldmark.Client.Core;

/// <summary>
/// Gives services and components what they need, through their methods named <c>Initialise</c>: one for every class level, base
/// class first, once for an instance. A nullable parameter stays empty when there is no such service. Services are initialised after
/// they are shared, so they can need each other in cycles; whatever neighbours may call by then has to stand after the constructor.
/// A method of that name which belongs to an interface is an ordinary operation and is left alone.
/// </summary>
public sealed class Injector : IServiceMiddlewareSource
{
    sealed record Need(Type Type, bool IsOptional);

    sealed record Plan(Action<object, object?[]> Call, Need[] Needs);

    static readonly ConcurrentDictionary<Type, Plan[]> Plans = new();
    static readonly ConditionalWeakTable<object, object> Done = [];

    public void ProvideMiddleware(Service service, IComponentRegistryServices availableServices, IResolvePipelineBuilder pipelineBuilder) =>
        pipelineBuilder.Use(PipelinePhase.Sharing, MiddlewareInsertionMode.StartOfPhase, static (context, next) =>
        {
            next(context);
            if (context.NewInstanceActivated && context.Instance is { } instance)
                Initialise(instance, context.ActivationScope);
        });

    public static void Initialise(object instance, IComponentContext services)
    {
        var plans = Plans.GetOrAdd(instance.GetType(), static type => [.. Levels(type)]);
        if (plans.Length == 0 || !Done.TryAdd(instance, instance))
            return;
        foreach (var (call, needs) in plans)
        {
            var arguments = new object?[needs.Length];
            for (var i = 0; i < needs.Length; i++)
                arguments[i] = needs[i].IsOptional ? services.ResolveOptional(needs[i].Type) : services.Resolve(needs[i].Type);
            call(instance, arguments);
        }
    }

    static IEnumerable<Plan> Levels(Type type)
    {
        if (type.IsArray || type.Namespace?.StartsWith("Fieldmark", StringComparison.Ordinal) != true || type.BaseType is not { } parent)
            yield break;
        foreach (var plan in Levels(parent))
            yield return plan;
        const BindingFlags here = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var operations = type.GetInterfaces().SelectMany(contract => type.GetInterfaceMap(contract).TargetMethods).ToHashSet();
        var nullability = new NullabilityInfoContext();
        foreach (var method in type.GetMethods(here).Where(method => method.Name == "Initialise" && !operations.Contains(method)))
            yield return new Plan(
                (instance, arguments) => method.Invoke(instance, BindingFlags.DoNotWrapExceptions, null, arguments, null),
                [.. method.GetParameters().Select(parameter =>
                    new Need(parameter.ParameterType, nullability.Create(parameter).WriteState == NullabilityState.Nullable))]);
    }
}
