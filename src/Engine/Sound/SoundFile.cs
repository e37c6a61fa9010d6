using NVorbis;

namespace Fieldmark.Engine.Sound;

/// <summary>A decoded sound: samples of all channels in turns.</summary>
sealed record SoundFile(short[] Samples, int Channels, int Rate)
{
    /// <summary>Ten minutes; a longer one is no sound of ours, and would fill the memory.</summary>
    const long MostFrames = 600 * 48000;

    public int Frames => Samples.Length / Channels;

    public static SoundFile Load(string path)
    {
        using var reader = new VorbisReader(path);
        var (channels, rate, frames) = (reader.Channels, reader.SampleRate, reader.TotalSamples);
        if (channels is < 1 or > 2 || frames is <= 0 or > MostFrames)
            throw new InvalidDataException($"{channels} channels and {frames} samples can't be played.");
        var samples = new short[frames * channels];
        var buffer = new float[8192 * channels];
        var done = 0;
        for (int read; done < samples.Length && (read = reader.ReadSamples(buffer, 0, buffer.Length)) > 0;)
            for (var i = 0; i < read && done < samples.Length; i++)
                samples[done++] = (short)(Math.Clamp(buffer[i], -1, 1) * short.MaxValue);
        return new SoundFile(samples, channels, rate);
    }
}
