/*
 * Frames the rewards of one level and track when there are several, with one shared mark and one
 * button to take them. Show sets the look and keeps the callback, which the button's click then
 * calls.
 */
namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>Lies around two or more rewards that a level gives on one track: they are taken together.</summary>
sealed class RewardBorder : Component
{
    readonly Box _edge = new() { Colour = SKColors.Transparent, Edge = 6, Radius = 46 };
    readonly RewardMark _mark = new();
    readonly Button _take = Button("pass.take", textSize: 34);
    Action? _press;

    public RewardBorder() => this.Children(_edge, _mark.Moved(-8, 8), _take.Centred(190, 72, 0.5f, 1, y: -22));

    public void Show(SeasonPassRewardContainerModel rewards, bool isCovered)
    {
        Object.Active = rewards.Models is { Count: > 1 };
        // With null, no or one reward the frame is already hidden, and nothing else is set. From
        // two on, the first speaks for all, since rewards of one level and track are made with the
        // same state and callback.
        if (rewards.Models is not [var first, _, ..])
            return;
        var canBeTaken = first.RewardState == SeasonPassRewardState.Claimable;
        _edge.EdgeColour = canBeTaken ? Palette.Lamp : Palette.Line;
        _mark.Show(first.RewardState);
        // Comes after the mark's own Show, which sets Active afresh: a cover can hide the mark,
        // but never bring it out.
        _mark.Object.Active &= !isCovered;
        _take.Object.Active = canBeTaken;
        _take.Interactable = !first.IsWaiting;
        // Looks at all of them, because at most one reward in the whole pass carries IsNext.
        _take.SetLook(rewards.Models.Any(reward => reward.IsNext) ? ButtonLook.Main : ButtonLook.Chalk);
        _press = first.OnPressed;
    }

    protected override void Awake() => _take.Clicked += () => _press?.Invoke();
}
