/*
 * Draws the drawer that holds the transfer list: a title with the number of copies, a help button,
 * and a horizontal row of cards with a notice in the same place. The constructor lays these out
 * once, and UpdateLayout fills them from each model.
 */
using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Game.Trading.Pieces;
using System.Globalization;

namespace Fieldmark.Game.Trading.Page;

/// <summary>Shows the transfer list at the foot of the market.</summary>
public sealed class TradingSellDrawerViewModel : CardCollectionDrawerViewModel<TradingSellDrawerModel>
{
    const float CardWidth = 204;

    readonly Label _count = Plain("", Letters.Figures(48, Palette.Quiet));
    readonly Label _empty = Text("trading.transferList.empty", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre);
    readonly TradingCardLargeCapacityContainerViewModel _cards = new()
    {
        Template = static () => new(CardWidth, TradingCardMode.TransferList),
        DirectionType = LargeCapacityContainerDirectionType.Horizontal,
        PrefabSize = CardWidth,
        Spacing = 18,
        MinPoolSize = 7,
    };

    public TradingSellDrawerViewModel() : base(740)
    {
        var title = Text("trading.transferList.title", Letters.Dela(46));
        title.Wrap = _count.Wrap = false;
        var height = TradingCardViewModel.HeightOf(CardWidth, TradingCardMode.TransferList);
        Content.Children(
            SideBySide(20).At(32, 30, 900, 84).Children(title, _count),
            IconButton("info", ButtonLook.RaisedOnPanel, 44).Named("Selling help").At(964, 30, 84, 84).Out(out var help),
            _cards.At(32, 132, 1016, height),
            _empty.At(120, 132, 840, height - 60));
        // Reads the model at each press, so the action is the latest one's and nothing happens
        // before the first.
        help.Clicked += () => Model?.OnHelpPressed();
    }

    protected override void UpdateLayout(TradingSellDrawerModel model)
    {
        // Counts copies and not tiles: three tiles with 1, 7 and 13 copies give 21. Zero blanks
        // the number and brings up the notice.
        var copies = model.TradingCardContainerModel.Models.Sum(static card => card.CopyCount);
        _cards.Model = model.TradingCardContainerModel;
        _count.Text = copies > 0 ? copies.ToString(CultureInfo.InvariantCulture) : "";
        _empty.Object.Active = copies == 0;
    }
}
