using System.Reactive;
using Fieldmark.Client.Core;

namespace Fieldmark.Client.PlayerState.Saved;

/// <summary>Keeps what this device remembers of the player. Every change is published at once and saved a second later.</summary>
public interface ILocalGameDataService
{
    /// <summary>The record, the same object each time; null before it has been loaded.</summary>
    IObservable<LocalGameData?> OnChanged { get; }

    int PlatformLoginsShown { get; set; }

    bool AutoLoginToPlatform { get; set; }

    string? AppleSignInUserId { get; set; }

    string? AppleSignInUserToken { get; set; }

    /// <summary>Whether there are secrets that can't be opened now, and so perhaps accounts that can't be offered.</summary>
    bool HasLockedSecrets { get; }

    bool PlayedCompetition { get; }

    bool PlayedFriendly { get; }

    GameMode LastPlayedGameMode { get; set; }

    /// <summary>Makes this one of the known secrets the one that is used.</summary>
    void PreferSecret(string authSecret);

    void RemoveSecret(string authSecret);

    /// <summary>Learns the secrets that another game on the same folder has been given since this one began.</summary>
    Task TakeInSecrets();

    /// <param name="cluster">The cluster that gave it; by default the present one.</param>
    void AddSecret(string authSecret, string? cluster = null);

    void PreferUserId(string? userId);

    void RemoveUserId(string userId);

    void AddUserId(string userId);

    IReadOnlyList<string> GetUserIds();

    string? GetPreferredUserId();

    void ReadNews(string itemId);

    void SelectDeck(MatchType matchType, int season, string deckId);

    void SelectSeason(MatchType matchType, int season);

    /// <summary>A choice of the running season isn't kept as its number, so that the next season takes its place.</summary>
    void FollowSeason(int running);

    void SetCluster(string? cluster);

    IObservable<DeliveryOptions> GetDeliveryOptions();

    void SetShippingCountry(string? shippingCountry);

    void SetBillingCountry(string? billingCountry);

    void SetUseShippingForBilling(bool value);

    void SetLanguage(string? locale);

    /// <summary>The player's currency for printed cards; without one the default, or null when that is to be ignored.</summary>
    IObservable<string?> GetCurrencyCode(bool ignoreDefault);

    /// <summary>Does nothing for a currency in which nothing is sold.</summary>
    void SetCurrencyCode(string? currencyCode);

    void AddNewCosmetic(CosmeticType type, string itemId);

    void RemoveNewCosmetic(CosmeticType type, string itemId);

    void ClearNewCosmetics(CosmeticType type);

    void ClearNewCosmetics();

    /// <summary>Reads the file, or its backup when the file can't be read.</summary>
    IObservable<Unit> Load();

    /// <summary>Writes the record as it is when this is subscribed. Fails before anything was loaded.</summary>
    IObservable<Unit> Save();

    /// <summary>
    /// Forgets everything but the settings and secrets whose key is out of reach; done once the answer has been subscribed.
    /// </summary>
    IObservable<Unit> DeleteLocalGameData();
}
