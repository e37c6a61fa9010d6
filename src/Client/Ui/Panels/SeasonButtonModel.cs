using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Client.Ui.Panels;

/// <summary>A season, the time that it has left, and whether there is more to say about it.</summary>
public sealed record SeasonButtonModel(string Name, TimeRemainingModel? SeasonEndTimeRemainingModel = null, bool InfoEnabled = false)
{
    public SeasonButtonModel(Season? season, bool infoEnabled) : this(
        season?.DisplayName ?? "",
        infoEnabled && season?.EndsAt is { } end ? new TimeRemainingModel(null, end, useNetworkTime: true, formatTime: true) : null,
        infoEnabled)
    {
    }

    public Action? OnPressed { get; init; }
}
