/*
 * Lays out the popup once in the constructor, and Show then fills it anew from each model. The
 * model brings three states: undecided, buying, and still buying after a while; the cancel button,
 * the balance row and the notice follow from its IsWaiting and TakesLong. Nothing is remembered
 * but what the widgets hold, so Show has to set the changing parts each time, also those that go
 * out of sight.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Store.Tiles;

namespace Fieldmark.Game.Store.Preview;

/// <summary>Shows once more what the player gets and what he pays.</summary>
public sealed class PurchasePreviewPopupViewModel : ModelView<PurchasePreviewPopupModel>
{
    readonly Label _title = Plain("", Letters.Dela(64));
    readonly Label _description = new() { Style = Letters.Condensed(44), MaxLines = 5 };
    readonly StoreItemAmountViewModel _picture = new();
    readonly StoreItemAmountContainerViewModel _contents = new();
    readonly CurrencyItemViewModel _balance = new();
    readonly StoreBuyButtonViewModel _buyButton = new(countdownAlign: TextAlign.Left, isQuestion: true);
    readonly Button _cancel = Button("store.preview.notNow", ButtonLook.RaisedOnPanel, 42);
    readonly Label _goesOn = Text("store.preview.goesOn", Letters.Condensed(36, Palette.Quiet));
    readonly SceneObject _balanceRow, _words;

    public PurchasePreviewPopupViewModel()
    {
        (_title.Wrap, _title.SmallestScale, _description.VerticalAlign) = (false, 0.6f, 0);
        _balanceRow = new Row { Alignment = new Vector2(0, 0.5f) }.Tall(80).Children(
            Text("store.preview.youHave", Letters.Condensed(38, Palette.Quiet)).Grow(), _balance);
        _balance.Object.Get<Box>()!.Colour = Palette.Ink;
        // The countdown belongs to the buy button's view model but is placed here, among the
        // words, while the button itself stands in the bottom row.
        _words = new Column { Spacing = 8 }.Children(_description.Grow(), _buyButton.Countdown.Tall(44), _balanceRow, _goesOn.Tall(80));
        _cancel.And(new NavigationButton());
        this.Children(new Popup(_title, null,
            _contents.Tall(320),
            new Row { Spacing = 44, Padding = new Insets(0, 12, 0, 28) }.Children(_picture.Sized(312, 390).Turned(-4), _words.Grow()),
            new Row { Spacing = 24 }.Tall(128).Children(_cancel.Wide(300), _buyButton.Wide(516))).Closable());
    }

    protected override void Show(PurchasePreviewPopupModel model)
    {
        // More than one reward makes a bundle, shown in _contents; with one or none the single
        // picture takes its place.
        var (item, isBundle) = (model.Item, model.Item.Rewards.Length > 1);
        _title.LocText = item.Title();
        (_contents.Object.Active, _picture.Object.Active) = (isBundle, !isBundle);
        _contents.Model = isBundle ? new(item.Rewards) : new();
        _picture.Model = isBundle ? null : StoreItemAmountModel.Of(item);
        _description.LocText = Describe(item);
        // Three cases: before buying, the button works and says "not now"; while the purchase
        // waits it is locked; once TakesLong is set it works again, under the word for closing.
        _cancel.Label().LocText = model.TakesLong ? "store.preview.close" : "store.preview.notNow";
        // Its word promises that nothing is bought, which nobody can keep any more.
        _cancel.Interactable = model.TakesLong || !model.StoreBuyButtonModel.IsWaiting;
        _goesOn.Object.Active = model.TakesLong;
        // Gives way to the notice set above, which is just as tall (80) and takes over its room.
        // An offer for money has no balance and shows no row at all.
        _balanceRow.Active = model.Balance != null && !model.TakesLong;
        _balance.Model = model.Balance;
        _buyButton.Model = model.StoreBuyButtonModel;
    }

    /// <summary>The most telling words that fit: the first paragraph of its details, its description, or else its name.</summary>
    static LocTextData Describe(StoreItemData item) => item switch
    {
        { AdditionalText.Length: > 0 } => StoreItemExtensions.AsWritten(item.AdditionalText.Split("\n\n")[0]),
        { Description.Length: > 0 } => new("store.preview.described", item.Description),
        _ => new("store.preview.question", item.Title()),
    };
}
