/*
 * Stacks a slightly turned card over a chip that says whether the copy is printable or digital.
 * The constructor settles heights and places from the width alone. Show then fills in the face,
 * the back, the colours and the text key, so a new model leaves the heights as they are.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Trading.Pieces;

/// <summary>A card that can be turned over, and below it whether this copy can be printed.</summary>
public sealed class TradedCopyViewModel : ModelView<TradedCopyModel>
{
    const float ChipHeight = 64, ChipGap = 26;

    readonly SpinningCard _card;
    readonly Box _chip = new() { Radius = ChipHeight / 2 };
    readonly Shape _printer = Icon("printer", 38);
    readonly Label _kind = Text("", Letters.Bold(38));

    public TradedCopyViewModel(float width, bool withCardBehind = false)
    {
        _card = new SpinningCard(width, withCardBehind);
        _kind.Wrap = false;
        // Both parts are placed by their centres: with a card 800 high, the chip's centre lies at
        // 800 + 26 + 32 = 858.
        var height = Art.CardLayout.HeightAt(width);
        var chip = new Row { Spacing = 14, Padding = new Insets(26, 0), Alignment = new Vector2(0.5f) };
        this.Children(
            _card.Centred(width, height, 0.5f, 0, 0, height / 2).Turned(-2),
            chip.And(_chip).And(new ContentSizeFitter { HorizontalFit = FitMode.PreferredSize })
                .Centred(0, ChipHeight, 0.5f, 0, 0, height + ChipGap + ChipHeight / 2).Children(_printer, _kind));
    }

    protected override void Show(TradedCopyModel model)
    {
        // An unknown card gets a model without data, so the chip below can still be filled in.
        _card.Show(model.Card == null ? new(data: null) : FullCardModel.Of(model.Card), model.CardBackId);
        _chip.Colour = model.IsPrintable ? Palette.Chalk : Palette.Ink;
        _kind.Colour = _printer.Colour = model.IsPrintable ? Palette.Ink : Palette.Quiet;
        _kind.LocText = model.IsPrintable ? "trading.printable" : "trading.digital";
    }
}
