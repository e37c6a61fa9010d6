/*
 * Draws a round sign whose icon and colours follow the state of a reward, and hides itself when
 * the reward can be claimed. The disc is made once, and Show only repaints it.
 */
namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The sign in the corner of a reward, or of several that belong together: taken, or still locked.</summary>
sealed class RewardMark : Component
{
    const float Size = 58;

    readonly Box _disc = Disc("lock-key", Size, Palette.Ink, Palette.Quiet);
    readonly Shape _icon;

    public RewardMark()
    {
        // Single throws unless the disc holds exactly one shape, so a change to what Disc builds
        // would show up here at once.
        _icon = _disc.Object.FindAll<Shape>().Single();
        this.Centred(Size, Size, 1, 0).Children(_disc);
    }

    public void Show(SeasonPassRewardState state)
    {
        Object.Active = state != SeasonPassRewardState.Claimable;
        // A lock on yellow means that the pass is what's missing; any other state gets the quiet
        // lock.
        var (icon, colour, iconColour) = state switch
        {
            SeasonPassRewardState.Claimed => ("check-fat", Palette.Go, Palette.Ink),
            SeasonPassRewardState.ClaimableWithPass => ("lock-key", Palette.Lamp, Palette.Ink),
            _ => ("lock-key", Palette.Ink, Palette.Quiet),
        };
        (_icon.Path, _disc.Colour, _icon.Colour) = (Art.Icons.Path(icon), colour, iconColour);
    }
}
