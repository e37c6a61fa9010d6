/*
 * Shows a section as a head, an optional subtitle and a grid of tiles. The constructor builds all
 * parts once, and Show hides those the section has no use for and sets the sizes. The grid's
 * columns, cells and gaps are worked out from the section's style and from whether its tiles have
 * names. The tiles themselves come from the list view model, which gets its model last.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>A title, plain or on a picture, and a grid of tiles below it.</summary>
public sealed class StoreCategoryViewModel : ModelView<StoreCategoryModel>
{
    const float Width = 1016, TitleHeight = 100, ImageHeight = 240;

    readonly Label _titleText = Plain("", Letters.Dela(52)).Grow(), _subtitleText = Plain("", Letters.Condensed(36, Palette.Quiet));
    readonly DownloadedTexture _image = new();
    readonly SeasonButtonViewModel _seasonButton = new(isCentred: true);
    readonly Button _oddsButton = Button("store.odds", ButtonLook.Raised, textSize: 34, icon: "info");
    readonly Grid _itemsGrid = new();
    readonly SmallStoreItemContainerViewModel _items = new() { Template = static () => new() };
    readonly SceneObject _head, _picture;
    readonly Box _season = Panel(24);
    readonly Row _titleRow = new() { Spacing = 16, Alignment = new Vector2(0, 0.5f) };

    public StoreCategoryViewModel()
    {
        (_titleText.Wrap, _subtitleText.VerticalAlign) = (false, 0);
        _picture = new Mask { Radius = 32 }.Children(_image);
        _titleRow.Children(
            _titleText,
            _oddsButton.And(new HelpdeskButton(HelpdeskButton.ButtonType.CardOdds)).Sized(260, 80),
            _season.Sized(330, 80).Children(_seasonButton.Fill(new Insets(0, 0, 28, 0))));
        // Picture and title row share one parent, so the title can lie on the picture, and setting
        // the head's height serves both cases.
        _head = new SceneObject("Head", _picture, _titleRow);
        this.And(new Column()).Children(_head, _subtitleText.Tall(44), _items.And(_itemsGrid));
    }

    protected override void Show(StoreCategoryModel model)
    {
        var category = model.Category;
        var hasImage = category.Image.Length > 0;
        (_titleText.Text, _subtitleText.Text) = (category.Title, category.Subtitle);
        _subtitleText.Object.Active = category.Subtitle.Length > 0;
        _head.Tall(hasImage ? ImageHeight : TitleHeight);
        // The title is set in by 36 on a picture; without one it starts at the section's edge.
        _titleRow.Padding = new Insets(hasImage ? 36 : 0, 0);
        _picture.Active = hasImage;
        _image.SetAsset(category.Image, AssetType.StoreBanner);
        _oddsButton.Object.Active = model.ShowOdds;
        _season.Object.Active = model.SeasonButtonModel != null;
        _seasonButton.Model = model.SeasonButtonModel;

        // A style other than "wide" gets three columns. When the names are left out below, the
        // heights drop by 116 to 620 and 554; an empty section counts as nameless too, since All
        // is true for no items.
        var (columns, cell) = category.ItemsStyle == "wide" ? (2, new Vector2(496, 736)) : (3, new Vector2(330, 670));
        // Where no tile has a name, no room is kept for one.
        if (model.SmallStoreItemContainerModel.Models!.All(item => item.Name == null))
            cell.Y -= SmallStoreItemViewModel.NameHeight;
        (_itemsGrid.Columns, _itemsGrid.CellSize) = (columns, cell);
        // What the columns leave of the width is split among the gaps between them: (1016 - 2 *
        // 496) / 1 = 24 for wide, (1016 - 3 * 330) / 2 = 13 otherwise. It divides by columns - 1,
        // so a style with a single column would need its own case.
        _itemsGrid.Spacing = new Vector2((Width - columns * cell.X) / (columns - 1), 12);
        _items.Model = model.SmallStoreItemContainerModel;
    }
}
