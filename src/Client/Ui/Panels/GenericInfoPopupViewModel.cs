using Fieldmark.Client.PlayerState.Tutorial;

namespace Fieldmark.Client.Ui.Panels;

/// <summary>A notice inside a screen, with one button. Reading it may count as a lesson learnt.</summary>
public sealed class GenericInfoPopupViewModel : Component, Core.Mvvm.IViewModel<GenericInfoPopupModel?>
{
    readonly Button _button;
    IFtueAnalyticsDataService? _ftueAnalyticsDataService;

    public GenericInfoPopupViewModel(LocTextData title, LocTextData sentence, LocalizedString button) =>
        this.Children(Notice(title, sentence, button, out _button).Blurred());

    public GenericInfoPopupModel? Model { private get; set; }

    void Initialise(IFtueAnalyticsDataService? ftueAnalyticsDataService) => _ftueAnalyticsDataService = ftueAnalyticsDataService;

    protected override void Awake() => _button.Clicked += () =>
    {
        if (Model is not { } model)
            return;
        model.OnPressed?.Invoke();
        if (!model.CloseOnPressed)
            return;
        if (_ftueAnalyticsDataService != null)
            Remember(_ftueAnalyticsDataService, model.FtueParam);
        Object.Active = false;
    };

    static void Remember(IFtueAnalyticsDataService seen, string? lesson)
    {
        switch (lesson)
        {
            case "buying": seen.ViewedBuying = true; break;
            case "selling": seen.ViewedSelling = true; break;
            case "card_release": seen.ViewedCardRelease = true; break;
            case "card_transfers": seen.ViewedCardTransfers = true; break;
            case "decks": seen.ViewedDecks = true; break;
            case "card_printing": seen.ViewedCardPrinting = true; break;
        }
    }
}
