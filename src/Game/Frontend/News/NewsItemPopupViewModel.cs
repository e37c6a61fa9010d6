/*
 * Shows one news item: a picture drawn from its id, the heading, the time left, a scrolling body
 * and a button to the offer. The constructor lays these out once, and Show refills them for each
 * model.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.News;

/// <summary>An item of the news under a picture of its own. The texts come from outside, so nothing in them is markup.</summary>
public sealed class NewsItemPopupViewModel : ModelView<NewsItemPopupModel>
{
    const float PictureHeight = 360;

    readonly Label _headingText = Plain("", Letters.Dela(56)), _bodyText = Plain("", Letters.Condensed(42));
    readonly Countdown _timeRemaining = new("left", Letters.Bold(36, Palette.Lamp), "clock-countdown");
    readonly Button _offer = Button("news.toOffer", ButtonLook.Chalk);
    readonly BakedGraphic _picture;

    public NewsItemPopupViewModel()
    {
        // Draws from the current Model, and from an empty id while there is none. The result is
        // baked, so Show has to renew it for another item.
        _picture = new BakedGraphic((canvas, _) => Poster.DrawNews(canvas, Model?.ItemId ?? ""));
        _headingText.MaxLines = 2;
        var popup = InfoPopup.Build(
            Gap(PictureHeight - 136),
            _headingText,
            _timeRemaining.Tall(48),
            Scrolling(new Column().Children(_bodyText)).Tall(250),
            _offer.Tall(124));
        popup.Ground.Add(_picture.Tall(PictureHeight));
        this.Children(popup);
    }

    protected override void Awake() => _offer.Clicked += () => Model?.OnOfferPressed?.Invoke();

    protected override void Show(NewsItemPopupModel model)
    {
        _picture.Renew();
        _headingText.Text = model.Heading;
        _bodyText.Text = model.Body;
        _timeRemaining.Model = model.TimeRemainingModel;
        // Without an action the button is hidden, not greyed.
        _offer.Object.Active = model.OnOfferPressed != null;
    }
}
