namespace Fieldmark.Client.PlayerState.Services;

/// <summary>Notifications of the player's machine. There is one of each kind at most; its texts lie under "notifications".</summary>
public interface INotificationsService
{
    /// <summary>Lets servers reach this device; null while there is no such way.</summary>
    string? PushNotificationToken { get; }

    /// <param name="dateTime">Local time.</param>
    /// <param name="intentData">What the game should know when the player comes because of this notification.</param>
    /// <returns>Completes when the machine has taken the notification over.</returns>
    Task ScheduleNotification(Enum type, DateTime dateTime, string? intentData);

    /// <summary>Takes it back, shown or not.</summary>
    void CancelNotification(Enum type);

    void CancelAllNotifications();

    /// <returns>Whether the player allows notifications.</returns>
    Task<bool> RequestPermissions();

    bool HasPermissionBeenRequested();

    /// <summary>The notification that the player followed last; null when there was none.</summary>
    NotificationIntent? GetLastNotificationIntent();
}

/// <param name="Type">Number of the notification's kind.</param>
public sealed record NotificationIntent(string Type, string? IntentData);
