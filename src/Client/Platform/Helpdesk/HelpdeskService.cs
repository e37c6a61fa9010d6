/*
 * Connects the game's requests for help to the help desk's screen and chat. Initialise has to run
 * first, as it sets the screen, chat and logger that the other methods use. From then on it
 * combines name, id and token into a user for the chat, whose conversation depends on that user's
 * id. A conversation is begun in the chat before the screen opens, whereas the questions and
 * answers need the screen alone.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.PlayerState.Account;

namespace Fieldmark.Client.Platform.Helpdesk;

/// <summary>Opens the help desk, and keeps it informed about who is playing.</summary>
public sealed class HelpdeskService : IHelpdeskService, IDisposable
{
    /// <summary>
    /// Turns true with the first user handed to the chat, even an anonymous one, and stays so.
    /// </summary>
    readonly BehaviorSubject<bool> _isLoggedIn = new(false);
    readonly CompositeDisposable _disposables = [];
    HelpdeskScreen _screen = null!;
    HelpdeskChat _chat = null!;
    IGameLogger _logger = null!;

    void Initialise(
        IProfileService profileService, IDebugService debugService, HelpdeskScreen screen, HelpdeskChat chat, IGameLogger logger,
        Runtime runtime)
    {
        (_screen, _chat, _logger) = (screen, chat, logger);
        _disposables.Add(debugService.IsDebugEnabledObservable.Subscribe(isDebug =>
            _logger.InfoFormat("Installing helpdesk service... Debug: '{0}'", isDebug)));
        _disposables.Add(runtime.Texts.OnLocaleChanged.Subscribe(locale =>
            _logger.Info($"Helpdesk service locale changed: {locale.Code}")));
        // Nothing comes out until all four sources have yielded once. Then a quiet second is
        // needed: an id at 0 s and a token at 0.4 s give a single user at 1.4 s, on the main
        // thread.
        _disposables.Add(profileService.PlayerProfile.Select(profile => profile.DisplayName).DistinctUntilChanged()
            .CombineLatest(
                profileService.PlayerId.DistinctUntilChanged(), profileService.HelpdeskAuthToken.DistinctUntilChanged(),
                debugService.IsDebugEnabledObservable,
                // Only the token proves that the id is the player's own.
                (name, id, token, _) => new HelpdeskUser(id.Length > 0 && token.Length > 0 ? id : null, name.Length > 0 ? name : null))
            // A sign-in changes all of them, one after the other.
            .Throttle(TimeSpan.FromSeconds(1), runtime.MainThread)
            .Subscribe(LogIn));
    }

    public IObservable<bool> IsLoggedInObservable => _isLoggedIn.AsObservable();

    public bool IsLoggedIn => _isLoggedIn.Value;

    public void ShowConversation(Dictionary<string, object>? customFields = null)
    {
        _logger.Info("Helpdesk service show conversation");
        // Flattens each field to the text of its "value": "context" with a map of "value" to
        // "rating" becomes "context" to "rating". A field that is no such map, or has no value,
        // becomes empty text.
        _chat.Begin((customFields ?? []).ToDictionary(field => field.Key, field =>
            (field.Value as IReadOnlyDictionary<string, object>)?.GetValueOrDefault("value")?.ToString() ?? ""));
        _screen.ShowConversation();
    }

    public void ShowFaqs()
    {
        _logger.Info("Helpdesk service show faqs");
        _screen.ShowSections();
    }

    public void ShowFaqSection(string sectionId)
    {
        _logger.Info($"Helpdesk service show faq section: {sectionId}");
        // An unknown id leads to the list of sections, so the player still gets to the help desk.
        if (Array.Find(HelpSection.All, section => section.Id == sectionId) is { } section)
            _screen.ShowSection(section);
        else
            _screen.ShowSections();
    }

    public void Dispose() => _disposables.Dispose();

    void LogIn(HelpdeskUser user)
    {
        _logger.Info(user.Id == null ? "Helpdesk anonymous user" : $"Helpdesk service user: '{user.Id}'");
        if (IsLoggedIn)
            _logger.Info("Helpdesk service logging out");
        _logger.Info("Helpdesk service logging in");
        // Set before the login is announced, so whoever reacts to that finds the chat with its new
        // user.
        _chat.User = user;
        _isLoggedIn.OnNext(true);
    }
}
