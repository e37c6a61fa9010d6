/*
 * Keeps at most one hint in a reactive property and turns it into a stream of models for the view.
 * Showing, clearing and confirming a hint go through Publish, which also releases whoever waits
 * for a blocking one. Two handles remember the hint shown by ShowTooltip and the one cleared last,
 * so that a tutorial step can be reported after its hint is gone. Initialise must run before a
 * target is followed or a step reported.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.PlayerState.Tutorial;

namespace Fieldmark.Client.Ui.Tooltips;

/// <summary>Keeps the hint that is shown, and reports each step of the tutorial once.</summary>
public sealed class TooltipService : ITooltipService
{
    readonly ReactiveProperty<TooltipConfig?> _currentTooltip = new(null);
    TaskCompletionSource? _confirmation;
    TooltipHandle? _currentTooltipHandle, _lastTooltipHandle;
    IFtueService _ftueService = null!;
    Runtime _runtime = null!;

    internal void Initialise(IFtueService ftueService, Runtime runtime) => (_ftueService, _runtime) = (ftueService, runtime);

    public IObservable<TooltipModel?> TooltipModel =>
        _currentTooltip.Select(config => config == null ? Observable.Return<TooltipModel?>(null) : Follow(config)).Switch();

    public TooltipBuilder CreateTooltip(
        LocalizedString text, string eventParam = "", IReadOnlyDictionary<string, object?>? locParams = null,
        TooltipPositioningType positioningType = TooltipPositioningType.Auto) => new(this, text, eventParam, locParams, positioningType);

    /// <summary>
    /// Gives the place at once and then once a frame until the target is destroyed; a null target
    /// gives a single null. Unsubscribing cancels the waits.
    /// </summary>
    public IObservable<SKRect?> GetTargetRect(SceneObject? target) => Observable.Create<SKRect?>(async (observer, ended) =>
    {
        while (target is { IsDestroyed: false })
        {
            observer.OnNext(target.StageRect);
            await _runtime.Frames.Next(ended);
            await _runtime.Frames.End(ended);
        }
        observer.OnNext(null);
    });

    public TooltipHandle ShowTooltip(TooltipConfig config)
    {
        Publish(config);
        return _currentTooltipHandle = HandleOf(config);
    }

    /// <summary>
    /// The task completes when the hint is confirmed, cleared or replaced; Reset cancels it
    /// instead.
    /// </summary>
    public Task ShowBlockingTooltip(TooltipConfig config)
    {
        Publish(config);
        // Whoever waits may show the next hint, and must not do so in the middle of the change that released him.
        _confirmation = new(TaskCreationOptions.RunContinuationsAsynchronously);
        return _confirmation.Task;
    }

    public void ClearTooltip(TooltipConfig config)
    {
        // Compared by reference, so a control that clears late can't take away a hint shown after
        // its own.
        if (config == _currentTooltip.Value)
            ClearTooltip();
    }

    public void ClearTooltip()
    {
        (_lastTooltipHandle, _currentTooltipHandle) = (_currentTooltipHandle, null);
        Publish(null);
    }

    public void Reset()
    {
        // Must come before Publish, which would otherwise complete the task as if the hint had
        // been confirmed.
        _confirmation?.TrySetCanceled();
        _lastTooltipHandle = _currentTooltipHandle = null;
        Publish(null);
    }

    public void TooltipConfirmed()
    {
        if (_currentTooltip.Value is not { Blocking: true } config)
            return;
        HandleOf(config).SendFtueEvent();
        Publish(null);
    }

    /// <summary>
    /// After hint A is cleared this is true while B or nothing has followed, and false once the
    /// same words are shown anew.
    /// </summary>
    public bool ShouldSendFtueEvent() => _lastTooltipHandle != null && _lastTooltipHandle.GetText() != _currentTooltipHandle?.GetText();

    public void SendFtueEvent()
    {
        _lastTooltipHandle?.SendFtueEvent();
        _lastTooltipHandle = null;
    }

    public bool LastTooltipHandleEquals(LocalizedString text) => _lastTooltipHandle?.GetText() == text;

    public bool IsEmpty() => _currentTooltipHandle == null;

    void Publish(TooltipConfig? config)
    {
        // Nobody can confirm a hint that is gone.
        _confirmation?.TrySetResult();
        _confirmation = null;
        _currentTooltip.Value = config;
    }

    TooltipHandle HandleOf(TooltipConfig config) => new(this, config, _ftueService);

    IObservable<TooltipModel?> Follow(TooltipConfig config)
    {
        var model = new TooltipModel
        {
            PositioningType = config.PositioningType,
            Target = config.Target,
            Bright = config.Bright,
            Text = config.Text,
            LocParams = config.LocParams,
            Blocking = config.Blocking,
            OnClosed = TooltipConfirmed,
        };
        // The same model object is sent with each rectangle, so the view moves its bubble and
        // doesn't open it again.
        return config.TargetRect.Do(rect => model.TargetRect = rect).Select(_ => model);
    }
}
