/*
 * Passes codes on to the backend and publishes whether they may be entered, which follows the
 * configuration for as long as the service isn't disposed.
 */
using System.Reactive;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Network.Api;

namespace Fieldmark.Game.Frontend.Codes;

/// <inheritdoc cref="ICodesService"/>
public sealed class CodesService(ICodesApi codesApi, Runtime runtime) : ICodesService, IDisposable
{
    public record struct FrontendPromocodesConfig(bool ShowRedeem, string? MaxShowRedeemVersion);

    /// <summary>
    /// False until the configuration has arrived, and late subscribers get the latest value at
    /// once.
    /// </summary>
    readonly BehaviorSubject<bool> _isAvailable = new(false);
    IDisposable? _following;

    public IObservable<bool> IsAvailable => _isAvailable;

    void Initialise(IConfigService config)
    {
        var version = Version.Parse(runtime.Device.Version);
        // A missing or unreadable limit means no limit. Versions compare by number, so 1.9.0 is
        // still allowed under a limit of 1.10.0.
        _following = config.GetConfig<FrontendPromocodesConfig>("/frontend/promocodes").Subscribe(codes =>
            _isAvailable.OnNext(codes.ShowRedeem && (!Version.TryParse(codes.MaxShowRedeemVersion, out var last) || version <= last)));
    }

    public IObservable<Unit> RedeemCode(string codeId) => codesApi.RedeemCode(codeId);

    public void Dispose() => _following?.Dispose();
}
