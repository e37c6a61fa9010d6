namespace Fieldmark.Client.Platform.Notifications;

/// <summary>A notification of one kind, as the player's file keeps it.</summary>
/// <param name="Id">Number of the kind.</param>
/// <param name="Kind">Name of the kind; its texts lie under it.</param>
/// <param name="Time">Local time, wherever the player is by then.</param>
public sealed record Notification(int Id, string Kind, DateTime Time, string? IntentData, bool IsDelivered)
{
    public LocalizedString Title => $"notifications.{Kind}.title";

    public LocalizedString Text => $"notifications.{Kind}.text";
}
