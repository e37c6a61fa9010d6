/*
 * Checks how posted events turn into sound, by running a Runtime without loudspeakers and taking
 * its samples by hand. Play posts an event and steps the runtime until the mixer has a new voice;
 * Listen and Loudness then mix a given length, which also moves the voices on. The lengths in a
 * test thus add up to a place in the loop. One test opens SDL's dummy driver instead and waits in
 * real time.
 */
using Fieldmark.Engine.Sound;
using Xunit;
using static SDL.SDL3;

namespace Fieldmark.Engine.Tests.Sound;

public sealed class SoundPlayerTests : IDisposable
{
    static readonly SoundBus Master = new("master", Volume: "volume"), Bed = new("bed", Master, MakesRoom: true);

    /// <summary>Milliseconds. Files are read on pool threads, which other tests may keep busy for long.</summary>
    const int LongestWait = 60_000;

    readonly StringWriter _log = new();
    readonly Runtime _runtime;

    public SoundPlayerTests()
    {
        _runtime = new Runtime(log: new EngineLogger(_log));
        // The bed's second layer has a gain of 0 until the mood is loud, so that a state is heard
        // as loudness.
        _runtime.Sounds.Events =
        [
            new("tap", Master, "tap-1"),
            new("many", Master, "goal") { AtOnce = 30 },
            new(
                "bed", Bed, "spin",
                new SoundLayer("crowd-restless") { Gain = values => values.Is("mood", "loud") ? 1 : 0 }) { Loops = true },
            new("end bed", Bed) { Stops = "bed", FadeOut = 0.5f },
            new("tune", Bed, new SoundLayer("spin") { RestsEveryOtherRound = true }) { Loops = true, GoesOn = true },
            new("end tune", Bed) { Stops = "tune" },
            new("big", new("effects", Master, "effects"), "drum") { IsBig = true },
            new("broken", Master, "no-such-file", "tap-1"),
        ];
        _runtime.Sounds.OpenWithoutDevice();
    }

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void A_sound_is_heard_once_and_costs_no_memory_while_it_plays()
    {
        Play("tap");
        Assert.InRange(Loudness(0.1), 0.01, 0.5);
        Listen(0.2);
        Assert.Equal(0, Loudness(0.1));

        var buffer = new float[2048];
        // Whatever is made only once has been made after a few.
        for (var (i, before) = (0, 0L); i < 60; i++)
        {
            // The first ten rounds may allocate; the fifty from here to the last may not. The
            // check stands inside the loop because before is known only there.
            if (i == 10)
                before = GC.GetAllocatedBytesForCurrentThread();
            _runtime.Sounds.Post(SoundId.Hash("tap"));
            _runtime.Sounds.SetParameter(SoundId.Hash("volume"), 50 + i % 9);
            _runtime.Sounds.Mixer.Mix(buffer);
            if (i == 59)
                Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        }
    }

    [Fact]
    public void A_loop_goes_on_until_its_end_event_fades_it_out()
    {
        Play("bed");
        Listen(3.3);
        Assert.True(Loudness(0.3) > 0.005);
        _runtime.Sounds.Post("end bed");
        Assert.True(Loudness(0.25) > 0.001);
        // The end event fades for half a second: 0.25 seconds of it were heard above, and these
        // 0.3 lead to 0.55, past its end.
        Listen(0.3);
        Assert.Equal(0, Loudness(0.3));
    }

    [Fact]
    public void A_loop_that_nobody_could_hear_ends_as_well()
    {
        _runtime.Sounds.SetParameter("volume", 0);
        Play("bed");
        _runtime.Sounds.Post("end bed");
        Listen(1);
        Assert.All(_runtime.Sounds.Mixer.Voices.ToArray(), voice => Assert.True(voice.IsFree));
    }

    [Fact]
    public void A_tune_rests_every_other_round_and_goes_on_where_it_stopped()
    {
        // A round is a second long, and the tune takes most of one to fade.
        Play("tune");
        Assert.True(Loudness(0.9) > 0.01);
        // This leads to 1.85 seconds, inside the silent second round. After the break the tune
        // must take up the rest of that round, so 0.04 seconds stay silent before the third is
        // heard; begun anew, it would sound at once.
        Listen(0.95);
        Assert.Equal(0, Loudness(0.1), 3);
        _runtime.Sounds.Post(SoundId.Hash("end tune"));
        Listen(0.5);
        _runtime.Sounds.Post(SoundId.Hash("tune"));
        Assert.Equal(0, Loudness(0.04), 3);
        Assert.True(Loudness(0.9) > 0.005);
    }

    [Fact]
    public void A_big_moment_makes_the_rest_quieter_unless_nobody_hears_it()
    {
        Play("bed");
        Listen(1);
        var alone = Loudness(0.3);
        Assert.InRange(LoudnessBeside(effects: 0), alone * 0.9, alone * 1.1);
        Assert.InRange(LoudnessBeside(effects: 5), alone * 0.3, alone * 0.7);

        // A round is a second long.
        double LoudnessBeside(float effects)
        {
            // 1.3 seconds have been mixed before the first call, so this leads to 2.0, and in the
            // second call to 3.0. Each measurement then covers the same part of the loop as alone
            // did, from 1.0 to 1.3.
            Listen(0.7);
            _runtime.Sounds.SetParameter("effects", effects);
            Play("big");
            return Loudness(0.3);
        }
    }

