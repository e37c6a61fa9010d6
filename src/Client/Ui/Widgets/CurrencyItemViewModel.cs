/*
 * Puts a currency's picture and its amount on a dark plate, both set anew with each model. The
 * container ties this view to its models by type alone.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>Shows an amount of a currency beside its coin.</summary>
public sealed class CurrencyItemViewModel : ModelView<CurrencyItemModel>
{
    readonly DownloadedSprite _image = new();
    readonly Label _amountText = Plain("", Letters.Figures(52), TextAlign.Centre);

    public CurrencyItemViewModel()
    {
        // So that the fullest wallet is seen whole.
        (_amountText.Wrap, _amountText.SmallestScale) = (false, 0.6f);
        // The insets leave the amount 258 - 82 - 20 = 156 units of width. A longer one can't wrap,
        // and shrinks to no less than 0.6 of its size.
        this.And(new Box { Colour = Palette.Ink, Radius = 40 }).Sized(258, 80)
            .Children(_image.Centred(56, 56, 0, 0.5f, 46), _amountText.Fill(new Insets(82, 0, 20, 0)));
    }

    protected override void Show(CurrencyItemModel model)
    {
        _image.SetAsset(model.CurrencyId, AssetType.Currency);
        _amountText.Text = Counts.InThousands(model.CurrencyAmount);
    }
}

public class CurrencyItemContainerViewModel : BaseContainerViewModel<CurrencyItemViewModel, CurrencyItemContainerModel, CurrencyItemModel>;
