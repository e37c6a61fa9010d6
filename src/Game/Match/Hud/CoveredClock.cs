/*
 * Repeats the turn's time in a ring of its own, which LateUpdate shows while it is the player's
 * time, a deadline is set and at least one cover is active.
 */
namespace Fieldmark.Game.Match.Hud;

/// <summary>Shows the player's time over whatever covers the clock of the turn.</summary>
sealed class CoveredClock : Component
{
    readonly TimeRing _ring = new();
    readonly TurnControlsViewModel _turn;
    readonly SceneObject[] _covers;
    TurnControlsModel? _shown;

    public CoveredClock(TurnControlsViewModel turn, params SceneObject[] covers)
    {
        (_turn, _covers) = (turn, covers);
        this.Children(_ring.At(32, 72, 100, 100).Hidden());
    }

    protected override void LateUpdate()
    {
        var model = _turn.Model;
        _ring.Object.Active =
            model is { IsPlayersTime: true, InputTimeModel.Deadline: not null } && Array.Exists(_covers, cover => cover.Active);
        if (!_ring.Object.Active || model == _shown)
            return;
        // Remembered so that the ring gets each model once. One that comes while the ring is
        // hidden is handed over when it shows again.
        _shown = model;
        _ring.Model = model!.InputTimeModel;
    }
}
