/*
 * Plays the celebration for a goal and reports when the new score stands. TransitionToModel
 * dresses the scene from the model, runs the Celebration clip and then, unless the match is over,
 * takes the scene away behind the curtain. The clip calls Count at ScoreStands, so Counted is
 * raised while TransitionToModel is still waiting for the clip. _shown hands the current goal to
 * DropScore, since Model is set only at the end.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Game.Match.Duel;

namespace Fieldmark.Game.Match.Moments;

/// <summary>Rings burst from the goal, the scorer celebrates, and the new score drops in.</summary>
public sealed class GoalScreenViewModel : Component, IAnimatedViewModel<GoalScreenModel?>
{
    /// <summary>
    /// The score lands at 1.1 seconds and the clip runs on to 1.9. Track and event both use these
    /// names, so shifting ScoreTime moves the drop and the count together.
    /// </summary>
    const float ScoreTime = 0.85f, ScoreStands = ScoreTime + 0.25f, Seconds = 1.9f;

    static readonly Vector2 GoalMouth = new(540, 250);

    static readonly Clip<GoalScreenViewModel> Celebration = new Clip<GoalScreenViewModel>("goal", Seconds)
        .Track(static (view, discs) => view.OpenRings(discs), (0, 0f), (0.56f, 8f))
        .Track(static (view, growth) => view._rings.Growth = growth, (0.3f, 1f), (1.9f, 1.1f))
        .Track(static (view, angle) => view._rays.Angle = angle, (0, -6f), (1.9f, 5f))
        .Track(static (view, scale) => view._goal.Scaled(scale), (0, 0.01f), (0.25f, 1f, Ease.Spring))
        .Track(static (view, share) => view._goal.Shoot(share), (0.05f, 0f), (0.9f, 1f))
        .Track(static (view, scale) => view._rays.Scaled(scale), (0.3f, 0f), (0.7f, 1f, Ease.Out))
        .Track(static (view, y) => view._hill.Corner = new Vector2(0, y), (0.05f, 2000f), (0.35f, 1380f, Ease.Out))
        .Track(static (view, share) => view._ribbon.Slide(share), (0.2f, -1f), (0.45f, 0f, Ease.Out))
        .Track(static (view, share) => view._scorer.Rise(share), (0.35f, 0f), (0.7f, 1f, Ease.Out))
        .Track(static (view, scale) => view.DropScore(scale), (ScoreTime, 0f), (ScoreStands, 1f, Ease.In))
        .Event(ScoreStands, static view => view.Count());

    readonly Rings _rings = new() { Centre = GoalMouth };
    readonly GoalNet _goal = new GoalNet().At(256, 82, 568, 320);
    readonly SceneObject _rays = new Rays().At(GoalMouth.X, GoalMouth.Y, 0, 0);
    readonly LargeFootballer _scorer = new LargeFootballer(new Vector2(540, 590), 1.46f).At(0, 500, Stage.Width, 780);
    readonly ResultRibbon _ribbon = new(1290, 278, 160);
    readonly ScoreLine _score = new(280);
    readonly StageCover _cover = new();
    readonly SideLight _sides = new();
    readonly TransitionScreenViewModel _curtain = Staging.Curtain();
    readonly SceneObject _hill, _root;
    readonly ClipPlayer _animation;
    GoalScreenModel? _shown;

    public GoalScreenViewModel()
    {
        // The score is a child of the hill, so the clip's hill track carries it up as well.
        _hill = new Hill().At(0, 1380, Stage.Width, 540).Children(_score.At(0, 150, Stage.Width, 280));
        _animation = new ClipPlayer(this, Celebration);
        _root = new SceneObject("Goal", _rings, _rays, _goal, _scorer, _hill, _ribbon).And(_cover).And(_sides).Blocking().Hidden();
        this.And(_animation).Children(_root, _curtain);
    }

    /// <summary>The new score has dropped in.</summary>
    public event Action? Counted;

    public GoalScreenModel? Model { get; set; }

    public async Task TransitionToModel(GoalScreenModel? newModel)
    {
        if (newModel == null)
            return;
        if (newModel.GoalScored)
        {
            // DropScore reads _shown while the clip plays, so it has to be set before PlayThrough.
            _shown = newModel;
            _rings.Discs = RingsAround(GoalMouth, 1640, 330, newModel.IsPlayer ? ColourRun.Dusk : DuelGround.Blues).Discs;
            _sides.Colour = _rings.Discs[2].Colour;
            _scorer.Show(newModel.Scorer, Pose.Joy);
            _ribbon.Say(newModel.IsPlayer ? "goal.for" : "goal.against", BannerColours.Of(newModel.IsPlayer));
            _root.Active = true;
            await _animation.PlayThrough(Celebration, ScoreStands, Seconds);
            // IsLast is read after the clip, so a value set while it plays still counts. The
            // curtain closes before the scene is hidden, and opens on the pitch.
            if (!newModel.IsLast)
            {
                await _curtain.Cover();
                _root.Active = false;
                await _curtain.Uncover();
            }
        }
        // The last one stands until the result covers it: there is nothing more to see on the pitch.
        _root.Active = newModel is { GoalScored: true, IsLast: true };
        Model = newModel;
    }

    void Count()
    {
        this.PostSound(AudioIds.EVENTS.UI_CARD_GK_LAND);
        Counted?.Invoke();
    }

    /// <summary>
    /// With eight discs, a value of 4 would set the side light to 0.5; the cover comes on only once
    /// the value reaches the number of discs.
    /// </summary>
    void OpenRings(float discs) =>
        (_rings.Opened, _cover.Enabled, _sides.Shown) = (discs, discs >= _rings.Discs.Length, discs / _rings.Discs.Length);

    /// <summary>The old score stands until the new number falls onto it.</summary>
    void DropScore(float share)
    {
        // When the player's goal makes it 2:1, share 0 shows 1:1 at normal size; just above 0 the
        // 2 appears at about 2.2 times its size and shrinks to 1 as share reaches 1.
        var (goal, missing) = (_shown!, share > 0 ? 0 : 1);
        _score.Show(goal.PlayerGoals - (goal.IsPlayer ? missing : 0), goal.OpponentGoals - (goal.IsPlayer ? 0 : missing));
        (goal.IsPlayer ? _score.Player : _score.Opponent).Scaled(share > 0 ? float.Lerp(2.2f, 1, share) : 1);
    }
}
