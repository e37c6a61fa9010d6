using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Collection.Releasing;

/// <summary>Asks before cards are given up for good.</summary>
public sealed class ConfirmReleasePopupViewModel : EmbeddedPopup<ConfirmReleasePopupModel>
{
    readonly Label _title = Text("", Letters.Dela(60));
    readonly Label _description = Text("", Letters.Condensed(44, Palette.Quiet));
    readonly Button _cancelButton = Button("release.keepOne", ButtonLook.RaisedOnPanel);
    readonly StoreCostViewModel _releaseButton = new();

    public ConfirmReleasePopupViewModel()
    {
        (_title.Wrap, _description.VerticalAlign) = (false, 0);
        _releaseButton.BuyButton.Object.Get<ButtonAudio>()!.AudioEventOnClick = AudioIds.EVENTS.UI_DECK_CARD_DESTROY;
        var buttons = new Row { Spacing = 16 }.Tall(116).Children(_cancelButton.Wide(404), _releaseButton.Wide(420));
        Embed(new Popup(_title, 430, _description.Grow(), buttons), _cancelButton);
        Answer(_releaseButton.BuyButton, model => model.OnReleasePressed());
    }

    protected override void Show(ConfirmReleasePopupModel model) => Follow(model.Offer, offer =>
    {
        _releaseButton.Model = ReleaseCost.Of(offer, "release.get");
        if (model.TierName is { } tier)
            Ask("release.oneTitle", new("release.oneQuestion", tier), "release.keepOne");
        else if (offer != null)
            Ask(new("release.manyTitle", offer.CardCount), "release.manyQuestion", "release.keepMany");
    });

    void Ask(LocTextData title, LocTextData description, LocTextData cancel) =>
        (_title.LocText, _description.LocText, _cancelButton.Label().LocText) = (title, description, cancel);
}
