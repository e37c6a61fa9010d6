/*
 * Plays a short interlude when the opponent has given up. The constructor builds a hidden layer of
 * shade, rings, flag and ribbon; TransitionToModel fills in the name, shows the layer, runs the
 * Flag clip and hides the layer again. A model without a concession is stored without showing
 * anything, and null is ignored.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Game.Match.Duel;

namespace Fieldmark.Game.Match.Moments;

/// <summary>A white flag over a ribbon with the name of the opponent who gave up.</summary>
public sealed class ConcededScreenViewModel : Component, IAnimatedViewModel<ConcededScreenModel?>
{
    /// <summary>
    /// In the last track, swing counts half waves: from 0 to 5 the flag leans five times, to
    /// alternate sides, and is upright at both ends. Swing 0.5 gives a turn of 10, and 1.5 gives
    /// -10.
    /// </summary>
    static readonly Clip<ConcededScreenViewModel> Flag = new Clip<ConcededScreenViewModel>("conceded", 2.1f)
        .Track(static (view, alpha) => view._shade.Alpha = alpha, (0, 0f), (0.25f, 0.7f), (1.9f, 0.7f), (2.1f, 0f))
        .Track(static (view, discs) => view._rings.Opened = discs, (0, 0f), (0.35f, 4f), (1.85f, 4f), (2.1f, 0f))
        .Track(static (view, share) => view._ribbon.Slide(share), (0, -1f), (0.25f, 0f, Ease.Out), (1.9f, 0f), (2.1f, 1f, Ease.In))
        .Track(static (view, scale) => view._flag.Scaled(scale), (0.15f, 0f), (0.45f, 1f, Ease.Spring), (1.8f, 1f), (1.95f, 0f, Ease.In))
        .Track(static (view, swing) => view._flag.Turned(10 * float.SinPi(swing)), (0.3f, 0f), (2.1f, 5f));

    readonly Box _shade = new() { Colour = SKColors.Black };
    readonly Rings _rings = RingsAround(new Vector2(540, 760), 460, 230, [.. DuelGround.Blues.Skip(1).Take(4)]);
    readonly Shape _flag = Icon("flag-pennant", 340).At(390, 570, 340, 340).Around(0.22f, 0.9f);
    readonly ResultRibbon _ribbon = new(1130, 290, 92);
    readonly SceneObject _root;
    readonly ClipPlayer _animation;

    public ConcededScreenViewModel()
    {
        _ribbon.Ribbon.Colour = BannerColours.OpponentColour;
        _ribbon.Ribbon.Below.Tall(62).Style = Letters.Bold(54, Palette.Ink);
        _root = new SceneObject("Conceded", _shade, _rings, _flag, _ribbon).Blocking().Hidden();
        _animation = new ClipPlayer(this, Flag);
        this.And(_animation).Children(_root);
    }

    public ConcededScreenModel? Model { get; set; }

    public async Task TransitionToModel(ConcededScreenModel? newModel)
    {
        if (newModel == null)
            return;
        if (newModel.Conceded)
        {
            _ribbon.Ribbon.Say("", newModel.PlayerName, Runtime.Texts.Get("conceded.title"));
            _root.Active = true;
            this.PostSound(AudioIds.EVENTS.UI_BANNERWHOOSH_IN);
            this.PostSound(AudioIds.EVENTS.CWD_ATTACK_WIN);
            // Between 0.45 and 1.8 seconds everything but the flag's swing stands still; the
            // bounds match the flag's scale track, so a change there belongs here too.
            await _animation.PlayThrough(Flag, stillFrom: 0.45f, stillTo: 1.8f);
            _root.Active = false;
        }
        Model = newModel;
    }
}
