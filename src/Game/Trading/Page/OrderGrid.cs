/*
 * Lays sell orders out in rows of three in a scrolling list, with a loading ball and an empty
 * notice over the same area. Show drives it all: the card list it gets decides which of the three
 * is seen, and the filter decides whether the list returns to the top.
 */
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Game.Trading.Pieces;

namespace Fieldmark.Game.Trading.Page;

/// <summary>Sell orders in three columns, or why there are none. It keeps its place until the player looks for something else.</summary>
public sealed class OrderGrid : Component
{
    const int Columns = 3;
    const float CardWidth = 324;

    readonly TradingCardRowContainerViewModel _rows = new()
    {
        Template = NewRow,
        PrefabSize = TradingCardViewModel.HeightOf(CardWidth, TradingCardMode.TradeListing),
        Padding = 8,
        MinPoolSize = 4,
    };

    readonly Label _whyEmpty = Text("", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre);
    readonly SceneObject _empty, _loading = new LoadingBall(60).Centred(120, 120, 0.5f, 0.4f);
    CardFilterParameters _filter;

    public OrderGrid(string emptyIcon)
    {
        _empty = new Column { Spacing = 24, Alignment = new Vector2(0.5f, 0.4f), Padding = new Insets(100, 0) }
            .Children(new SceneObject("Icon", Icon(emptyIcon, 130, Palette.Line).Centred(130, 130)).Tall(130), _whyEmpty);
        this.And(new Mask()).And(new GroundEdge { List = _rows })
            .Children(_rows.Fill(new Insets(32, 0)), _empty.Hidden(), _loading.Hidden());
    }

    /// <param name="cards">None while they are being looked for.</param>
    public void Show(IReadOnlyList<TradingCardModel>? cards, CardFilterParameters filter, LocalizedString whyEmpty)
    {
        _rows.Model = new(cards ?? [], Columns);
        // Compared with the filter of the last call, so new results for the same search leave the
        // scroll position alone.
        if (filter != _filter)
            _rows.ScrollTo(Axis.Vertical, 0);
        _filter = filter;
        _loading.Active = cards == null;
        // An empty list matches this pattern and null doesn't, so the notice stays hidden while
        // the answer is awaited.
        _empty.Active = cards is [];
        _whyEmpty.LocText = whyEmpty;
    }

    static TradingCardContainerViewModel NewRow() =>
        new TradingCardContainerViewModel { Template = static () => new(CardWidth, TradingCardMode.TradeListing) }
            .And(new Row { Spacing = 22 });
}
