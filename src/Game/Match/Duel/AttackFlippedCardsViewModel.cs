/*
 * Plays a row of flips one after another and carries what counts into the total of _attackingCard.
 * TransitionToModel slides each card in, lets its view turn it over, and has KeepBetter decide
 * between it and the best so far; Boost then sends the survivor into the total. AnimateShotblocker
 * is a path of its own for a helping goalkeeper, with a third card view. The paths share the
 * places and the small movement helpers at the end, and each step is awaited because the views are
 * used again.
 */
using System.Globalization;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Duel;

/// <summary>
/// Plays the flips of one side: each card slides in and turns over, the best match is kept and flies into the total, the others leave.
/// Two views take turns, so that the kept card can stay while the next one is revealed.
/// </summary>
public sealed class AttackFlippedCardsViewModel : Component, IAnimatedViewModel<AttackFlippedCardsModel?>
{
    const float CardFlipDelay = 0.03f, CardDelay = 0.1f, ComparisonDelay = 0.15f, BoostDelay = 0.3f, ShotblockerDelay = 0.1f;
    const float BonusDelay = 0.75f;

    readonly AttackActiveCardViewModel _attackingCard;
    readonly AttackFlippedCardViewModel _flippedCard, _flippedCard2;
    readonly ActiveCardViewModel _shotblocker = ActiveCardFace.Flipped();
    readonly Label _flipsLeftText = Plain("", Letters.Figures(52));
    /// <summary>
    /// One set of coordinates per side. The player's lone card lies where a kept one would, the
    /// opponent's where each card is revealed.
    /// </summary>
    readonly Places _places;
    ITooltipService? _tooltipService;
    AttackFlippedCardsModel? _model;

    public AttackFlippedCardsViewModel(bool isPlayer, AttackActiveCardViewModel attackingCard)
    {
        _attackingCard = attackingCard;
        (_flippedCard, _flippedCard2) = (new(attackingCard), new(attackingCard));
        _places = isPlayer
            ? new(Edge: new(1220, 1568), Alone: new(658, 1568), Revealed: new(876, 1568), Kept: new(658, 1568), Total: new(700, 1240))
            : new(Edge: new(-140, 722), Alone: new(138, 722), Revealed: new(138, 722), Kept: new(356, 722), Total: new(180, 394));
        this.Children(
            new Row { Spacing = 10, Alignment = new Vector2(1, 0.5f) }.At(900, isPlayer ? 1826 : 36, 140, 64)
                .Children(Icon("cards", 44), _flipsLeftText),
            _shotblocker, _flippedCard, _flippedCard2);
        HideCards();
    }

    public AttackFlippedCardsModel? Model
    {
        get => _model;
        set
        {
            // Null is stored too, but leaves the counter and the cards as they are.
            _model = value;
            if (value == null)
                return;
            ShowFlipsLeft(value.RemainingFlips);
            HideCards();
        }
    }

    public async Task TransitionToModel(AttackFlippedCardsModel? newModel)
    {
        if (newModel == null)
            return;
        HideCards();
        var isAlone = newModel.FlippedCards.Length == 1;
        // RemainingFlips is the count after this row. With 2 remaining and 3 cards the counter
        // starts at 5 and goes to 4, 3 and 2 as they turn.
        var flipsLeft = newModel.RemainingFlips + newModel.FlippedCards.Length;
        ShowFlipsLeft(flipsLeft);
        AttackFlippedCardViewModel? best = null;
        foreach (var flip in newModel.FlippedCards)
        {
            // Takes the view that does not hold the best card. If the second card beats the first,
            // the first view has left by the time the third card needs it.
            var card = best == _flippedCard ? _flippedCard2 : _flippedCard;
            // Set before the slide, or a used view would come in showing its previous card.
            // TransitionToModel sets it again before the turn.
            card.Model = flip;
            await AnimateCardIn(card, _places.Edge, isAlone ? _places.Alone : _places.Revealed);
            await this.Wait(CardFlipDelay);
            if (newModel is { ShowFtueRework: true, IsPlayer: false } && flip.Matches)
                await _tooltipService.Explain("firstFlip", card, side: TooltipPositioningType.Below);
            await card.TransitionToModel(flip);
            ShowFlipsLeft(--flipsLeft);
            if (newModel.ShowFtue)
                await ExplainFlip(newModel, card.Card, flip.Matches);
            // Null as long as nothing has matched. A lone card that counts without a match has
            // raised the total by now, so it may leave like any other miss.
            best = await KeepBetter(card, best, isAlone);
            await this.Stand(CardDelay);
        }
        if (best != null)
            await Boost(best, newModel);
        // The field is enough here, as the counter has already come down to RemainingFlips.
        _model = newModel;
    }

