/*
 * Shows the sums below the basket: items, tax and delivery, then the total and a line for a
 * problem or a note. The constructor fixes the layout, and Show fills it from a BasketTotalsModel,
 * whose amounts are finished texts, so nothing is added up here.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>The foot of the basket, as large as the stage is wide and 580 high. Buttons go at <see cref="ButtonTop"/>.</summary>
public sealed class BasketTotalsViewModel : ModelView<BasketTotalsModel>
{
    /// <summary>
    /// The total ends at 324 and the texts below begin at 478, so buttons placed at ButtonTop have
    /// 138 units of height.
    /// </summary>
    public const float Height = 580, ButtonTop = 340;

    readonly Line _items = new(""), _tax = new("basket.tax"), _shipping = new("basket.delivery");
    readonly Label _totalText = Plain("", Letters.Dela(80), TextAlign.Right);
    readonly Label _problemText = Text("", Letters.Condensed(34, Palette.Error), TextAlign.Centre);
    readonly Label _noteText = Text("", Letters.Condensed(34, Palette.Quiet), TextAlign.Centre);

    public BasketTotalsViewModel() => this.Blocking().Children(
        new Box { Colour = Palette.Ink, Radius = 48 }.Fill(new Insets(0, 0, 0, -48)),
        new Column { Alignment = new Vector2(0.5f) }.At(40, 20, 1000, 176).Children(_items, _tax, _shipping),
        Perforation().At(40, 200, 1000, 16),
        Text("basket.total", Letters.Dela(52)).At(40, 224, 300, 100),
        _totalText.At(340, 224, 700, 100),
        new Column { Alignment = new Vector2(0.5f) }.At(32, 478, 1016, 92).Children(_problemText.Tall(42), _noteText.Tall(42)));

    protected override void Show(BasketTotalsModel model)
    {
        var items = new LocTextData(model.HasCases ? "basket.cardsInCases" : "print.count", model.Copies);
        // The number of copies becomes an argument of the longer text, which is used only when a
        // tax line follows.
        _items.Name.LocText = string.IsNullOrEmpty(model.Tax) ? items : new("basket.beforeTax", items);
        _items.Show(model.Items);
        _tax.Show(model.Tax);
        _shipping.Show(model.Shipping);
        // The dots stand in while there is no total, as after a failed estimate.
        _totalText.Text = model.Total ?? "…";
        _problemText.Object.Active = model.Problem != null;
        _problemText.LocText = model.Problem;
        _noteText.LocText = model.IsTest ? "basket.test" : "basket.provider";
    }

    sealed class Line : Component
    {
        readonly Label _amount = Plain("", Letters.Figures(46), TextAlign.Right);

        public Line(LocalizedString name) => this.Tall(58).Children(Name = Text(name, Letters.Condensed(38, Palette.Quiet)), _amount);

        public Label Name { get; }

        /// <summary>
        /// A line without an amount is hidden altogether rather than shown empty.
        /// </summary>
        public void Show(string? amount) => (Object.Active, _amount.Text) = (!string.IsNullOrEmpty(amount), amount ?? "");
    }
}
