using System.Reflection;
using Autofac;

namespace Fieldmark.Client.Kit.Cheats;

/// <summary>
/// Lets the function draw its own part of the developer menu: in every frame, or once, when the menu opens, if it answers an
/// action that draws from then on.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CheatGUIAttribute(string group) : Attribute, ICheatAttribute
{
    public string Group { get; } = group;

    public Func<IComponentContext, ICheatAction?>? CreateAction(MethodInfo? function) => function == null ? null : services =>
    {
        var arguments = function.ArgumentsFrom(services);
        return typeof(ICheatAction).IsAssignableFrom(function.ReturnType)
            ? (ICheatAction?)function.Call(arguments)
            : new VoidAction(function, arguments);
    };
}
