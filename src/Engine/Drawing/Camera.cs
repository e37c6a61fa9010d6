namespace Fieldmark.Engine.Drawing;

/// <summary>What a space is looked at through: any <see cref="Perspective"/> can be given one.</summary>
public sealed class Camera : Component
{
    /// <summary>Framing and perspective: the way from the space to the stage, as <see cref="Perspective.Matrix"/> has it.</summary>
    public Matrix4x4 View { get; set; } = Matrix4x4.Identity;
}
