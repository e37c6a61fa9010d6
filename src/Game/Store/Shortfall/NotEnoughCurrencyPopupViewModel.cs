/*
 * Turns a model into a title, a sentence and either a row of purses or an OK button. The
 * constructor builds the popup once and leads its ways out to one method, and Show only fills and
 * toggles the parts. That method asks the current model for its callback at the moment of the
 * press.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Game.Store.Tiles;

namespace Fieldmark.Game.Store.Shortfall;

/// <summary>Says how much is missing, and shows up to three purses.</summary>
public sealed class NotEnoughCurrencyPopupViewModel : ModelView<NotEnoughCurrencyPopupModel>
{
    readonly Label _title = Plain("", Letters.Dela(64)), _sentence = Plain("", Letters.Condensed(42, Palette.Quiet));
    readonly SmallStoreItemContainerViewModel _suggestions = new()
    {
        Template = static () => new SmallStoreItemViewModel(isInPopup: true).Wide(270),
    };

    readonly Button _ok = Button("common.ok").Tall(116);

    public NotEnoughCurrencyPopupViewModel()
    {
        (_title.Wrap, _title.SmallestScale) = (false, 0.6f);
        _suggestions.And(new Row { Spacing = 15, Alignment = new Vector2(0.5f) }).Tall(420);
        var popup = new Popup(_title, null, _sentence, Gap(), _suggestions, _ok);
        popup.CloseButton.And(new BackKeyButton()).Clicked += Cancel;
        _ok.Clicked += Cancel;
        this.Children(popup);
    }

    protected override void Show(NotEnoughCurrencyPopupModel model)
    {
        // Aggregate joins the texts in pairs and throws on an empty sequence, so Missing needs an
        // entry. One lack stays as it is; three become both(both(first, second), third).
        var missing = model.Missing.Select(lack => RewardNames.OfAmount(lack.Key, lack.Value))
            .Aggregate((first, next) => new LocTextData("store.short.both", first, next));
        _title.LocText = new LocTextData("store.short.title", missing);
        _sentence.LocText = model.NoUpsellItems ? "store.short.noOffer" : "store.short.pick";
        (_suggestions.Object.Active, _ok.Object.Active) = (!model.NoUpsellItems, model.NoUpsellItems);
        _suggestions.Model = model.CurrencySuggestionContainerModel;
    }

    void Cancel() => Model?.OnCancelPressed?.Invoke();
}
