/*
 * Shows one accessory of an order as a row with its name and amount, and explains it when pressed.
 * The constructor lays out the row once with empty labels; Show fills them for each model, taking
 * both texts from AccessoryNames by the accessory's type. The container types tie the row to a
 * list of such models.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Printing;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>Something that comes with the cards, and how often.</summary>
public sealed record AccessoryItemModel(CardPrintingAccessoryType AccessoryType, int Amount);

public sealed class AccessoryItemContainerModel : BaseContainerModel<AccessoryItemModel>;

/// <summary>An accessory beside its neighbours. A press says what it is good for.</summary>
public sealed class AccessoryItemViewModel : ModelView<AccessoryItemModel>
{
    readonly Label _amountText = Plain("", Letters.Figures(44)), _nameText = Text("", Letters.Bold(38));
    readonly Label _informationText = Text("", Letters.Condensed(38, Palette.Ink));

    public AccessoryItemViewModel()
    {
        _amountText.Wrap = _nameText.Wrap = false;
        // The explanation is handed over as a label, still empty here, so Show can change its text
        // later without building the row anew.
        this.And(new Row { Spacing = 12, Padding = new Insets(28, 0), Alignment = new Vector2(0, 0.5f) }).And(Panel(24)).Grow()
            .And(new ButtonAudio()).And(new PressLook())
            .Children(Icon("package", 48, Palette.Quiet), Gap(0), _nameText, _amountText.Grow(), Icon("info", 38, Palette.Quiet))
            .With(new Button()).Explained(_informationText);
    }

    protected override void Show(AccessoryItemModel model)
    {
        // An amount of 3 reads ×3.
        _amountText.Text = $"×{model.Amount}";
        _nameText.LocText = AccessoryNames.AccessoryTypeToLocalizedStringMapping.GetDataForId(model.AccessoryType);
        _informationText.LocText = AccessoryNames.AccessoryTypeToInformationMapping.GetDataForId(model.AccessoryType);
    }
}

public sealed class AccessoryItemContainerViewModel
    : BaseContainerViewModel<AccessoryItemViewModel, AccessoryItemContainerModel, AccessoryItemModel>;
