using System.Globalization;
using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;
using Fieldmark.Game.App.Data;
using Fieldmark.Game.Platform.Cheats;
using ImGuiNET;

namespace Fieldmark.Game.Platform.Notifications;

/// <summary>
/// Keeps notifications in "notifications.sav" until their time has come. No desktop shows them for a game that isn't running, so those
/// that fall due meanwhile wait for the next start.
/// </summary>
public sealed class NotificationsService : INotificationsService, IDisposable
{
    public const string FileName = "notifications.sav";

    readonly DeviceRecord<List<Notification>> _notifications = new(FileName, () => []);
    NotificationIntent? _lastIntent;
    Runtime _runtime = null!;

    void Initialise(PersistentStore store, IFileIo fileIo, IGameLogger logger, Runtime runtime)
    {
        _runtime = runtime;
        _notifications.Attach(store, fileIo, logger, runtime);
        _notifications.Load();
    }

    /// <summary>All of them, shown ones too, until they are taken back.</summary>
    public IReadOnlyList<Notification> All => _notifications.Value;

    // No desktop lets a game's server reach players who aren't playing.
    public string? PushNotificationToken => null;

    public Task ScheduleNotification(Enum type, DateTime dateTime, string? intentData)
    {
        var time = DateTime.SpecifyKind(dateTime, DateTimeKind.Unspecified);
        _notifications.Change([.. Without(type), new(IdOf(type), $"{type}", time, intentData, false)]);
        return _notifications.Save().ToTask();
    }

    public void CancelNotification(Enum type)
    {
        if (All.Any(notification => notification.Id == IdOf(type)))
            _notifications.Change([.. Without(type)]);
    }

    public void CancelAllNotifications() => _notifications.Change([]);

    public Task<bool> RequestPermissions() => Task.FromResult(true);

    public bool HasPermissionBeenRequested() => true;

    public NotificationIntent? GetLastNotificationIntent() => _lastIntent;

    /// <summary>The next notification whose time has come, which now counts as shown; null if there is none.</summary>
    public Notification? TakeDue()
    {
        // Asked in every frame, so it allocates nothing while there is nothing to do.
        var notifications = _notifications.Value;
        var now = _runtime.TimeProvider.GetLocalNow().DateTime;
        for (var i = 0; i < notifications.Count; i++)
            if (notifications[i] is { IsDelivered: false } due && due.Time <= now)
            {
                _notifications.Change([.. notifications.Select(other => other == due ? due with { IsDelivered = true } : other)]);
                return due;
            }
        return null;
    }

    /// <summary>The player came because of this notification.</summary>
    public void Follow(Notification notification) =>
        _lastIntent = new(notification.Id.ToString(CultureInfo.InvariantCulture), notification.IntentData);

    public void Dispose() => _notifications.Dispose();

    [CheatGUI("Notifications")]
    static void CheatGUI(NotificationsService service, Runtime runtime)
    {
        foreach (var notification in service.All.OrderBy(notification => notification.Id))
            ImGui.TextWrapped($"{notification.Kind} - {(notification.IsDelivered ? "Delivered" : $"Scheduled for {notification.Time:g}")}");
        if (ImGui.Button("Cancel All"))
            service.CancelAllNotifications();
        if (ImGui.Button("Send Test Notification in 10 seconds"))
            service.ScheduleNotification(LocalNotificationType.Test, runtime.TimeProvider.GetLocalNow().DateTime.AddSeconds(10), null);
    }

    static int IdOf(Enum type) => Convert.ToInt32(type, CultureInfo.InvariantCulture);

    IEnumerable<Notification> Without(Enum type) => All.Where(notification => notification.Id != IdOf(type));
}
