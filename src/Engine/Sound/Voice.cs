/*
 * Plays one decoded file into the mixer's buffer, resampled, looped and faded, and is reused for
 * one sound after another. Begin fills the voice, Follow and End only set a new target and slope,
 * and Mix moves the gain there frame by frame, then frees the voice at the end of the file or of a
 * fade. The player's thread and the device's thread share this state, so callers hold the mixer's
 * Gate around all of these calls.
 */
namespace Fieldmark.Engine.Sound;

/// <summary>One layer of one event while it is heard.</summary>
sealed class Voice
{
    /// <summary>In which a layer that rests comes and goes.</summary>
    const float RestFade = 0.8f;

    /// <summary>
    /// Counted in frames of the file, not samples; the fraction lets Mix read between two frames.
    /// </summary>
    double _position;
    int _round;
    /// <summary>
    /// The slope is the change of gain per output frame.
    /// </summary>
    float _gain, _slope, _presence;

    public SoundEvent? Event { get; private set; }
    public SoundLayer Layer { get; private set; } = null!;
    public SceneObject? Owner { get; private set; }
    public SoundFile File { get; private set; } = null!;

    /// <summary>Counts up with every start, so that the oldest can be found.</summary>
    public long Order { get; private set; }

    /// <summary>Share of the loudness that the event's own layer and bus ask for now.</summary>
    public float Target { get; private set; }

    /// <summary>
    /// File frames per output frame: a 22050 Hz file at normal speed and pitch has 0.5.
    /// </summary>
    public double Step { get; set; }

    public bool IsFree => Event == null;

    public bool IsEnding { get; private set; }

    public double Seconds => _position / File.Rate;

    /// <summary>How far a loop has come.</summary>
    public (double Position, int Round) Place => (_position, _round);

    public void Begin(
        SoundEvent what, SoundLayer layer, SoundFile file, SceneObject? owner, long order, float gain, double step,
        (double Position, int Round) place = default)
    {
        (Event, Layer, File, Owner, Order, Target, Step) = (what, layer, file, owner, order, gain, step);
        ((_position, _round), IsEnding) = (place, false);
        _presence = Presence;
        _gain = what.FadeIn > 0 ? 0 : gain;
        _slope = what.FadeIn > 0 ? gain / (what.FadeIn * Mixer.Rate) : 1;
    }

    /// <summary>Changes the loudness without a click.</summary>
    public void Follow(float gain, float seconds)
    {
        if (IsEnding || gain == Target)
            return;
        Target = gain;
        _slope = Math.Max(Math.Abs(gain - _gain) / (seconds * Mixer.Rate), 1e-7f);
    }

    public void End(float seconds)
    {
        // A fade that would finish sooner is kept: gain 0.5 at slope 0.001 has 500 frames left, so
        // a request for 0.1 seconds, 4410 frames, changes nothing.
        if (IsFree || (IsEnding && _slope > 0 && _gain / _slope < seconds * Mixer.Rate))
            return;
        IsEnding = true;
        Target = 0;
        _slope = Math.Max(_gain / (Math.Max(seconds, 0.001f) * Mixer.Rate), 1e-7f);
    }

    public void Free() => (Event, Owner) = (null, null);

    float Presence => Layer.RestsEveryOtherRound && _round % 2 == 1 ? 0 : 1;

    /// <summary>Adds this voice to the picture; <paramref name="room"/> is what a big moment leaves to it.</summary>
    public void Mix(Span<float> stereo, float room)
    {
        var samples = File.Samples;
        var channels = File.Channels;
        var frames = File.Frames;
        var loops = Event!.Loops;
        var presence = Presence;
        for (var i = 0; i + 1 < stereo.Length; i += 2)
        {
            if (_gain != Target)
                _gain = _gain < Target ? Math.Min(_gain + _slope, Target) : Math.Max(_gain - _slope, Target);
            // Only an ending voice is freed at zero; one whose target is merely zero runs on
            // silently and so keeps its place.
            if (IsEnding && _gain <= 0)
            {
                Free();
                return;
            }
            var at = (int)_position;
            if (at >= frames)
            {
                if (!loops)
                {
                    Free();
                    return;
                }
                // Subtracting instead of resetting keeps the fraction, so 1000.5 in 1000 frames
                // goes on at 0.5.
                _position -= frames;
                _round++;
                presence = Presence;
                at = (int)_position;
            }
            if (_presence != presence)
                _presence += Math.Clamp(presence - _presence, -1 / (RestFade * Mixer.Rate), 1 / (RestFade * Mixer.Rate));
            // The last frame blends into the first in a loop, otherwise into itself, which keeps
            // the index inside the array.
            var next = at + 1 < frames ? at + 1 : loops ? 0 : at;
            var between = (float)(_position - at);
            var volume = _gain * _presence * room * (1 / 32768f);
            // For mono, right is 0 and both sides read the same sample.
            int a = at * channels, b = next * channels, right = channels - 1;
            stereo[i] += (samples[a] + (samples[b] - samples[a]) * between) * volume;
            stereo[i + 1] += (samples[a + right] + (samples[b + right] - samples[a + right]) * between) * volume;
            _position += Step;
        }
    }
}
