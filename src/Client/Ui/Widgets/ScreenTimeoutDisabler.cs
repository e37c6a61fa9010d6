using Fieldmark.Engine.Platform;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>Keeps the screen on while it is there: for moments in which the player watches or thinks.</summary>
public sealed class ScreenTimeoutDisabler : Component
{
    IGameLogger? _logger;
    Device? _device;

    void Initialise(IGameLogger? logger) => _logger = logger;

    protected override void OnEnable()
    {
        _logger?.Info("ScreenTimeoutDisabler - NeverSleep");
        _device = Runtime.Device;
        _device.KeepsAwake = true;
    }

    protected override void OnDisable()
    {
        _logger?.Info("ScreenTimeoutDisabler - SystemSetting");
        _device!.KeepsAwake = false;
    }
}
