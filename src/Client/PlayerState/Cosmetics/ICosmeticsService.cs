namespace Fieldmark.Client.PlayerState.Cosmetics;

/// <summary>The avatars, balls, banners and card backs that the player owns. Every stream yields at once.</summary>
public interface ICosmeticsService
{
    /// <summary>Null until they have arrived.</summary>
    IObservable<CosmeticsData?> Cosmetics { get; }

    /// <summary>Null while no back is equipped.</summary>
    IObservable<string?> SelectedCardBackId { get; }

    /// <summary>The ids of those that the player has not looked at yet on this device.</summary>
    IObservable<ILookup<CosmeticType, string>> NewCosmetics { get; }

    void RegisterCosmeticAsNew(CosmeticType type, string cosmeticId);

    /// <summary>It is no longer new at once, and equipped when the backend says so.</summary>
    void EquipCosmetic(string cosmeticId);

    /// <summary>None of this kind is new any more.</summary>
    void ViewCosmeticsOfType(CosmeticType type);
}
