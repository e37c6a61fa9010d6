using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>What an offer costs, and whether it can be had now.</summary>
public sealed record StoreBuyButtonModel(Action? OnBuyPressed)
{
    public StoreBuyButtonModel(StoreItemData item, Action? onBuyPressed) : this(onBuyPressed) =>
        (IsFree, AmountString, CurrencyId, ExpiryTime) = (item.IsFree, item.PriceText(), item.CurrencyId(), item.ExpiryTime);

    public string AmountString { get; init; } = "";

    /// <summary>None for money, whose price says what it is in.</summary>
    public string? CurrencyId { get; init; }

    public bool IsFree { get; init; }

    /// <summary>It is paid for by watching a clip.</summary>
    public bool IsAd { get; init; }

    /// <summary>When it can be had again, by the backend's clock.</summary>
    public DateTime? AvailableFrom { get; init; }

    /// <summary>The wait until then is not worth counting down.</summary>
    public bool IsBriefWait { get; init; }

    public DateTime? ExpiryTime { get; init; }

    /// <summary>It has been pressed, and the backend has not answered yet.</summary>
    public bool IsWaiting { get; init; }
}
