/*
 * Stands in for notifications without scheduling or showing any: requests are written to the log,
 * tasks come back already completed, and there is never an intent to follow.
 */
using Fieldmark.Client.PlayerState.Services;

namespace Fieldmark.Client.Platform.Notifications;

/// <summary>Only writes down what it is asked for: for games that are to leave the player's machine alone.</summary>
public sealed class DummyNotificationsService : INotificationsService
{
    IGameLogger _logger = null!;

    void Initialise(IGameLogger logger) => _logger = logger;

    public string? PushNotificationToken => "";

    public Task ScheduleNotification(Enum type, DateTime dateTime, string? intentData)
    {
        // The exclamation mark only quiets the null check; a null intentData still reaches the
        // logger as null.
        _logger.InfoFormat("ScheduleNotificationWithId({0}, {1}, {2})", type, dateTime, intentData!);
        return Task.CompletedTask;
    }

    public void CancelNotification(Enum type) => _logger.InfoFormat("CancelNotification({0})", type);

    public void CancelAllNotifications() => _logger.Info("CancelAllNotifications");

    public Task<bool> RequestPermissions()
    {
        _logger.Info("RequestPermissions");
        return Task.FromResult(true);
    }

    /// <summary>
    /// Matches RequestPermissions, which grants at once, so a caller that checks here first has no
    /// reason to ask.
    /// </summary>
    public bool HasPermissionBeenRequested() => true;

    public NotificationIntent? GetLastNotificationIntent()
    {
        _logger.Info("GetLastNotificationIntent()");
        return null;
    }
}
