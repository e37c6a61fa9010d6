using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Trading.Pieces;

/// <summary>Recent prices as a row of chips, which scrolls when they are many. Without a model it is empty and says nothing.</summary>
public sealed class PriceHistoryViewModel : BaseContainerViewModel<PriceHistoryViewModel.Chip, PriceHistoryModel, RecentSale>
{
    public const float Height = 72;

    readonly Label _none = Text("trading.history.none", Letters.Condensed(38)).Hidden();

    public PriceHistoryViewModel()
    {
        var row = new Row { Spacing = 12 }.And(new ContentSizeFitter { HorizontalFit = FitMode.PreferredSize });
        Container = row.At(0, 0, 0, Height).Around(0, 0);
        Template = static () => new Chip();
        var scroll = new ScrollView { Content = row, Horizontal = true, Vertical = false };
        this.Tall(Height).Children(scroll.And(new Mask()).Children(row), _none);
    }

    protected override void OnAfterProcessChildren() => _none.Object.Active = ActiveViewModels.Count == 0;

    /// <summary>One price, with a printer when the copy could be printed.</summary>
    public sealed class Chip : ModelView<RecentSale>
    {
        readonly Shape _printer = Icon("printer", 32, Palette.Quiet);
        readonly Label _price = Plain("", Letters.Figures(46));
        readonly DownloadedSprite _coin = new();

        public Chip()
        {
            _price.Wrap = false;
            this.With(new Row { Spacing = 10, Padding = new Insets(20, 0), Alignment = new Vector2(0.5f) }).Tall(Height)
                .And(new Box { Colour = Palette.Ink, Radius = Height / 2 }).Children(_printer, _price, _coin.Sized(40, 40));
        }

        protected override void Show(RecentSale sale)
        {
            _printer.Object.Active = sale.IsPrintable;
            _price.Text = sale.Price.Text;
            _coin.SetAsset(sale.Price.CurrencyId, AssetType.Currency);
        }
    }
}
