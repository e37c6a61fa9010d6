using System.Reflection;

namespace Fieldmark.Client.Kit.Cheats;

/// <summary>A function that draws its own controls.</summary>
sealed class VoidAction(MethodInfo method, object?[] parameters) : ICheatAction
{
    public void Render() => method.Call(parameters);

    public void Dispose() { }
}
