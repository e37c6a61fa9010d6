using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Network;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>Shows how much time is left: in words, as bars, and with an alert in the last five seconds.</summary>
public sealed class TimeRemainingViewModel : Component, IViewModel<TimeRemainingModel?>
{
    const int AlertSeconds = 5;
    const int Unknown = int.MaxValue;

    INetworkTimeService? _networkTimeService;
    TimeRemainingModel? _model;
    int _textUpdatedAtRemainingSeconds = Unknown;
    double _updatedAt;
    bool _counts;

    public Label? TimeText { get; init; }

    /// <summary>Gets "Days", "Hours", "Minutes" and "Seconds", as the other texts do.</summary>
    public LocalizedString TimeString { get; set; } = "time.minutes";

    /// <summary>For days, for hours and for less, for models that want it. Fewer texts serve for what is missing after them.</summary>
    public IReadOnlyList<LocalizedString> TimeFormatStrings { get; set; } = ["time.days", "time.hours", "time.minutes"];

    /// <summary>Once the time is over. Without it the time reads 0.</summary>
    public LocalizedString ExpiredString { get; set; }

    /// <summary>While there is nothing to count down to.</summary>
    public LocalizedString InactiveString { get; set; }

    public UiUtils.TimeUnits MaxTimeUnits { get; init; } = UiUtils.TimeUnits.Minutes;

    /// <summary>Takes the share that is left, from 0 to 1.</summary>
    public Action<float>? ProgressBar { get; init; }

    public Action<float>? SecondaryProgressBar { get; init; }

    /// <summary>Plays its clip in each of the last seconds.</summary>
    public ClipPlayer? ProgressBarAnimator { get; init; }

    /// <summary>Bars show what has passed instead.</summary>
    public bool CountUp { get; init; }

    public bool HideWhenFinished { get; init; }

    public TimeRemainingModel? Model
    {
        get => _model;
        set
        {
            _model = value;
            if (Object.Scene != null)
                Begin();
        }
    }

    void Initialise(INetworkTimeService? networkTimeService) => _networkTimeService = networkTimeService;

    protected override void OnEnable() => Begin();

    protected override void OnDisable() => _counts = false;

    protected override void Update()
    {
        if (!_counts || _updatedAt == Runtime.Time.Calm)
            return;
        _updatedAt = Runtime.Time.Calm;
        UpdateProgress();
    }

    void Begin()
    {
        _textUpdatedAtRemainingSeconds = Unknown;
        // First, since a countdown that is over may hide itself.
        _counts = _model?.Deadline is { } deadline && Remaining(deadline) > 0;
        UpdateProgress();
    }

    // Deadlines and clocks are compared as moments, whatever zone they are written in.
    double Remaining(DateTime deadline)
    {
        if (deadline.Kind == DateTimeKind.Local)
            deadline = deadline.ToUniversalTime();
        var now = _model!.UseNetworkTime && _networkTimeService != null
            ? _networkTimeService.Date
            : Runtime.TimeProvider.GetUtcNow().UtcDateTime;
        return (deadline - now).TotalSeconds;
    }

    void UpdateProgress()
    {
        if (_model?.Deadline is not { } deadline)
        {
            if (HideWhenFinished)
            {
                Object.Active = false;
                return;
            }
            TimeText?.LocText = InactiveString;
            Fill(0);
            return;
        }
        var remaining = Remaining(deadline);
        var whole = (int)Math.Clamp(Math.Ceiling(remaining), 0, int.MaxValue - 1);
        if (HideWhenFinished)
            Object.Active = remaining > 0;
        if (TimeText != null && whole != _textUpdatedAtRemainingSeconds)
        {
            if (whole <= AlertSeconds)
                ProgressBarAnimator?.Play().RunOn();
            _textUpdatedAtRemainingSeconds = whole;
            var parameters = UiUtils.TimeParametersForSeconds(remaining, MaxTimeUnits);
            TimeText.LocText = new LocTextData(ChooseText(whole, parameters), parameters);
        }
        if (_model.Duration is not { } duration)
            Fill(0);
        else
        {
            var share = duration > 0 ? (float)Math.Clamp(remaining / duration, 0, 1) : 0;
            Fill(CountUp ? 1 - share : share);
        }
    }

    LocalizedString ChooseText(int whole, IReadOnlyDictionary<string, object?> parameters)
    {
        if (whole < 1 && !ExpiredString.IsEmpty)
            return ExpiredString;
        if (!_model!.FormatTime || TimeFormatStrings.Count == 0)
            return TimeString;
        var wanted = parameters["Days"] is > 0 ? 0 : parameters["Hours"] is > 0 ? 1 : 2;
        return TimeFormatStrings[Math.Min(wanted, TimeFormatStrings.Count - 1)];
    }

    void Fill(float share)
    {
        ProgressBar?.Invoke(share);
        SecondaryProgressBar?.Invoke(share);
    }
}
