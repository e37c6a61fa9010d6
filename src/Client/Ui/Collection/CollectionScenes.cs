/*
 * Builds a test page with large tiles for each mode, some of them with no copies or a refused
 * action, above a row of small tiles.
 */
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Client.Ui.Collection;

/// <summary>Tiles to look at and to press.</summary>
static class CollectionScenes
{
    [TestScene("card-tiles")]
    static SceneObject Build()
    {
        var card = CardScenes.Quillard;
        CardCollectionCardModel[] models =
        [
            new(card, CardCollectionCardMode.View, 2) { CardPrintableIndicatorModel = new(true) },
            new(card, CardCollectionCardMode.View, 0) { CardPrintableIndicatorModel = new(false) },
            new(card, CardCollectionCardMode.Printing, 1) { PrintPrice = "€4.99" },
            new(card, CardCollectionCardMode.Releasing, 3),
            new(card, CardCollectionCardMode.Decks, 1),
            new(card, CardCollectionCardMode.Transfers, 2),
            new(card, CardCollectionCardMode.Transfers, 1) { CanTransfer = false },
            new(card, CardCollectionCardMode.Remove, 1),
            new(card, CardCollectionCardMode.Decks, 3) { CanAdd = false },
        ];
        var list = new CardCollectionCardRowContainerViewModel
        {
            Template = static () => CardCollectionCardContainerViewModel.Row(),
            PrefabSize = CardCollectionCardViewModel.HeightOf(324),
            Spacing = 16,
        };
        var small = new Row { Spacing = 20 }.At(32, 1660, 1016, 180);
        // Seven tiles of 128 with six gaps of 20 fill the 1016 exactly. The copies run 1, 2, 0, 1,
        // 2, 0, 1, which gives a hidden counter, a shown one and a veiled face.
        for (var i = 1; i < 8; i++)
            small.Children(new CardCollectionCardViewModel(128) { Model = new(card, CardCollectionCardMode.Remove, i % 3) });
        var page = Page(list.At(32, 60, 1016, 1580), small);
        // Nine models at three a row make three rows.
        list.Model = new CardCollectionCardRowContainerModel(models, 3);
        // Comes last, because it reaches only the faces that are in the scene by now.
        return page.WithPicturesOf(card);
    }
}
