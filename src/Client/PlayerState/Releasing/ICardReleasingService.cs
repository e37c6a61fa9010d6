using System.Reactive;

namespace Fieldmark.Client.PlayerState.Releasing;

/// <summary>Gives spare copies back for coins. A copy is spare when it isn't on the transfer list and another such one stays.</summary>
public interface ICardReleasingService
{
    /// <summary>The highest tier that a bulk release takes.</summary>
    IObservable<Inventory.CardTier> OnUnwantedTierChanged { get; }

    /// <summary>What a bulk release would do now; null while that isn't known.</summary>
    IObservable<ReleaseInfo?> OnMassReleaseInfoChanged { get; }

    void SetUnwantedTier(Inventory.CardTier tier);

    /// <summary>The season that is estimated for; none while nobody looks.</summary>
    void SetSeason(string? seasonId);

    IObservable<ReleaseInfo> GetCardReleaseInfo(string cardId);

    /// <summary>Releases one spare copy, a digital one if there is one. A failure is shown, and ends the answer without a value.</summary>
    IObservable<Unit> ReleaseCard(string cardId);

    /// <summary>Releases a batch of spare copies up to the unwanted tier, and fails in the same way.</summary>
    IObservable<Unit> ReleaseUnwanted(string seasonId, int batch);
}
