namespace Fieldmark.Engine.Sound;

/// <summary>Adds up all voices. It is called from the sound device's own thread and allocates nothing.</summary>
sealed class Mixer
{
    public const int Rate = 44100;

    /// <summary>What a big moment leaves to the buses that make room.</summary>
    const float Room = 0.45f;

    const float Loudest = 0.88f, Straight = 0.7f;
    const int Block = 512;

    readonly Voice[] _voices = [.. Enumerable.Range(0, 48).Select(_ => new Voice())];
    float _room = 1;
    long _order;

    /// <summary>Held while voices are started, changed or mixed, always for a moment only.</summary>
    public Lock Gate { get; } = new();

    public ReadOnlySpan<Voice> Voices => _voices;

    /// <summary>A voice for a new sound: a free one, else the oldest that ends by itself.</summary>
    public Voice Take()
    {
        Voice? oldest = null;
        foreach (var voice in _voices)
        {
            if (voice.IsFree)
                return voice;
            if (oldest == null || (oldest.Event!.Loops, oldest.Order).CompareTo((voice.Event!.Loops, voice.Order)) > 0)
                oldest = voice;
        }
        return oldest!;
    }

    public long NextOrder() => _order++;

    /// <summary>Fills the buffer with the next moment, left and right in turns.</summary>
    public void Mix(Span<float> stereo)
    {
        for (; stereo.Length > 0; stereo = stereo[Math.Min(Block * 2, stereo.Length)..])
            MixBlock(stereo[..Math.Min(Block * 2, stereo.Length)]);
    }

    void MixBlock(Span<float> stereo)
    {
        stereo.Clear();
        lock (Gate)
        {
            var isBig = false;
            foreach (var voice in _voices)
                isBig |= voice is { IsFree: false, IsEnding: false, Event.IsBig: true, Target: > 0 };
            _room += ((isBig ? Room : 1) - _room) * (isBig ? 0.15f : 0.02f);
            foreach (var voice in _voices)
                if (!voice.IsFree)
                    voice.Mix(stereo, !voice.Event!.IsBig && MakesRoom(voice.Event.Bus) ? _room : 1);
        }
        Round(stereo);
    }

    static bool MakesRoom(SoundBus? bus)
    {
        for (; bus != null; bus = bus.Parent)
            if (bus.MakesRoom)
                return true;
        return false;
    }

    /// <summary>Many sounds at once may be too much for the device: what is loud is bent below the highest level, not cut off.</summary>
    static void Round(Span<float> stereo)
    {
        foreach (ref var sample in stereo)
        {
            var over = Math.Abs(sample) - Straight;
            if (over > 0)
                sample = MathF.CopySign(Straight + (Loudest - Straight) * MathF.Tanh(over / (Loudest - Straight)), sample);
        }
    }
}
