using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Saved;

namespace Fieldmark.Game.Frontend.Options;

/// <summary>What the settings show, and what each control does.</summary>
public sealed record OptionsScreenModel
{
    /// <summary>From 0 to 100, as the other volume.</summary>
    public float MusicVolume { get; init; }

    public float SfxVolume { get; init; }

    public bool MusicEnabled { get; init; }

    public bool SFXEnabled { get; init; }

    /// <summary>All others. Their rows turn them directly, and need no new model for that.</summary>
    public IEnumerable<OptionSwitch> Switches { get; init; } = [];

    public string PlayerId { get; init; } = "";

    public string ServerCluster { get; init; } = "";

    public string ApplicationVersion { get; init; } = "";

    /// <summary>0 off, 1 at most 60 frames a second, 2 at most 30.</summary>
    public int PowerSavingMode { get; init; }

    public bool ShowRedeemButton { get; init; }

    /// <summary>None where there is no platform to sign in with.</summary>
    public PlatformLoginButtonModel? PlatformLoginButtonModel { get; init; }

    /// <summary>First the machine's own, then each by its name in itself.</summary>
    public IReadOnlyList<string> Languages { get; init; } = [];

    public int SelectedLanguage { get; init; }

    public IReadOnlyList<string> Currencies { get; init; } = [];

    /// <summary>-1 for none of them.</summary>
    public int SelectedCurrency { get; init; }

    public Action<float>? OnMusicVolumeChanged { get; init; }

    public Action<float>? OnSfxVolumeChanged { get; init; }

    public Action? OnMusicClicked { get; init; }

    public Action? OnSFXClicked { get; init; }

    public Action<int>? OnLanguageChanged { get; init; }

    public Action<int>? OnCurrencyChanged { get; init; }

    public Action? OnPowerSavingClicked { get; init; }

    public Action? OnPlayerIdClicked { get; init; }
}