    /// <summary>The goalkeeper comes to help, his ability is announced, and what it adds arrives in the total.</summary>
    /// <param name="goalkeeper">None when he is the duelling card himself.</param>
    /// <param name="flipped">He comes from the hand, not from his slot.</param>
    public async Task AnimateShotblocker(ActiveCardModel? goalkeeper, bool flipped, int boost, Func<Task> animateBanner)
    {
        await this.Wait(ShotblockerDelay);
        // Without a separate goalkeeper card there is no slide and no flight, but the banner and
        // the boost still follow.
        if (goalkeeper != null)
        {
            _shotblocker.Model = goalkeeper;
            _shotblocker.Frame.Colour = Palette.Lamp;
            _shotblocker.SkillStat!.StatText.Text = boost.ToString("+0", CultureInfo.InvariantCulture);
            // Starts 140 beyond the top or bottom of the stage, whichever is nearer to this side's
            // row.
            var goalLine = _places.Alone with { Y = _places.Alone.Y > Stage.Height / 2 ? Stage.Height + 140 : -140 };
            await AnimateCardIn(_shotblocker, flipped ? _places.Edge : goalLine, _places.Alone, flipped ? -6 : 0);
        }
        await this.Finish(animateBanner());
        if (goalkeeper != null)
            await BoostCard(_shotblocker, goalkeeper.IsPlayer);
        // AddHelp and not IncrementAttackTotal, so that the amount is also noted as help. With own
        // value 5 and help 2 the total of 7 leaves a gain of 0; otherwise the 2 would be shown as
        // won by flips.
        await _attackingCard.AddHelp(boost);
    }

    void Initialise(ITooltipService? tooltipService) => _tooltipService = tooltipService;

    /// <summary>Only a match is kept, and of two equal ones the earlier.</summary>
    async Task<AttackFlippedCardViewModel?> KeepBetter(AttackFlippedCardViewModel card, AttackFlippedCardViewModel? best, bool isAlone)
    {
        if (best != null)
        {
            await MoveCardForComparison(card);
            await this.Stand(ComparisonDelay);
        }
        // Without a best card the comparison is with null and gives false, so the first match
        // stays. Against a best of 4 another 4 leaves, and a 5 takes its place.
        if (!card.Model!.Matches || card.Model.Skill <= best?.Model!.Skill)
        {
            await card.DiscardAnim();
            await DiscardCard(card);
            return best;
        }
        // The newcomer moves in while the old best moves out, and both are awaited so that the old
        // view is free for the next card. A lone card stays where it is until Boost.
        if (!isAlone)
            await Task.WhenAll(StoreBestCard(card), best == null ? Task.CompletedTask : DiscardBestCard(best));
        return card;
    }

    async Task Boost(AttackFlippedCardViewModel best, AttackFlippedCardsModel row)
    {
        // A lone card has already added its own values. Of several, the best adds skill and bonus
        // here: 5 and then 2 make the 7 that Gain gives.
        if (best.Model is { IsPartOfMultiFlip: true } flip)
        {
            await _attackingCard.IncrementAttackTotal(flip.Skill);
            if (flip.BonusBoost > 0)
                best.ShowBonus(flip.BonusBoost);
            // Without a bonus the next call passes 0, for which the duelling card neither sounds
            // nor pulses.
            await this.Stand(BonusDelay);
            await _attackingCard.IncrementAttackTotal(flip.BonusBoost);
        }
        if (row is { ShowFtue: true, IsPlayer: true })
            await _tooltipService.Explain("playerBoost", _attackingCard.TotalTransform);
        // After several flips the kept card has been looked at long enough.
        await this.Stand(row.FlippedCards.Length > 1 ? 0 : BoostDelay);
        await BoostCard(best, row.IsPlayer);
        _attackingCard.Pulse();
    }

