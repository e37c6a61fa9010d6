using Fieldmark.Client.Kit.Cheats;

namespace Fieldmark.Client.Platform;

/// <summary>
/// Opens and closes the developer menu, by F12 or by a finger that rests in the upper left corner. Only while the configuration says
/// "debug"; otherwise there is no menu.
/// </summary>
public sealed class CheatMenuTapListener : Component
{
    /// <summary>In seconds. Several quick presses of the key count as one.</summary>
    const double OpenMenuHoldTime = 2, Quiet = 0.25;

    CheatMenu _cheatMenu = null!;
    IDebugService _debugService = null!;
    double? _pressed, _held;

    public CheatMenuTapListener() => Enabled = false;

    void Initialise(CheatMenu cheatMenu, IDebugService debugService)
    {
        (_cheatMenu, _debugService) = (cheatMenu, debugService);
        var subscription = debugService.IsDebugEnabledObservable.Subscribe(isDebug =>
        {
            Enabled = isDebug;
            if (!isDebug)
                _cheatMenu.Enabled = false;
        });
        Destroyed.Register(subscription.Dispose);
    }

    protected override void OnDisable() => (_pressed, _held) = (null, null);

    protected override void Update()
    {
        // The menu can slow the game down, but not itself.
        var now = Runtime.Time.UnscaledNow;
        var input = Runtime.Input;
        if (input.WasPressed("F12"))
            _pressed = now;
        else if (now - _pressed >= Quiet)
        {
            _pressed = null;
            Flip();
        }

        if (input.Touches == 0 || !_debugService.TouchPositionIsValid(Runtime.Stage.ToWindow(input.Position)))
            _held = null;
        else if (_held == null)
            _held = now;
        else if (now - _held >= OpenMenuHoldTime)
        {
            // Whoever keeps the finger there doesn't want to see it close again.
            _held = double.PositiveInfinity;
            Flip();
        }
    }

    void Flip() => _cheatMenu.Enabled = !_cheatMenu.Enabled;
}
