using Fieldmark.Client.Core;
using Newtonsoft.Json;

namespace Fieldmark.Client.PlayerState.Saved;

/// <summary>What this device remembers of the player. Its members, in this order, are those of "savedata.sav".</summary>
public sealed class LocalGameData
{
    /// <summary>
    /// The secrets that open this device's accounts; new accounts belong to the first one. A file without them is damaged: even one that
    /// knows no account says so.
    /// </summary>
    [JsonRequired]
    public List<string> Profiles { get; set; } = [];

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

    /// <summary>The same record with its secrets turned into something else.</summary>
    public LocalGameData WithSecrets(Func<string, string> change)
    {
        var copy = (LocalGameData)MemberwiseClone();
        copy.Profiles = [.. Profiles.Select(change)];
        copy.AppleSignInUserToken = AppleSignInUserToken == null ? null : change(AppleSignInUserToken);
        return copy;
    }
}

/// <summary>Where printed cards and their bills go.</summary>
public record struct DeliveryOptions(bool UseShippingForBilling, string? ShippingCountry, string? BillingCountry)
{
    public static DeliveryOptions Default { get; } = new(true, null, null);
}
