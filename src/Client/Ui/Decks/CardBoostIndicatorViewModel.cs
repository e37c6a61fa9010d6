using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Client.Ui.Decks;

/// <summary>That a card is stronger than it is printed.</summary>
public sealed record CardBoostIndicatorModel(CtaModel? CtaModel = null);

/// <summary>The mark on the corner of a boosted card.</summary>
public sealed class CardBoostIndicatorViewModel : ModelView<CardBoostIndicatorModel>
{
    readonly CtaViewModel _cta = new();

    public CardBoostIndicatorViewModel() => this.And(new Box { Colour = Palette.Go, Radius = 28, Edge = 4, EdgeColour = Palette.Ink })
        .Children(Icon("arrow-up", 32, Palette.Ink).Centred(32, 32), _cta.Centred(44, 44, 0.5f, 1, 0, 14));

    protected override void Show(CardBoostIndicatorModel model) => _cta.Model = model.CtaModel ?? new CtaModel();
}
