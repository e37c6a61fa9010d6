using Fieldmark.Client.Core.Utilities;

namespace Fieldmark.Client.PlayerState.Saved;

/// <summary>The player's options. Setting one applies it at once, and it is saved.</summary>
public interface IOptionsService
{
    /// <summary>From 0 to 100.</summary>
    ReactiveProperty<float> MusicVolume { get; }

    ReactiveProperty<bool> MusicEnabled { get; }

    /// <summary>From 0 to 100.</summary>
    ReactiveProperty<float> SfxVolume { get; }

    ReactiveProperty<bool> SfxEnabled { get; }

    /// <summary>0 draws as often as the screen does, 1 at most 60 times a second, 2 at most 30 times; -1 is not known yet.</summary>
    ReactiveProperty<int> PowerSavingMode { get; }

    /// <summary>The language's code; null follows the machine.</summary>
    ReactiveProperty<string?> Locale { get; }

    /// <summary>By their names all that can be on or off, but for music and effects, which have a volume too.</summary>
    IReadOnlyDictionary<string, OptionSwitch> Switches { get; }
}
