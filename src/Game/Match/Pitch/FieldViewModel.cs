using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Game.Match.Duel;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>
/// Follows play along the pitch: the turf slides under the slots, and the camera steps back where a goal matters. For whoever picks cards
/// the pitch stands up.
/// </summary>
public sealed class FieldViewModel : Component, IAnimatedViewModel<FieldModel?>
{
    /// <summary>The turf takes its time, but after a part of that everybody knows where it goes.</summary>
    const float MoveSeconds = 0.8f, ReadSeconds = 0.2f;

    const float PreviewSeconds = 0.3f;

    /// <summary>Where the halfway line lies while play is at either end.</summary>
    const float AtPlayerGoal = 2004 - PitchLayout.HalfLength, AtOpponentGoal = 66 + PitchLayout.HalfLength;

    readonly Glide _share;
    Framing _from, _to;
    FieldModel? _model;

    /// <param name="stand">Told how far the pitch stands up.</param>
    public FieldViewModel(Camera gameCamera, Turf turf, Action<float> stand)
    {
        _from = _to = new Framing(PitchView.Midfield, PitchLayout.Halfway, 0);
        _share = new Glide(this, _ =>
        {
            var shown = Shown;
            gameCamera.View = PitchView.Look(shown.Camera, shown.Rise);
            turf.HalfwayLine = shown.HalfwayLine;
            stand(shown.Rise);
        });
        _share.Set(1);
    }

    public FieldModel? Model
    {
        get => _model;
        set
        {
            _model = value;
            if (value != null)
                MoveTo(FramingOf(value), 0).RunOn();
        }
    }

    Framing Shown => new(
        Vector2.Lerp(_from.Camera, _to.Camera, _share.Value),
        float.Lerp(_from.HalfwayLine, _to.HalfwayLine, _share.Value),
        float.Lerp(_from.Rise, _to.Rise, _share.Value));

    public async Task TransitionToModel(FieldModel? newModel)
    {
        if (newModel == null)
            return;
        _model = newModel;
        var framing = FramingOf(newModel);
        if (framing.HalfwayLine != _to.HalfwayLine)
        {
            this.PostSound(AudioIds.EVENTS.UI_PITCH_MOVE);
            MoveTo(framing, MoveSeconds).RunOn();
            await this.Stand(ReadSeconds);
        }
        else if (framing != _to)
        {
            // The player may be dragging his goalkeeper: nothing waits for the camera.
            MoveTo(framing, PreviewSeconds).RunOn();
        }
    }

    /// <summary>Swings to the goal into which the ball is flying.</summary>
    /// <param name="isPlayer">The player has scored.</param>
    public Task AnimateScoring(bool isPlayer) => MoveTo(
        isPlayer
            ? new Framing(PitchView.OpponentGoalScored, AtOpponentGoal, 0)
            : new Framing(PitchView.PlayerGoalScored, AtPlayerGoal, 0),
        BallViewModel.ShotSeconds);

    /// <param name="position">From 0 at the player's goal to 1 at the opponent's.</param>
    static Vector2 GetTargetCameraPosition(float position, bool goalkeeperActive) => goalkeeperActive
        ? Vector2.Lerp(PitchView.PlayerGoalkeeper, PitchView.OpponentGoalkeeper, position)
        : Vector2.Lerp(PitchView.Midfield, PitchView.OpponentGoalkeeper, Math.Max(0, 2 * position - 1));

    /// <summary>Where the halfway line lies below the slots.</summary>
    static float GetTargetSlotPosition(float position) => position <= 0.5f
        ? float.Lerp(AtPlayerGoal, PitchLayout.Halfway, 2 * position)
        : float.Lerp(PitchLayout.Halfway, AtOpponentGoal, 2 * position - 1);

    static Framing FramingOf(FieldModel model)
    {
        var position = model.TargetPosition;
        var camera = model switch
        {
            { IsPicking: false } => GetTargetCameraPosition(position, model.GoalkeeperActive),
            { GoalkeeperActive: false } => PitchView.Picking,
            _ => position < 0.5f ? PitchView.PickingWithPlayerGoalkeeper : PitchView.PickingWithOpponentGoalkeeper,
        };
        return new Framing(camera, GetTargetSlotPosition(position), model.IsPicking ? 1 : 0);
    }

    async Task MoveTo(Framing framing, float seconds)
    {
        (_from, _to) = (Shown, framing);
        _share.Set(0);
        await _share.To(1, seconds, Ease.InOut);
        Destroyed.ThrowIfCancellationRequested();
    }

    readonly record struct Framing(Vector2 Camera, float HalfwayLine, float Rise);
}
