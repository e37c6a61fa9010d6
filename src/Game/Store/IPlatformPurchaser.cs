namespace Fieldmark.Game.Store;

/// <summary>Sells for money through the store of the platform.</summary>
public interface IPlatformPurchaser
{
    /// <summary>The currency that the store shows its prices in; null until it has told its products.</summary>
    IObservable<string?> CurrencyCode { get; }
}
