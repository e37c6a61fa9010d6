using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Store.Details;

/// <summary>Shows the backend's text about an offer, whose links lead to the browser.</summary>
public sealed class StoreItemPopupViewModel : ModelView<StoreItemPopupModel>
{
    readonly Label _titleText = Plain("", Letters.Dela(64));
    readonly Label _descriptionText = new() { Style = Letters.Condensed(40), MaxLines = 30 };

    public StoreItemPopupViewModel()
    {
        (_titleText.Wrap, _titleText.SmallestScale) = (false, 0.6f);
        _descriptionText.With(new LinkArea()).Clicked += Open;
        var ok = Button("common.ok").Tall(116).And(new NavigationButton());
        var popup = new Popup(_titleText, null, _descriptionText, Gap(), ok);
        popup.CloseButton.And(new NavigationButton());
        this.Children(popup);
    }

    protected override void Show(StoreItemPopupModel model) =>
        (_titleText.Text, _descriptionText.Text) = (model.ItemName, model.ItemContents);

    /// <summary>The text comes from outside, so nothing but a page of the web is opened.</summary>
    void Open(string link)
    {
        if (Uri.TryCreate(link, UriKind.Absolute, out var address) && address.Scheme is "http" or "https")
            Runtime.Device.OpenUrl(link);
    }
}
