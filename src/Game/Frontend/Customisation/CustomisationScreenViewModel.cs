/*
 * Shows the player's nameplate, ball and card back on a painted turf, with the tabs and a
 * scrolling grid of tiles below. The constructor builds the page once; Show hands the parts of the
 * model to the child views and remembers the kind in _shownTab. Only a change of kind resets the
 * scroll position and the cells of the grid.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.Customisation;

/// <summary>What the player has put on, shown on turf, above everything that he owns of one kind.</summary>
public sealed class CustomisationScreenViewModel : ModelView<CustomisationScreenModel>
{
    readonly PlayerNameplateViewModel _playerNameplate = new(176);
    readonly DownloadedTexture _ballImage = new();
    /// <summary>
    /// Both show the same card back, turned opposite ways to look like a fanned pair.
    /// </summary>
    readonly DownloadedTexture[] _cardBackImages = [new(), new()];
    readonly CustomisationTabContainerViewModel _tabContainer = new();
    readonly CustomisationItemContainerViewModel _itemContainer = new() { Template = static () => new() };
    readonly Grid _itemGrid = new() { Spacing = new Vector2(22), Padding = new Insets(32, 24, 32, 40) };
    readonly ScrollView _scroll;
    CosmeticType _shownTab;

    public CustomisationScreenViewModel()
    {
        _scroll = Scrolling(_itemContainer.And(_itemGrid));
        _playerNameplate.Children(Disc("pencil-simple", 72, Palette.Chalk, Palette.Ink).Centred(72, 72, 1, 0, -56, 54));
        this.Children(Dialog("customisation.title", out var back,
            new Mask { Radius = 40 }.At(32, 156, 1016, 500).Children(
                new CustomGraphic(DrawTurf),
                new Box { Colour = Palette.Ink, Radius = 38 }.At(18, 18, 980, 188),
                _playerNameplate.At(24, 24, 968, 176),
                _ballImage.At(160, 256, 184, 184),
                _cardBackImages[0].At(696, 226, 180, 251).Turned(8),
                _cardBackImages[1].At(580, 226, 180, 251).Turned(-7)),
            _tabContainer.At(32, 684, 1016, 104),
            _scroll.At(0, 812, Stage.Width, Stage.Height - 812)));
        back.And(new NavigationButton());
    }

    protected override void Show(CustomisationScreenModel model)
    {
        _playerNameplate.Model = model.NameplateModel;
        _ballImage.SetAsset(model.BallId, AssetType.Ball);
        foreach (var back in _cardBackImages)
            back.SetAsset(model.CardBackId, AssetType.CardBack);
        _tabContainer.Model = model.TabContainerModel;
        _itemContainer.Model = model.ItemContainerModel;
        // Putting something on brings a new model of the same kind. Leaving here keeps the
        // player's place in the list instead of throwing him back to the top.
        if (_shownTab == model.CurrentTab)
            return;
        _shownTab = model.CurrentTab;
        // The new kind starts at the top with cells in its own shape. Three cells of 324 and two
        // gaps of 22 make 1016, the width of the one banner column, so both fill the same row.
        _scroll.ScrollTo(Axis.Vertical, 0);
        (_itemGrid.Columns, _itemGrid.CellSize) = _shownTab switch
        {
            CosmeticType.Banner => (1, new Vector2(1016, 203)),
            CosmeticType.CardBack => (3, new Vector2(324, 453)),
            _ => (3, new Vector2(324, 324)),
        };
    }

    /// <summary>
    /// Paints in the coordinates of the 1016 by 500 panel, whose mask rounds the corners.
    /// </summary>
    static void DrawTurf(Painter painter, Vector2 size)
    {
        const int stripes = 10;
        var canvas = painter.Canvas;
        canvas.DrawRect(0, 0, size.X, size.Y, painter.Fill(Palette.TurfDark));
        // The ground is dark already, so only the odd stripes 1, 3, 5, 7 and 9 are painted over
        // it, each 1016 / 10 = 101.6 wide.
        for (var stripe = 1; stripe < stripes; stripe += 2)
            canvas.DrawRect(stripe * size.X / stripes, 0, size.X / stripes, size.Y, painter.Fill(Palette.Turf));
        // Chalk draws the halfway line along the bottom and a circle centred on that edge, of
        // which the upper half shows. The shadow's height of 438 goes with the ball image, which
        // ends at 256 + 184 = 440, so the two must be moved together.
        var chalk = new SKColor(0xffb4e0d0);
        canvas.DrawCircle(size.X / 2, size.Y, 240, painter.Stroke(chalk, 10));
        canvas.DrawRect(0, size.Y - 10, size.X, 10, painter.Fill(chalk));
        canvas.DrawOval(258, 438, 92, 20, painter.Fill(Palette.Shadow));
    }
}
