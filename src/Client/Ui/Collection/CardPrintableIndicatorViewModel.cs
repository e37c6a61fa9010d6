/*
 * Holds two finished discs, one bright and one struck out, and switches between them instead of
 * redrawing. Both start hidden and stay so until Show gets a model.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Collection;

/// <summary>A printer on a disc: bright when copies of the card can be printed, struck out when not.</summary>
public sealed class CardPrintableIndicatorViewModel : ModelView<CardPrintableIndicatorModel>
{
    public const float Size = 60;

    readonly Box _printable = new() { Colour = Palette.Chalk, Radius = Size / 2, Edge = 5, EdgeColour = Palette.Ink };
    readonly Box _nonPrintable = new() { Colour = Palette.Ink, Radius = Size / 2 };

    public CardPrintableIndicatorViewModel() => this.Sized(Size, Size).Children(
        _printable.Children(Icon("printer", 34, Palette.Ink).Centred(34, 34)).Hidden(),
        _nonPrintable.Children(
            Icon("printer", 34, Palette.Line).Centred(34, 34),
            new Box { Colour = Palette.Error }.Centred(46, 5).Turned(-45)).Hidden());

    protected override void Show(CardPrintableIndicatorModel model)
    {
        // Show comes first: while it is false both discs are off, whatever IsPrintable says;
        // otherwise exactly one is on.
        _printable.Object.Active = model is { Show: true, IsPrintable: true };
        _nonPrintable.Object.Active = model is { Show: true, IsPrintable: false };
    }
}
