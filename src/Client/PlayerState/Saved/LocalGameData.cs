using Fieldmark.Client.Core;
using Newtonsoft.Json;

namespace Fieldmark.Client.PlayerState.Saved;

/// <summary>What this device remembers of the player. Its members, in this order, are those of "savedata.sav".</summary>
public sealed class LocalGameData
{
    /// <summary>The secrets that open this device's accounts; new accounts belong to the first one of their cluster.</summary>
    public List<string> Profiles { get; set; } = [];

    /// <summary>The cluster that gave each secret; the present one, if none is named. In the file both are one encrypted text.</summary>
    [JsonIgnore]
    public Dictionary<string, string> ClusterOfProfile { get; set; } = [];

    public List<string> UserIds { get; set; } = [];

    public string? PreferredUserId { get; set; }

    /// <summary>The deck chosen last for each kind of match and season.</summary>
    public Dictionary<MatchType, Dictionary<int, string>> SeasonDecks { get; set; } = [];

    public Dictionary<MatchType, int> Seasons { get; set; } = [];

    /// <summary>The same from before there were seasons; moved into <see cref="SeasonDecks"/> when it is loaded.</summary>
    public Dictionary<MatchType, string> Decks { get; set; } = [];

    public float MusicVolume { get; set; } = 100;

    public bool MusicEnabled { get; set; } = true;

    public float SfxVolume { get; set; } = 100;

    public bool SfxEnabled { get; set; } = true;

    public int TimesSeen { get; set; }

    public bool HasReviewed { get; set; }

    public DateTime LastSeenReviewDate { get; set; }

    public int PowerSavingMode { get; set; } = 1;

    public bool AutoLoginToPlatform { get; set; }

    /// <summary>Sign-ins with the platform that were tried without being asked for since the last one that worked.</summary>
    public int PlatformLoginsShown { get; set; }

    public string? Cluster { get; set; }

    public DeliveryOptions DeliveryOptions { get; set; } = DeliveryOptions.Default;

    public string? Locale { get; set; }

    public string? CurrencyCode { get; set; }

    /// <summary>Cosmetics that were awarded and not looked at yet.</summary>
    public Dictionary<CosmeticType, List<string>> NewCosmetics { get; set; } = [];

    public List<string> ReadNewsItems { get; set; } = [];

    public string? AppleSignInUserId { get; set; }

    public string? AppleSignInUserToken { get; set; }

    public bool PlayedCompetition { get; set; }

    public bool PlayedFriendly { get; set; }

    public GameMode LastPlayedGameMode { get; set; } = GameMode.Invalid;

    /// <summary>How each <see cref="OptionSwitch"/> stands that the player has turned.</summary>
    public Dictionary<string, bool> Switches { get; set; } = [];

    /// <summary>The secrets that the present cluster gave. No other one is ever shown them.</summary>
    [JsonIgnore]
    public IEnumerable<string> OwnProfiles => Profiles.Where(secret => ClusterOf(secret) == Cluster);

    public string? ClusterOf(string secret) => ClusterOfProfile.GetValueOrDefault(secret) ?? Cluster;

    /// <summary>Goes on with another cluster. What the last one gave stays its own.</summary>
    public void MoveTo(string? cluster)
    {
        if (Cluster is { } last)
            foreach (var secret in Profiles)
                ClusterOfProfile.TryAdd(secret, last);
        Cluster = cluster;
    }

    /// <summary>
    /// Where the secrets belong that name no cluster, if not to the present one: there are some whose key was out of reach when the
    /// player moved on.
    /// </summary>
    public string? ClusterOfOldProfiles { get; set; }

    /// <summary>Leaves them out of the file while there are none.</summary>
    public bool ShouldSerializeSwitches() => Switches.Count > 0;

    /// <summary>A new record for a device that is set up as this one: its settings are nobody's account.</summary>
    public LocalGameData WithOnlySettings() => new()
    {
        MusicVolume = MusicVolume, MusicEnabled = MusicEnabled, SfxVolume = SfxVolume, SfxEnabled = SfxEnabled,
        PowerSavingMode = PowerSavingMode, Locale = Locale, Switches = Switches,
    };

    /// <summary>The same record with other texts in the place of its secrets.</summary>
    public LocalGameData WithSecrets(IEnumerable<string> profiles, string? appleSignInUserToken)
    {
        var copy = (LocalGameData)MemberwiseClone();
        (copy.Profiles, copy.AppleSignInUserToken) = ([.. profiles], appleSignInUserToken);
        return copy;
    }
}

/// <summary>Where printed cards and their bills go.</summary>
public record struct DeliveryOptions(bool UseShippingForBilling, string? ShippingCountry, string? BillingCountry)
{
    public static DeliveryOptions Default { get; } = new(true, null, null);
}
