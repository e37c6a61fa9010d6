/*
 * Draws one team's card in the possession flip and counts its skill up beside it. The owner drives
 * Enter, Turn and CountUp with a share from 0 to 1, while the verdict runs on its own Glide
 * through ShowVerdict. The view is used again for later flips, so ResetHighlight has to clear the
 * old verdict first.
 */
using System.Globalization;
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Duel;

namespace Fieldmark.Game.Match.Moments;

/// <summary>A card flipped for the ball, with its skill beside it.</summary>
public sealed class PossessionFlipCardViewModel : ModelView<PossessionFlipCardModel>
{
    readonly TurningCard _card = new(ActiveCardFace.InPossessionFlip());
    readonly Label _skill = Plain("", Letters.Dela(280));
    readonly Layer _numbers = new();
    readonly Glide _verdict;
    readonly Vector2 _corner;
    readonly float _outwards;
    bool _isWinner;

    public PossessionFlipCardViewModel(bool isPlayer)
    {
        (_corner, _outwards) = isPlayer ? (new Vector2(40, 1084), -1) : (new Vector2(570, 236), 1);
        _verdict = new Glide(this, ShowVerdict);
        _skill.Wrap = false;
        this.Children(_card, _numbers.At(isPlayer ? 580 : 60, isPlayer ? 1156 : 376, 460, 340).Children(
            _skill.At(0, 0, 460, 280),
            Icon("star-four", 52, Palette.Lamp).At(6, 278, 52, 52),
            Text("possession.skill", Letters.Condensed(44)).At(72, 274, 300, 60)));
    }

    /// <summary>
    /// At 0 both the won and the lost share are 0, so this restores the plain look whoever won
    /// last.
    /// </summary>
    public void ResetHighlight() => _verdict.Set(0);

    /// <summary>The winner gets a bright edge, the loser darkens.</summary>
    public void TriggerHighlightAnim(bool winner)
    {
        // Set before the glide starts, because ShowVerdict reads it at every step.
        _isWinner = winner;
        _verdict.To(1, 0.25f).RunOn();
    }

    /// <summary>
    /// The player's card starts 700 to the left, at x = -660, and ends at 40. The opponent's comes
    /// from the right.
    /// </summary>
    public void Enter(float share) => _card.Object.Corner = _corner + new Vector2(700 * (1 - share) * _outwards, 0);

    public void Turn(float share) => _card.Turn(share);

    public void CountUp(float share)
    {
        _numbers.Alpha = Math.Min(1, 4 * share);
        // A skill of 80 reads 40 at half the share. Without a model it counts as 0.
        _skill.Text = MathF.Round((Model?.CardModel.Skill.Value ?? 0) * share).ToString(CultureInfo.InvariantCulture);
    }

    protected override void Show(PossessionFlipCardModel model)
    {
        _card.Face.Model = model.CardModel;
        _card.ShowBack(model.CardBackId);
    }

    void ShowVerdict(float share)
    {
        var (won, lost) = _isWinner ? (share, 0f) : (0f, share);
        _card.Face.Frame.Colour = Inks.Mix(Palette.Chalk, Palette.Lamp, won);
        _card.Brightness = float.Lerp(1, 0.62f, lost);
        _skill.Alpha = float.Lerp(1, 0.55f, lost);
    }
}
