using System.Reflection;
using Autofac;

namespace Fieldmark.Client.Kit.Cheats;

/// <summary>Marks a static function as an entry of the developer menu. Its parameters are services.</summary>
public interface ICheatAttribute
{
    string Group { get; }

    /// <summary>How the entry is opened; none without a function.</summary>
    Func<IComponentContext, ICheatAction?>? CreateAction(MethodInfo? function);
}
