namespace Fieldmark.Game.Trading.Pieces;

/// <summary>What a tile of the market stands for.</summary>
public enum TradingCardMode
{
    /// <summary>A sell order.</summary>
    TradeListing = 0,

    /// <summary>Copies that the player has set aside.</summary>
    TransferList = 1,
}
