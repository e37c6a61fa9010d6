namespace Fieldmark.Game.Platform;

/// <summary>Notifications of the player's machine, shown later even when the game isn't running.</summary>
public interface INotificationsService
{
    /// <param name="dateTime">Local time.</param>
    /// <returns>Completes when the machine has taken the notification over.</returns>
    Task ScheduleNotification(Enum type, DateTime dateTime, string? intentData);

    void CancelNotification(Enum type);

    void CancelAllNotifications();
}
