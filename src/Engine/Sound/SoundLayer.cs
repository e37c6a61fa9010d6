namespace Fieldmark.Engine.Sound;

/// <summary>One file of an event, or one of several that take turns by chance.</summary>
public sealed class SoundLayer(params string[] files)
{
    public string[] Files => files;

    public float Volume { get; init; } = 1;

    /// <summary>How far the pitch may wander, so that no two taps are the same: 0.03 is half a semitone.</summary>
    public float Vary { get; init; }

    /// <summary>Which of the files, instead of chance.</summary>
    public Func<SoundValues, int>? Choose { get; init; }

    /// <summary>Loudness that follows parameters and states while it is heard.</summary>
    public Func<SoundValues, float>? Gain { get; init; }

    /// <summary>Speed that follows parameters and states while it is heard.</summary>
    public Func<SoundValues, float>? Speed { get; init; }

    /// <summary>Speeds that follow each other from one time to the next, for a tune that grows; a pause starts it again.</summary>
    public float[]? Tune { get; init; }

    /// <summary>In a loop it is heard in the first round, not in the second, and so on.</summary>
    public bool RestsEveryOtherRound { get; init; }

    public static implicit operator SoundLayer(string file) => new(file);
}
