using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Frontend;

/// <summary>A time that runs out, said in days, hours or minutes. Without a time it is not there.</summary>
public sealed class Countdown : Component, IViewModel<TimeRemainingModel?>
{
    readonly TimeRemainingViewModel _timer;

    /// <param name="wording">The group of texts below "countdown".</param>
    public Countdown(string wording, TextStyle style, string? icon = null, float align = 0)
    {
        var text = Text("", style);
        text.Wrap = false;
        _timer = new() { TimeText = text, MaxTimeUnits = UiUtils.TimeUnits.Days };
        Wording = wording;
        this.And(new Row { Spacing = 10, Alignment = new Vector2(align, 0.5f) }).And(_timer)
            .Children(icon == null ? null : Icon(icon, style.Size, style.Colour), text);
    }

    /// <summary>Counts from the next model on.</summary>
    public string Wording
    {
        set => _timer.TimeFormatStrings = [$"countdown.{value}.days", $"countdown.{value}.hours", $"countdown.{value}.minutes"];
    }

    /// <summary>Said instead of a time once that is over.</summary>
    public LocalizedString Over
    {
        set => _timer.ExpiredString = value;
    }

    public TimeRemainingModel? Model
    {
        set
        {
            _timer.Model = value;
            Object.Active = value != null;
        }
    }

    /// <summary>To a moment on the backend's clock, if there is one.</summary>
    public static TimeRemainingModel? Until(DateTime? end) =>
        end is { } deadline ? new(null, deadline, useNetworkTime: true, formatTime: true) : null;
}
