/*
 * Holds the list of cards in an order: the data of a line, the line's view, and the container
 * types that tie both to the pooled list.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Collection.Printing.Orders;

/// <summary>A card of an order, and how many copies of it.</summary>
public sealed record OrderCardInfoModel(string Name, int Amount);

public sealed class OrderCardInfoContainerModel : BaseLargeCapacityContainerModel<OrderCardInfoModel>;

/// <summary>A line in the list of an order's cards.</summary>
public sealed class OrderCardInfoViewModel : ModelView<OrderCardInfoModel>
{
    /// <summary>
    /// The order popup also uses this as the list's item size and to work out the list's height, so
    /// all three change together.
    /// </summary>
    public const float Height = 76;

    readonly Label _nameText = Plain("", Letters.Condensed(38)), _amountText = Plain("", Letters.Figures(46), TextAlign.Right);

    /// <summary>
    /// The box starts at 76 - 3 = 73 and so draws a rule 3 high along the foot of the line.
    /// </summary>
    public OrderCardInfoViewModel() =>
        this.Children(_nameText, _amountText, new Box { Colour = Palette.Raised }.Fill(new Insets(0, Height - 3, 0, 0)));

    protected override void Show(OrderCardInfoModel model) => (_nameText.Text, _amountText.Text) = (model.Name, $"×{model.Amount}");
}

public sealed class OrderCardInfoContainerViewModel
    : BaseLargeCapacityContainerViewModel<OrderCardInfoViewModel, OrderCardInfoContainerModel, OrderCardInfoModel>;
