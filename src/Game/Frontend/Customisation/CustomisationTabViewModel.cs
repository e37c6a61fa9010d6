using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Tabs;

namespace Fieldmark.Game.Frontend.Customisation;

/// <summary>The tab of one kind of cosmetics.</summary>
public sealed class CustomisationTabViewModel : TabViewModel<CustomisationTabModel>
{
    protected override void ShowTitle(CustomisationTabModel model) =>
        Title.LocText = CosmeticNames.AssetTypeToLocalizedStringMapping.GetDataForId(CustomisationItemModel.PictureOf(model.Tab));
}

/// <summary>The bar of the four kinds.</summary>
public sealed class CustomisationTabContainerViewModel
    : TabContainerViewModel<CustomisationTabViewModel, CustomisationTabContainerModel, CustomisationTabModel>;
