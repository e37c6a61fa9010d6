using System.Reflection;
using Autofac;

namespace Fieldmark.Client.Kit.Cheats;

/// <summary>Makes the function a button of the developer menu.</summary>
/// <param name="name">Group and label, such as "Data/Forget everything".</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CheatActionAttribute(string name) : Attribute, ICheatAttribute
{
    public string Name { get; } = name;

    public string Group => Name[..Math.Max(0, Name.LastIndexOf('/'))];

    public string ShortName => Name[(Name.LastIndexOf('/') + 1)..];

    public Func<IComponentContext, ICheatAction?>? CreateAction(MethodInfo? function) =>
        function == null ? null : services => new SimpleCheatAction(ShortName, function, services);
}
