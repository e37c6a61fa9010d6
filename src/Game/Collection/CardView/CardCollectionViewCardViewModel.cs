/*
 * Shows one card large, with four count tiles and a print section under it, all inside a closable
 * popup. The constructor builds the whole tree once; Show then only writes a new model into the
 * fields it kept, so it can run again whenever counts or price arrive. A press goes the other way,
 * through whichever model is current, and the view itself decides nothing about printing.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Collection.CardView;

/// <summary>A large card to spin, its four counts, and the way into the print basket.</summary>
public sealed class CardCollectionViewCardViewModel : ModelView<CardCollectionViewCardModel>
{
    readonly SpinningCard _card = new(560, withCardBehind: true, turnsByItself: true);
    readonly Label _digitalCountText = Count(), _printableCountText = Count();
    readonly Label _globalDigitalCountText = Count(), _globalPhysicalCountText = Count();
    readonly Label _printPriceText = Plain("", Letters.Figures(66), TextAlign.Right);
    readonly Button _printButton = Button("viewCard.print", textSize: 52, icon: "printer");
    readonly SceneObject _printing;

    public CardCollectionViewCardViewModel()
    {
        _printing = new Column { Spacing = 12 }.Children(
            Perforation().Tall(36),
            new Row().Tall(84).Children(Text("viewCard.price", Letters.Bold(40)).Wide(540), _printPriceText.Wide(300)),
            _printButton.Tall(132),
            Text("viewCard.printNote", Letters.Condensed(34, Palette.Quiet), TextAlign.Centre).Tall(84));
        var popup = new Popup(Plain(), null,
            new SceneObject("Card", _card.At(112, -96, 560, 782).Turned(-2)).Tall(730),
            new Grid { Columns = 2, CellSize = new Vector2(410, 150), Spacing = new Vector2(20) }.Children(
                Figure("cards", _digitalCountText, "viewCard.owned"),
                Figure("printer", _printableCountText, "viewCard.printable"),
                Figure("users-three", _globalDigitalCountText, "viewCard.inGame"),
                Figure("package", _globalPhysicalCountText, "viewCard.printed")),
            _printing);
        var audio = popup.Object.Get<PopupAudio>()!;
        audio.PopupOpenAudioEvent = AudioIds.EVENTS.UI_DECK_CARD_EXPAND;
        audio.PopupCloseAudioEvent = AudioIds.EVENTS.UI_DECK_CARD_SHRINK;
        this.Children(popup.Closable());
    }

    /// <summary>
    /// Looks up Model at the moment of the press, so one subscription serves every later model;
    /// without a model or an action the press does nothing.
    /// </summary>
    protected override void Awake() => _printButton.Clicked += () => Model?.OnPrintPressed?.Invoke();

    protected override void Show(CardCollectionViewCardModel model)
    {
        _card.Show(model.FrontendCardModel, model.CardBackId);
        _digitalCountText.Text = Written(model.DigitalCount);
        _printableCountText.Text = Written(model.PrintableCount);
        _globalDigitalCountText.Text = Written(model.GlobalDigitalCount);
        _globalPhysicalCountText.Text = Written(model.GlobalPhysicalCount);
        // Hides perforation, price, button and note together when PrintableCount is 0, which is
        // why they share one column.
        _printing.Active = model.CanPrint;
        _printPriceText.Text = model.PrintPrice;
    }

    /// <summary>
    /// The player's own two counts are plain ints and turn into a known value here, so only the
    /// global ones can show the ellipsis. A known 0 is written as a number.
    /// </summary>
    static string Written(long? count) => count is { } known ? Counts.InThousands(known) : "…";

    static Label Count() => Plain("", Letters.Figures(66));

    static SceneObject Figure(string icon, Label count, LocalizedString name) => new Box { Colour = Palette.Ink, Radius = 24 }.Children(
        Icon(icon, 60, Palette.Quiet).At(30, 45, 60, 60),
        count.At(114, 18, 280, 70),
        Text(name, Letters.Condensed(34, Palette.Quiet)).At(114, 88, 286, 42));
}
