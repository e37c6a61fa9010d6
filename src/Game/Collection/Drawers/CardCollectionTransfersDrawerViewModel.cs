/*
 * Shows the transfer list as one sideways row in a container made for large lists, with a count in
 * the heading or a text when there is nothing. UpdateLayout hands the container its model and
 * counts the copies from the same models, so the row and the heading can't disagree.
 */
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Collection.Drawers;

/// <summary>The copies that are set aside for the market, however many they are.</summary>
public sealed class CardCollectionTransfersDrawerViewModel : CardCollectionDrawerViewModel<CardCollectionTransfersDrawerModel>
{
    const float TileWidth = 152;

    readonly Label _countText = DrawerParts.Remark();
    readonly Label _emptyText = Text("transfer.emptyList", Letters.Condensed(36, Palette.Quiet), TextAlign.Centre);
    /// <summary>
    /// The container makes its tiles through Template. PrefabSize has to match the width given
    /// there, hence the shared TileWidth.
    /// </summary>
    readonly LargeCapacityCardCollectionCardContainerViewModel _cards = new()
    {
        Template = static () => new CardCollectionCardViewModel(TileWidth),
        DirectionType = LargeCapacityContainerDirectionType.Horizontal,
        PrefabSize = TileWidth,
        Padding = 12,
    };

    public CardCollectionTransfersDrawerViewModel() : base(DrawerParts.Height)
    {
        Content.Children(
            DrawerParts.Heading("transfer.drawer", _countText),
            DrawerParts.InfoButton().Out(out var info),
            _emptyText.At(140, 132, 800, 200),
            new Mask().At(0, 122, Stage.Width, 250).Children(_cards.Fill(new Insets(20, 14, 20, 0))));
        info.Clicked += () => Model?.OnInfoPressed?.Invoke();
    }

    protected override void UpdateLayout(CardCollectionTransfersDrawerModel model)
    {
        // Counts copies and not tiles: two cards with 3 and 1 copies give 4.
        var copies = model.CardCollectionCardContainerModel.Models.Sum(card => card.CopyCount);
        _cards.Model = model.CardCollectionCardContainerModel;
        _countText.LocText = new("print.count", copies);
        (_countText.Object.Active, _emptyText.Object.Active) = (copies > 0, copies == 0);
    }
}
