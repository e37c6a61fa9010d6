namespace Fieldmark.Engine.Sound;

/// <summary>Sounds that get louder and quieter together. A bus is also as loud as its parent allows.</summary>
/// <param name="Volume">The parameter, from 0 to 100, that sets how loud it is; none leaves it full.</param>
/// <param name="MakesRoom">It gets quieter while a big moment is heard.</param>
public sealed record SoundBus(string Name, SoundBus? Parent = null, string? Volume = null, bool MakesRoom = false)
{
    /// <summary>Loudness is felt in proportions, so the middle of a slider has to be a quarter of the level.</summary>
    internal float Gain(SoundValues values)
    {
        var volume = Volume == null ? 1 : Math.Clamp(values[Volume] / 100, 0, 1);
        return volume * volume * (Parent?.Gain(values) ?? 1);
    }
}
