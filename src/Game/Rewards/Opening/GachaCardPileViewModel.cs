using Fieldmark.Client.Ui.Lists;
using Fieldmark.Game.Rewards.Card;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>
/// The cards of a pack: they fall onto a loose pile in the middle, which makes way for the first card. Each press brings the next one up
/// while the last one leaves.
/// </summary>
public sealed class GachaCardPileViewModel : BaseContainerViewModel<GachaCardViewModel, GachaCardPileModel, GachaCardModel>
{
    const float DropGap = 0.25f, LongestDrop = 1, DropSeconds = 0.4f, AsideSeconds = 0.3f, DiscardSeconds = 0.22f;
    const float PileSpacing = 6, PileRotationVariance = 9;

    /// <summary>In front of the pile and the pack.</summary>
    const int LiftedOrder = 2, LeavingOrder = 3;

    static readonly Pose PileStart = new(GachaPack.Tipped.X, GachaPack.Tipped.Y, 0.6f);
    static readonly Pose Landed = new(540, 975, 0.62f, 0, 30), Aside = new(540, 1706, 0.39f, 0, 73);

    float[] _angles = [];

    public required GachaAnimationPlayer AnimationPlayer { get; init; }

    /// <summary>The card that is revealed last falls first, and lies lowest.</summary>
    public async Task Drop(NextAnimationTrigger trigger, CancellationToken hurry)
    {
        var cards = ActiveViewModels;
        if (cards.Count == 0)
            return;

        var gap = Math.Min(DropGap, LongestDrop / cards.Count);
        await Task.WhenAll(cards.Select(async (card, index) =>
        {
            await trigger.Pause((cards.Count - 1 - index) * gap, hurry);
            await trigger.Move(card, PileStart, OnPile(Landed, index), DropSeconds, Ease.In, hurry);
            if (index > 0 && !hurry.IsCancellationRequested)
                this.PostSound(AudioIds.EVENTS.UI_CARD_LAND);
        }));
        this.PostSound(AudioIds.EVENTS.UI_GACHA_CARDSTACK_LAND);
    }

    /// <summary>One a frame, while the pile lies still.</summary>
    public async Task DrawFacesAhead()
    {
        foreach (var card in ActiveViewModels.ToArray())
            await card.DrawFaceAhead();
    }

    /// <summary>Ends when the last card has left.</summary>
    public async Task Reveal(NextAnimationTrigger trigger)
    {
        GachaCardViewModel? shown = null;
        var cards = ActiveViewModels.ToArray();
        foreach (var (index, card) in cards.Index())
        {
            await trigger.WaitForNewInput(shown == null ? Prompt.FirstCard : Prompt.Next);
            this.PostSound(AudioIds.EVENTS.UI_GACHA_CARD_TAP);
            Model?.OnCardAsked?.Invoke(index + 1);
            Order(card, LiftedOrder);
            await Task.WhenAll(
                shown == null ? MakeWay(cards, trigger) : Discard(shown, trigger),
                trigger.Fly(
                    card, OnPile(shown == null ? Landed : Aside, index), Pose.Presentation,
                    GachaRewardAnimationSettings.Of(card.Model!.Data), trigger.Hurry),
                AnimationPlayer.Animate(card, trigger, trigger.Hurry, () => Model?.OnCardTurned?.Invoke(card.Model!)));
            shown = card;
        }

        if (shown == null)
            return;

        await trigger.WaitForNewInput(Prompt.Next);
        Model?.OnCardAsked?.Invoke(0);
        var settings = GachaRewardAnimationSettings.Of(shown.Model!.Data);
        await Task.WhenAll(Discard(shown, trigger), AnimationPlayer.AnimateResetAnimation(settings, trigger, trigger.Hurry));
    }

    protected override void OnAfterProcessChildren()
    {
        _angles = [.. ActiveViewModels.Select(static _ => (2 * Random.Shared.NextSingle() - 1) * PileRotationVariance)];
        foreach (var (index, card) in ActiveViewModels.Index())
        {
            card.Turn = 0;
            card.Strain(0);
            Order(card, -index);
            Pose.Start.Put(card);
        }
    }

    /// <summary>Where a card lies while its pile is there.</summary>
    Pose OnPile(Pose pile, int index) => pile with { Y = pile.Y - (_angles.Length - 1 - index) * PileSpacing, Angle = _angles[index] };

    /// <summary>All but the first card slide down to where they wait.</summary>
    Task MakeWay(GachaCardViewModel[] cards, NextAnimationTrigger trigger) => Task.WhenAll(cards.Index().Skip(1).Select(card =>
        trigger.Move(card.Item, OnPile(Landed, card.Index), OnPile(Aside, card.Index), AsideSeconds, Ease.InOut, trigger.Hurry)));

    static void Order(GachaCardViewModel card, int order) => card.Object.GetOrAdd<DrawOrder>().Order = order;

    Task Discard(GachaCardViewModel? card, NextAnimationTrigger trigger)
    {
        if (card == null)
            return Task.CompletedTask;

        Order(card, LeavingOrder);
        this.PostSound(AudioIds.EVENTS.UI_GACHA_CARD_SLIDE);
        return trigger.Move(card, Pose.Presentation, Pose.Discard, DiscardSeconds, Ease.In, trigger.Hurry);
    }
}
