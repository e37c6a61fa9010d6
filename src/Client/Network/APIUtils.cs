using Grpc.Core;

namespace Fieldmark.Client.Network;

/// <summary>How long the backend may take over a call.</summary>
public static class APIUtils
{
    const double TimeoutSeconds = 40;

    // Whoever measures deadlines does so by this machine's clock, whatever the game's says.
    public static DateTime GetDefaultDeadline() => DateTime.UtcNow.AddSeconds(TimeoutSeconds);

    public static CallOptions ChangeDeadlineForCallOptions(CallOptions callOptions, DateTime? deadline = null) =>
        callOptions.WithDeadline(deadline ?? GetDefaultDeadline());
}
