/*
 * Applies each option to sound, frame rate or language by subscribing to its property in
 * Initialise, so that setting a property is all a caller has to do. LocalGameDataService fills the
 * properties from the saved record and stores what changes in them.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core.Utilities;

namespace Fieldmark.Client.PlayerState.Saved;

/// <summary>Holds the player's options and applies them to the machine.</summary>
public sealed class OptionsService(IEnumerable<OptionSwitch> switches) : IOptionsService
{
    public ReactiveProperty<float> MusicVolume { get; } = new(100);

    public ReactiveProperty<bool> MusicEnabled { get; } = new(true);

    public ReactiveProperty<float> SfxVolume { get; } = new(100);

    public ReactiveProperty<bool> SfxEnabled { get; } = new(true);

    public ReactiveProperty<int> PowerSavingMode { get; } = new(-1);

    public ReactiveProperty<string?> Locale { get; } = new(null);

    /// <summary>
    /// Names must be unique, or ToDictionary throws.
    /// </summary>
    public IReadOnlyDictionary<string, OptionSwitch> Switches { get; } = switches.ToDictionary(option => option.Name);

    void Initialise(AudioOptions audioOptions, Runtime runtime)
    {
        // Switching music off sends 0 but leaves the volume itself alone: 70 becomes 0, and 70
        // again when it is switched on.
        MusicVolume.CombineLatest(MusicEnabled, Heard)
            .Subscribe(volume => runtime.Sounds.SetParameter(audioOptions.MusicVolumeParam, volume));
        SfxVolume.CombineLatest(SfxEnabled, Heard)
            .Subscribe(volume => runtime.Sounds.SetParameter(audioOptions.SfxVolumeParam, volume));
        PowerSavingMode.Subscribe(mode =>
        {
            // The initial -1 falls outside this range, so the frame rate stays untouched until a
            // mode is known.
            if (mode is >= 0 and <= 2)
                (runtime.FrameRate.VerticalSync, runtime.FrameRate.Target) = mode switch { 0 => (1, -1), 1 => (0, 60), _ => (0, 30) };
        });
        foreach (var option in Switches.Values)
            option.IsOn.Subscribe(isOn => option.Apply?.Invoke(runtime, isOn));
        // Languages can be chosen from once the texts are there, which is when the first one is selected.
        runtime.Texts.OnLocaleChanged.Take(1).SelectMany(_ => Locale).Subscribe(code =>
            runtime.Texts.Selected = runtime.Texts.Find(code) ?? runtime.Texts.DeviceLocale ?? runtime.Texts.Locales[0]);

        static float Heard(float volume, bool on) => on ? volume : 0;
    }
}
