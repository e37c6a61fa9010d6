namespace Fieldmark.Game.Trading.Pieces;

/// <summary>Copies of a card that were sold lately, in a row that scrolls when they are many. Without a model it is empty and says nothing.</summary>
public sealed class PriceHistoryViewModel : TradingCardContainerViewModel
{
    /// <summary>It is the same card every time, so the prices are what is to be read.</summary>
    const float CardWidth = 110;

    readonly Label _none = Text("trading.history.none", Letters.Condensed(38)).Hidden();

    /// <param name="width">Of each sale.</param>
    public PriceHistoryViewModel(float width)
    {
        Height = TradingCardViewModel.HeightOf(CardWidth, TradingCardMode.TradeListing);
        var row = new Row { Spacing = 12 }.And(new ContentSizeFitter { HorizontalFit = FitMode.PreferredSize });
        Container = row.At(0, 0, 0, Height).Around(0, 0);
        Template = () => new TradingCardViewModel(width, TradingCardMode.TradeListing, CardWidth);
        var scroll = new ScrollView { Content = row, Horizontal = true, Vertical = false };
        this.Tall(Height).Children(scroll.And(new Mask()).Children(row), _none);
    }

    public float Height { get; }

    protected override void OnAfterProcessChildren() => _none.Object.Active = ActiveViewModels.Count == 0;
}
