using Fieldmark.Client.Kit.Audio;
using Fieldmark.Engine;

namespace Fieldmark.Game.Tests.Ui;

/// <summary>Starts engines that know the game's texts and sounds, without the game.</summary>
static class SpeakingRuntime
{
    public static Runtime Start(RecordingLogger log, string language = "en", TimeProvider? clock = null)
    {
        var runtime = new Runtime(clock, log);
        runtime.Sounds.Events = SoundSet.Events;
        var texts = runtime.Texts.Initialise();
        while (!texts.IsCompleted)
            runtime.Step(0);
        runtime.Texts.Selected = runtime.Texts.Find(language);
        return runtime;
    }
}
