/*
 * Holds the sound id constants, the events of the sound set and the .ogg files in the content
 * folder against each other by name and hash, without playing anything.
 */
using System.Reflection;
using Fieldmark.Client.Kit.Audio;
using Fieldmark.Engine;
using Fieldmark.Engine.Sound;
using Xunit;

namespace Fieldmark.Game.Tests.Ui.Audio;

public class SoundSetTests
{
    [Fact]
    public void Every_event_has_a_sound_and_every_id_is_the_hash_of_its_name()
    {
        var constants = typeof(AudioIds.EVENTS).GetFields(BindingFlags.Public | BindingFlags.Static);
        Assert.NotEmpty(constants);
        // GetRawConstantValue reads literals only, so a public static field in EVENTS has to be a
        // const.
        Assert.All(constants, constant => Assert.Equal(SoundId.Hash(constant.Name), constant.GetRawConstantValue()));
        Assert.Empty(constants.Select(constant => constant.Name).Except(SoundSet.Events.Select(sound => sound.Name)));
        Assert.Equal(AudioIds.BUSSES.MASTER_AUDIO_BUS, SoundId.Hash("master audio bus"));
    }

    [Fact]
    public void Every_sound_has_its_file_and_every_file_is_used()
    {
        var wanted = SoundSet.Events.SelectMany(sound => sound.Layers).SelectMany(layer => layer.Files).ToHashSet();
        var there = Directory.GetFiles(Content.Path("sounds"), "*.ogg").Select(Path.GetFileNameWithoutExtension).ToHashSet();
        Assert.Empty(wanted.Except(there!));
        Assert.Empty(there.Except(wanted));
        var names = SoundSet.Events.Select(sound => sound.Name).ToHashSet();
        // Stops refers to a sound by its name; null is allowed, a name that no event has is not.
        Assert.All(SoundSet.Events, sound => Assert.True(sound.Stops == null || names.Contains(sound.Stops)));
    }
}
