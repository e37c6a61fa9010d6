namespace Fieldmark.Engine.Drawing;

/// <summary>Something that may hide the whole stage, so that what lies behind it need not be drawn.</summary>
interface IStageCover : ISceneItem
{
    bool HidesStage { get; }

    /// <summary>How bright it leaves the room beside the stage, which it can't reach itself.</summary>
    /// <param name="behind">What those behind it have left, from 0 to 1.</param>
    float LightBeside(float behind);
}

/// <summary>Promises, while it is enabled, that its object and what lies below it let nothing shine through.</summary>
public sealed class StageCover : Component, IStageCover
{
    bool IStageCover.HidesStage => FillsStage(Object);

    float IStageCover.LightBeside(float behind) => FillsStage(Object) ? 1 : behind;

    /// <summary>Whether the object reaches over the whole stage, and nothing makes it see-through or cuts it off.</summary>
    internal static bool FillsStage(SceneObject item)
    {
        for (var at = item; at != null; at = at.Parent)
            foreach (var effect in at.Effects)
                if (effect is not Layer { Alpha: >= 0.998f })
                    return false;
        return ReachesOverStage(item);
    }

    internal static bool ReachesOverStage(SceneObject item) =>
        SKRect.Inflate(item.StageRect, 0.5f, 0.5f).Contains(new SKRect(0, 0, Stage.Width, Stage.Height));

    protected override void OnEnable() => Runtime.Backdrops.Add(this);

    protected override void OnDisable() => Runtime.Backdrops.Remove(this);
}
