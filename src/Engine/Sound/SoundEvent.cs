namespace Fieldmark.Engine.Sound;

/// <summary>What is heard when an event of this name is posted: all its layers at once.</summary>
public sealed class SoundEvent(string name, SoundBus bus, params SoundLayer[] layers)
{
    public string Name => name;

    public SoundBus Bus => bus;

    public SoundLayer[] Layers => layers;

    /// <summary>Goes on until it is stopped.</summary>
    public bool Loops { get; init; }

    /// <summary>The event that this one ends, with <see cref="FadeOut"/>.</summary>
    public string? Stops { get; init; }

    public float FadeIn { get; init; }

    public float FadeOut { get; init; } = 0.02f;

    /// <summary>How often it is heard at once; the oldest makes room.</summary>
    public int AtOnce { get; init; } = 4;

    /// <summary>Begins where it was stopped the last time.</summary>
    public bool GoesOn { get; init; }

    /// <summary>A big moment: buses that make room get quieter meanwhile.</summary>
    public bool IsBig { get; init; }
}
