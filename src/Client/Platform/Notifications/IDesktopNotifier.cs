namespace Fieldmark.Client.Platform.Notifications;

/// <summary>The notifications of a desktop.</summary>
public interface IDesktopNotifier
{
    /// <summary>Called beside the game, since a desktop may take its time. Throws when it shows nothing.</summary>
    void Show(string title, string text);
}