    [Fact]
    public void Volumes_and_states_change_what_is_playing()
    {
        Play("bed");
        Listen(1);
        var full = Loudness(1);
        _runtime.Sounds.SetState("mood", "loud");
        Listen(1);
        Assert.True(Loudness(1) > full * 1.3);
        _runtime.Sounds.SetState("mood", "calm");
        Listen(1);
        _runtime.Sounds.SetParameter("volume", 50);
        Listen(1);
        // Half the volume must give a quarter of the loudness, as 0.5 squared is 0.25. The crowd
        // layer was turned off again first, or full would be no measure.
        Assert.Equal(full / 4, Loudness(1), full * 0.02);
        _runtime.Sounds.SetParameter("volume", 0);
        Listen(1);
        Assert.Equal(0, Loudness(1));
    }

    [Fact]
    public void A_loop_ends_with_the_object_that_it_belongs_to()
    {
        var card = new SceneObject("card");
        _runtime.Scenes.Load("test", card);
        Play("bed", card);
        Assert.True(Loudness(0.5) > 0);
        card.Destroy();
        // A step follows Destroy before the mixer is listened to, and the loop then has 0.15
        // seconds to fall silent.
        _runtime.Step(0.01);
        Listen(0.15);
        Assert.Equal(0, Loudness(0.3));
    }

    [Fact]
    public void Too_many_loud_sounds_are_rounded_and_never_cut_off()
    {
        for (var i = 0; i < 5; i++)
        {
            Play("many");
            Listen(0.02);
        }
        var heard = Listen(1.5);
        Assert.InRange(heard.Max(Math.Abs), 0.7f, 0.98f);
        // Samples of the two channels alternate, so Skip(2) pairs each sample with the next of its
        // own channel. Two equal ones above 0.9 would be the flat top of a wave that was cut off.
        Assert.DoesNotContain(heard.Zip(heard.Skip(2)), pair => Math.Abs(pair.First) > 0.9f && pair.First == pair.Second);
    }

    [Fact]
    public void A_missing_file_and_an_unknown_event_are_named_in_the_log_and_the_rest_is_heard()
    {
        Play("broken");
        Assert.True(Loudness(0.1) > 0.01);
        _runtime.Sounds.Post("nonsense");
        _runtime.Sounds.Post("nonsense");
        Assert.Contains("no-such-file", _log.ToString());
        Assert.Single(_log.ToString().Split('\n'), line => line.Contains("nonsense"));
    }

    [Fact]
    public void Without_loudspeakers_the_game_is_silent_and_with_them_they_ask_for_more_while_it_is_seen()
    {
        var driver = Environment.GetEnvironmentVariable("SDL_AUDIODRIVER");
        Assert.SkipWhen(driver is not (null or "dummy"), "would be heard");
        try
        {
            SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, "nothing-of-the-kind", SDL.SDL_HintPriority.SDL_HINT_OVERRIDE);
            Assert.Null(SoundDevice.Open(new Mixer()));
            SDL_SetHintWithPriority(SDL_HINT_AUDIO_DRIVER, "dummy", SDL.SDL_HintPriority.SDL_HINT_OVERRIDE);
            // It may be minimised before they are open.
            _runtime.SetPaused(true);
            _runtime.Sounds.Open();
            Play("bed");
            Assert.True(SpinWait.SpinUntil(() => !GoesOn(), LongestWait));
            _runtime.SetPaused(false);
            Assert.True(SpinWait.SpinUntil(GoesOn, LongestWait));
        }
        finally
        {
            // Hints hold for the whole process, so other tests would go on with the dummy driver.
            SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        }

        bool GoesOn()
        {
            _runtime.Step(0);
            var before = _runtime.Sounds.Mixer.Voices[0].Seconds;
            // The loudspeakers open meanwhile, or ask for more every few milliseconds.
            Thread.Sleep(500);
            return _runtime.Sounds.Mixer.Voices[0].Seconds != before;
        }
    }

    /// <summary>Posts an event and waits until its files are read.</summary>
    void Play(string name, SceneObject? on = null)
    {
        // A voice with a higher order was started after this point, so voices left from earlier
        // events don't end the wait. One new voice is enough, which lets "broken" pass with one of
        // its two files.
        var order = _runtime.Sounds.Mixer.NextOrder();
        _runtime.Sounds.Post(name, on);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            _runtime.Step(0);
            foreach (var voice in _runtime.Sounds.Mixer.Voices)
                if (!voice.IsFree && voice.Order > order)
                    return true;
            return false;
        }, LongestWait));
    }

    float[] Listen(double seconds)
    {
        var heard = new float[(int)(seconds * Mixer.Rate) * 2];
        _runtime.Sounds.Mixer.Mix(heard);
        return heard;
    }

    double Loudness(double seconds)
    {
        var heard = Listen(seconds);
        // The root of the mean square over both channels, which is 0 only if every sample is 0.
        return Math.Sqrt(heard.Sum(sample => (double)sample * sample) / heard.Length);
    }
}
