/*
 * Runs the presentation of one reward from its entrance until it has left the stage.
 * TransitionToModel clears the stage through Model, then picks the path for a pack or for a single
 * card; its task ends when that path has played out. Both paths share one animation player for
 * room, rings and title, and one trigger for the player's presses. The pack and card objects are
 * reused as well, so the next reward should wait for the task.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.Ui.Cameras;
using Fieldmark.Game.Rewards.Card;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>Presents one reward: a single one flies in and is turned over, a pack is torn open and emptied onto the pile.</summary>
public sealed class GachaRewardViewModel : Component, IAnimatedViewModel<GachaRewardModel?>
{
    const float ShowSeconds = 0.4f, DiscardSeconds = 0.25f;

    readonly GachaAnimationPlayer _animationPlayer = new();
    readonly GachaPack _pack = new();
    readonly GachaCardViewModel _rewardCard = new();
    readonly GachaCardPileViewModel _pile;

    public GachaRewardViewModel()
    {
        var camera = new Camera { View = Perspective.FromEye(new Vector2(540, 1100), 2000) };
        var space = new Perspective { Camera = camera };
        space.And(camera).And(new SceneCamera(camera)).And(new CanvasCamera());
        _pile = new GachaCardPileViewModel { Container = space, Template = static () => new(), AnimationPlayer = _animationPlayer };
        // Order 1 puts the pack in front of the pile, whose cards have 0 and below, but behind a
        // card that is lifted (2) or leaving (3).
        space.Children(
            _pack.And(new DrawOrder { Order = 1 }).Hidden(),
            new SceneObject("Single", _rewardCard.And(new DrawOrder()).Hidden()));
        // The foreground comes last so that the flare is drawn over the cards, while the player's
        // other effects stay behind them.
        this.And(_pile).Children(_animationPlayer, space, _animationPlayer.Foreground);
    }

    public GachaRewardModel? Model
    {
        set
        {
            // Null clears nothing: what was shown last stays until ResetObjects is called or
            // another reward comes.
            if (value != null)
                ResetObjects();
        }
    }

    public Task TransitionToModel(GachaRewardModel? newModel)
    {
        Model = newModel;
        // The pack id is tested first, so a pack without cards still opens as a pack. Without an
        // id only the first card is shown, and with no card either the task is complete at once.
        return newModel switch
        {
            { PackId: { } packId } => ShowPack(packId, newModel),
            { GachaCardModels: [var card, ..] } => ShowSingle(card, newModel.Trigger),
            _ => Task.CompletedTask,
        };
    }

    /// <summary>Clears the stage.</summary>
    public void ResetObjects()
    {
        _pack.Object.Active = _rewardCard.Object.Active = false;
        _animationPlayer.ResetAnimation();
        _pile.Model = new();
    }

    async Task ShowSingle(GachaCardModel card, NextAnimationTrigger trigger)
    {
        // Needed again at the end, because the room fades back over this reward's own movement
        // time.
        var settings = GachaRewardAnimationSettings.Of(card.Data);
        (_rewardCard.Model, _rewardCard.Turn) = (card, 0);
        _rewardCard.Object.Active = true;
        // A press that hurries the flight also sends the card away, so the reveal itself runs its course.
        await Task.WhenAll(
            trigger.Move(_rewardCard, Pose.Start, Pose.Presentation, ShowSeconds, Ease.Spring, trigger.Hurry),
            _animationPlayer.Animate(_rewardCard, trigger, CancellationToken.None));
        await trigger.WaitForInput(Prompt.Next);
        this.PostSound(AudioIds.EVENTS.UI_GACHA_REWARD_SLIDE_OUT);
        // Whichever lasts longer sets the end: the card leaves in 0.25 seconds, but a Tier9 room
        // takes 0.45 to fade.
        await Task.WhenAll(
            trigger.Move(_rewardCard, Pose.Presentation, Pose.Discard, DiscardSeconds, Ease.In, trigger.Hurry),
            _animationPlayer.AnimateResetAnimation(settings, trigger, CancellationToken.None));
    }

    async Task ShowPack(string packId, GachaRewardModel model)
    {
        var trigger = model.Trigger;
        // The cards are there from the beginning, out of sight, so that their pictures arrive while the pack is still closed.
        _pile.Model = new() { Models = model.GachaCardModels, OnCardAsked = model.OnCardAsked, OnCardTurned = model.OnCardTurned };
        _pack.Show(packId);
        _pack.Object.Active = true;
        _animationPlayer.ShowPack(RewardNames.Of(new(packId, AssetType.Pack, 1)));
        await trigger.Move(_pack, GachaPack.Waiting, GachaPack.Presentation, ShowSeconds, Ease.Spring, trigger.Hurry);
        await trigger.WaitForInput(Prompt.OpenPack);
        // Show has the torn pieces drawn on another thread; before they are there, the tear would
        // have no pictures to show.
        await trigger.Until(() => _pack.CanBeTorn);

        // The tear and the drop share this token, and a cancelled token stays cancelled, so
        // hurrying the one hurries the other.
        var hurry = trigger.Hurry;
        this.PostSound(AudioIds.EVENTS.UI_GACHA_CARDPACK_UNWRAP);
        _animationPlayer.Burst(GachaPack.SecondsToTear);
        // Has to finish before the drop: at 1 the pack is at Tipped, where the cards start to fall
        // and from where it later leaves.
        await trigger.Play(GachaPack.OpenSeconds, _pack.Open, hurry);
        this.PostSound(AudioIds.EVENTS.UI_GACHA_CARDSTACK_DROP);
        await _pile.Drop(trigger, hurry);
        // Started together, so the first card can be asked for while the pack is still leaving and
        // faces are still being drawn.
        await Task.WhenAll(
            trigger.Move(_pack, GachaPack.Tipped, GachaPack.Gone, DiscardSeconds, Ease.In, CancellationToken.None),
            _pile.DrawFacesAhead(),
            _pile.Reveal(trigger));
    }
}
