/*
 * Shows a notification through libnotify and turns a refusal into an exception, as callers of the
 * interface expect. The library is initialised first, then the notification is made, shown and
 * released.
 */
using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Fieldmark.Client.Platform.Notifications;

/// <summary>Notifications of Linux desktops.</summary>
[SupportedOSPlatform("linux")]
public sealed partial class LinuxNotifier : IDesktopNotifier
{
    const string Notify = "libnotify.so.4", Objects = "libgobject-2.0.so.0";

    public void Show(string title, string text)
    {
        // libnotify must be initialised before it makes a notification; doing so again on later
        // calls does no harm.
        if (!notify_init("Fieldmark"))
            throw new InvalidOperationException("There is no service for notifications.");
        var notification = notify_notification_new(title, text, null);
        try
        {
            // The 0 is a null pointer for the error details, so only the returned flag tells of a
            // failure.
            if (!notify_notification_show(notification, 0))
                throw new InvalidOperationException("The desktop did not show the notification.");
        }
        finally
        {
            // The new notification is a GObject whose reference belongs to this method, so it is
            // released even if showing it threw.
            g_object_unref(notification);
        }
    }

    [LibraryImport(Notify, StringMarshalling = StringMarshalling.Utf8)]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool notify_init(string appName);

    [LibraryImport(Notify, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint notify_notification_new(string summary, string body, string? icon);

    [LibraryImport(Notify)]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool notify_notification_show(nint notification, nint error);

    [LibraryImport(Objects)]
    private static partial void g_object_unref(nint instance);
}
