/*
 * Shows a notice with one button and handles the press. Both constructors end with _button set,
 * and Awake attaches the handler to it. The handler reads Model at the time of the press, so the
 * model may be set or exchanged after construction.
 */
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Client.Ui.Configured;

namespace Fieldmark.Client.Ui.Panels;

/// <summary>A notice inside a screen, with one button. Reading it may count as a lesson learnt.</summary>
public sealed class GenericInfoPopupViewModel : Component, Core.Mvvm.IViewModel<GenericInfoPopupModel?>
{
    readonly Button _button;
    IFtueAnalyticsDataService? _ftueAnalyticsDataService;

    public GenericInfoPopupViewModel(LocTextData title, LocTextData sentence, LocalizedString button) =>
        this.Children(Notice(title, sentence, button, out _button).Blurred());

    GenericInfoPopupViewModel(Popup popup, Button button)
    {
        // The one button also serves as the popup's back button, and the separate close button is
        // hidden.
        popup.BackButton = _button = button;
        popup.CloseButton.Hidden();
        this.Children(popup.Blurred());
    }

    public GenericInfoPopupModel? Model { private get; set; }

    /// <summary>A hidden explanation in some points, each beside its icon. Reading it completes a stage of the tutorial.</summary>
    /// <param name="topic">The key under which "title" and the points "1", "2" and so on stand.</param>
    public static GenericInfoPopupViewModel Lesson(string topic, string ftueStage, string? ftueParam, params string[] icons)
    {
        // The number of icons decides the number of points: two icons use the keys topic.1 and
        // topic.2, so each icon needs a text under its number.
        var points = icons.Select((icon, index) => InfoPopup.Fact(icon, Text($"{topic}.{index + 1}")).Object).ToArray();
        var popup = InfoPopup.Frame(Text($"{topic}.title", Letters.Dela(68)), out var button, points);
        button.And(new CompleteFtueStageButton(ftueStage));
        return new GenericInfoPopupViewModel(popup, button) { Model = new(FtueParam: ftueParam) }.Hidden();
    }

    void Initialise(IFtueAnalyticsDataService? ftueAnalyticsDataService) => _ftueAnalyticsDataService = ftueAnalyticsDataService;

    protected override void Awake() => _button.Clicked += () =>
    {
        // Without a model a press does nothing, and the notice stays open.
        if (Model is not { } model)
            return;
        // The callback runs first, while the notice is still shown, and also when CloseOnPressed
        // is false. In that case nothing is remembered or hidden.
        model.OnPressed?.Invoke();
        if (!model.CloseOnPressed)
            return;
        // Without the service the notice still closes, but no lesson is recorded.
        if (_ftueAnalyticsDataService != null)
            Remember(_ftueAnalyticsDataService, model.FtueParam);
        Object.Active = false;
    };

    static void Remember(IFtueAnalyticsDataService seen, string? lesson)
    {
        // Null or a name not listed here sets no flag.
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
