using System.Globalization;
using Fieldmark.Client.Platform;

namespace Fieldmark.Game.Store;

/// <summary>Lets the button that it is put on open the help desk.</summary>
public sealed class HelpdeskButton(HelpdeskButton.ButtonType type) : Component
{
    /// <summary>What is opened. The larger numbers are sections of the questions and answers.</summary>
    public enum ButtonType
    {
        Conversation = 0,
        Faqs = 1,
        CardOdds = 8,
        SeasonEndRewards = 9,
    }

    IHelpdeskService? _helpdeskService;

    void Initialise(IHelpdeskService? helpdeskService) => _helpdeskService = helpdeskService;

    protected override void OnEnable() => Object.Get<Button>()?.Clicked += Open;

    protected override void OnDisable() => Object.Get<Button>()?.Clicked -= Open;

    void Open()
    {
        switch (type)
        {
            case ButtonType.Conversation:
                _helpdeskService?.ShowConversation();
                break;
            case ButtonType.Faqs:
                _helpdeskService?.ShowFaqs();
                break;
            case ButtonType.CardOdds or ButtonType.SeasonEndRewards:
                _helpdeskService?.ShowFaqSection(((int)type).ToString(CultureInfo.InvariantCulture));
                break;
        }
    }
}
