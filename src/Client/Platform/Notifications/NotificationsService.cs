using System.Globalization;
using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Kit.Cheats;
using Fieldmark.Client.PlayerState.Services;
using ImGuiNET;

namespace Fieldmark.Client.Platform.Notifications;

/// <summary>
/// Keeps notifications in "notifications.sav" until their time has come. No desktop shows them for a game that isn't running, so those
/// that fall due meanwhile wait for the next start, when <see cref="ReminderBanner"/> shows them.
/// </summary>
public sealed class NotificationsService : INotificationsService, IDisposable
{
    public const string FileName = "notifications.sav";

    static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    readonly DeviceRecord<List<Notification>> _notifications = new(FileName, () => []);
    NotificationIntent? _lastIntent;
    IGameLogger _logger = null!;
    Runtime _runtime = null!;
    IDesktopNotifier? _desktop;

    void Initialise(PersistentStore store, IFileIo fileIo, IGameLogger logger, Runtime runtime, IDesktopNotifier? desktop)
    {
        (_logger, _runtime, _desktop) = (logger, runtime, desktop);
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
        // One that fell due while the game was closed is still to be shown.
        var now = _runtime.TimeProvider.GetLocalNow().DateTime;
        var waiting = All.Where(other => other.Id == IdOf(type) && !other.IsDelivered && other.Time <= now && time > now);
        _notifications.Change([.. Without(type), .. waiting, new(IdOf(type), $"{type}", time, intentData, false)]);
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
        if (FindDue() is not { } due)
            return null;
        SetDelivered(due);
        return due;
    }

    /// <summary>Lets the desktop show what is due. What it doesn't show waits until the player is back in the game.</summary>
    public async void TellDesktop()
    {
        if (_desktop is not { } desktop || FindDue() is not { } due)
            return;
        // One at a time; a desktop that fails is left alone for good.
        _desktop = null;
        try
        {
            var (title, text) = (_runtime.Texts.Get(due.Title), _runtime.Texts.Get(due.Text));
            await Task.Run(() => desktop.Show(title, text)).WaitAsync(Patience, _runtime.TimeProvider);
            SetDelivered(due);
            _desktop = desktop;
        }
        catch (Exception e)
        {
            _logger.Warning($"The desktop shows no notifications: {e.Message}");
        }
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

    /// <summary>Asked in every frame, so it allocates nothing.</summary>
    Notification? FindDue()
    {
        var notifications = _notifications.Value;
        var now = _runtime.TimeProvider.GetLocalNow().DateTime;
        for (var i = 0; i < notifications.Count; i++)
            if (notifications[i] is { IsDelivered: false } due && due.Time <= now)
                return due;
        return null;
    }

    /// <summary>With it goes whatever else is due of its kind: nobody wants to be told twice, and two games may each have planned one.</summary>
    void SetDelivered(Notification due)
    {
        var now = _runtime.TimeProvider.GetLocalNow().DateTime;
        _notifications.Change(
            [.. All.Select(other => other.Id == due.Id && other.Time <= now ? other with { IsDelivered = true } : other)]);
    }

    static int IdOf(Enum type) => Convert.ToInt32(type, CultureInfo.InvariantCulture);

    IEnumerable<Notification> Without(Enum type) => All.Where(notification => notification.Id != IdOf(type));
}
