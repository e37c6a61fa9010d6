/*
 * Turns the configuration's "debug" value into a property for whoever asks now and an observable
 * for whoever follows it. Both are fed by the one subscription made in Initialise, and only when
 * the value differs from the last.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Configuration;
using Newtonsoft.Json;

namespace Fieldmark.Client.Platform;

/// <summary>Follows "debug" in the configuration. A configuration that no longer has the key changes nothing.</summary>
public sealed class DebugService : IDebugService, IDisposable
{
    /// <summary>
    /// Nullable, so that a missing key can be told from false and filtered out.
    /// </summary>
    readonly record struct Configuration([property: JsonProperty("debug")] bool? IsDebugEnabled);

    /// <summary>
    /// Holds nothing until the configuration has spoken, then repeats the latest value to late
    /// subscribers.
    /// </summary>
    readonly ReplaySubject<bool> _isDebugEnabled = new(1);
    IDisposable? _subscription;
    Runtime _runtime = null!;

    void Initialise(IConfigService configService, Runtime runtime)
    {
        _runtime = runtime;
        _subscription = configService.GetConfig<Configuration>("/")
            .Where(configuration => configuration.IsDebugEnabled.HasValue)
            .Select(configuration => configuration.IsDebugEnabled!.Value)
            .DistinctUntilChanged()
            .Subscribe(isEnabled =>
            {
                // Set before the subject speaks, so that subscribers who read the property find
                // the new value.
                IsDebugEnabled = isEnabled;
                _isDebugEnabled.OnNext(isEnabled);
            });
    }

    public IObservable<bool> IsDebugEnabledObservable => _isDebugEnabled.AsObservable();

    public bool IsDebugEnabled { get; private set; }

    public bool TouchPositionIsValid(Vector2 position)
    {
        // In a window of 1000 by 500, x has to be below 200 and y below 100.
        var window = _runtime.Stage.Window;
        return new SKRect(0, 0, window.Width * 0.2f, window.Height * 0.2f).Contains(position.X, position.Y);
    }

    public void Dispose() => _subscription?.Dispose();
}
