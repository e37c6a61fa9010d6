namespace Fieldmark.Client.Platform;

/// <summary>Answers to questions, and people who help.</summary>
public interface IHelpdeskService
{
    IObservable<bool> IsLoggedInObservable { get; }

    bool IsLoggedIn { get; }

    /// <param name="customFields">What the helpers should know, by key: a map with "type" and "value" each.</param>
    void ShowConversation(Dictionary<string, object>? customFields = null);

    void ShowFaqs();

    void ShowFaqSection(string sectionId);
}
