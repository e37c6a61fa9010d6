namespace Fieldmark.Engine.Drawing;

/// <summary>Compiles small programs for the graphics card.</summary>
public static class Shaders
{
    /// <summary>A program with a mistake, or one that this driver refuses, is logged by name and paints one plain colour instead.</summary>
    public static SKRuntimeEffect Compile(string name, string source, IGameLogger log)
    {
        if (SKRuntimeEffect.CreateShader(source, out var errors) is { } effect)
            return effect;
        log.Error($"The shader {name} can't be used: {errors}");
        return SKRuntimeEffect.CreateShader("half4 main(float2 at) { return half4(0.32, 0.19, 0.42, 1); }", out _);
    }
}
