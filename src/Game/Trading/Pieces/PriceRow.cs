using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Game.Trading.Pieces;

/// <summary>One line of a reckoning: what it is at the left, a coin and the amount at the right.</summary>
public sealed class PriceRow : Component, IViewModel<Price>
{
    readonly DownloadedSprite _coin = new();
    readonly Label _amount;

    /// <param name="isSum">The line that matters: larger, and green.</param>
    public PriceRow(LocalizedString name, float size = 52, bool isSum = false)
    {
        var label = Text(name, isSum ? Letters.Bold(50) : Letters.Condensed(46, Palette.Quiet));
        _amount = Plain("", Letters.Figures(size, isSum ? Palette.BoostedOnDark : Palette.Chalk));
        label.Wrap = _amount.Wrap = false;
        this.With(SideBySide(14)).Tall(size + 24)
            .Children(label.Grow(), _coin.Sized(size * 0.85f, size * 0.85f), _amount);
    }

    public Price Model
    {
        set
        {
            _coin.SetAsset(value.CurrencyId, AssetType.Currency);
            _amount.Text = value.Text;
        }
    }
}