    /// <summary>
    /// Speaks only of the player's matches and the opponent's misses; the other two cases finish at
    /// once.
    /// </summary>
    Task ExplainFlip(AttackFlippedCardsModel row, ActiveCardViewModel card, bool matches) => (row.IsPlayer, matches) switch
    {
        (true, true) => _tooltipService.Explain(row.FtueTransitional ? "playerMatchTransitional" : "playerMatch", card.SkillTypeTransform),
        (false, false) when row.FtueTransitional => _tooltipService.Explain("opponentNoMatchTransitional", card.SkillStatTransform),
        (false, false) => _tooltipService.Explain("opponentNoMatch", card.SkillTypeTransform),
        _ => Task.CompletedTask,
    };

    Task AnimateCardIn(SceneObject card, Vector2 from, Vector2 to, float angle = 0)
    {
        // Place, scale and angle are all set anew, because BoostCard shrinks the view it sends off
        // and a goalkeeper may come in tilted.
        Object.Add(card.Moved(from.X, from.Y).Scaled(1).Turned(angle));
        card.Active = true;
        this.PostSound(AudioIds.EVENTS.UI_CARDSLIDE_IN);
        return Move(card, to, 0.2f, Ease.Out);
    }

    /// <summary>
    /// Nudges the new card a tenth of the way towards the kept one: from 876 to 854.2 on the
    /// player's side.
    /// </summary>
    Task MoveCardForComparison(SceneObject card) => Move(card, Vector2.Lerp(_places.Revealed, _places.Kept, 0.1f), 0.1f, Ease.Out);

    Task StoreBestCard(SceneObject card)
    {
        this.PostSound(AudioIds.EVENTS.UI_CARDSLIDE_UP);
        return Move(card, _places.Kept, 0.18f, Ease.InOut);
    }

    /// <summary>A better one takes its place.</summary>
    Task DiscardBestCard(SceneObject card) => Move(card, _places.Edge, 0.2f, Ease.In);

    Task DiscardCard(SceneObject card)
    {
        this.PostSound(AudioIds.EVENTS.UI_CARDSLIDE_OUT);
        return Move(card, _places.Edge, 0.2f, Ease.In);
    }

    /// <summary>
    /// Flies and shrinks over the same 0.25 seconds and then hides the view. It adds nothing to the
    /// total, so the callers do that themselves.
    /// </summary>
    async Task BoostCard(SceneObject card, bool isPlayer)
    {
        this.PostSound(isPlayer ? AudioIds.EVENTS.UI_CARDBOOST_PLAYER : AudioIds.EVENTS.UI_CARDBOOST_OPPONENT);
        await Task.WhenAll(Move(card, _places.Total, 0.25f, Ease.In), this.Animate(0.25f, share => card.Scaled(1 - Ease.In(share))));
        card.Active = false;
    }

    Task Move(SceneObject card, Vector2 to, float seconds, Func<float, float> ease)
    {
        // Read once before the animation, since each step overwrites the position it would
        // otherwise start from.
        var from = card.Position;
        return this.Animate(seconds, share => card.Position = Vector2.Lerp(from, to, ease(share)));
    }

    void ShowFlipsLeft(int flips) => _flipsLeftText.Text = flips.ToString(CultureInfo.InvariantCulture);

    void HideCards() => _flippedCard.Object.Active = _flippedCard2.Object.Active = _shotblocker.Object.Active = false;

    /// <summary>Where a card goes: in and out at the edge, turned over alone or beside the kept one, into the total.</summary>
    sealed record Places(Vector2 Edge, Vector2 Alone, Vector2 Revealed, Vector2 Kept, Vector2 Total);
}
