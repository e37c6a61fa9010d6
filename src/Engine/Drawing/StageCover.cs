namespace Fieldmark.Engine.Drawing;

/// <summary>Something that may hide the whole stage, so that what lies behind it need not be drawn.</summary>
interface IStageCover : ISceneItem
{
    bool HidesStage { get; }
}

/// <summary>Promises, while it is enabled, that its object and what lies below it let nothing shine through.</summary>
public sealed class StageCover : Component, IStageCover
{
    bool IStageCover.HidesStage => FillsStage(Object);

    /// <summary>Whether the object reaches over the whole stage, and nothing makes it see-through or cuts it off.</summary>
    internal static bool FillsStage(SceneObject item)
    {
        for (var at = item; at != null; at = at.Parent)
            foreach (var effect in at.Effects)
                if (effect is not Layer { Alpha: >= 0.998f })
                    return false;
        return SKRect.Inflate(item.StageRect, 0.5f, 0.5f).Contains(new SKRect(0, 0, Stage.Width, Stage.Height));
    }

    protected override void OnEnable() => Runtime.Backdrops.Add(this);

    protected override void OnDisable() => Runtime.Backdrops.Remove(this);
}
