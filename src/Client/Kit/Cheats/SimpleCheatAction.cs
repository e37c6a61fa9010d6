using System.Reflection;
using Autofac;
using ImGuiNET;

namespace Fieldmark.Client.Kit.Cheats;

/// <summary>A button that calls a function with services as they are then.</summary>
sealed class SimpleCheatAction(string label, MethodInfo method, IComponentContext services) : ICheatAction
{
    public void Render()
    {
        if (ImGui.Button(label))
            method.Call(method.ArgumentsFrom(services));
    }

    public void Dispose() { }
}
