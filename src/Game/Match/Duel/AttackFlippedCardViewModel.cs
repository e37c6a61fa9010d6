/*
 * Turns one flipped card over, passes the verdict on it and, for some cards, raises the duel
 * total. Setting Model lays the card down; TransitionToModel does that again itself, then turns
 * the card, posts the sounds, gives any academy hints and lights the skills. A card flipped alone
 * raises the total of _attackingCard from here. One of several adds nothing here:
 * AttackFlippedCardsViewModel compares them and afterwards calls DiscardAnim or ShowBonus, which
 * share one verdict label.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Duel;

/// <summary>Turns a flipped card over and shows whether it matches. A card that was flipped alone adds its values itself.</summary>
public sealed class AttackFlippedCardViewModel : Component, IAnimatedViewModel<AttackFlippedCardModel?>
{
    const float FlipSeconds = 0.3f, FadeSeconds = 0.15f, FadedStands = 0.3f, DisabledBrightness = 0.55f;

    readonly TurningCard _card = new(ActiveCardFace.Flipped());
    readonly AttackActiveCardViewModel _attackingCard;
    readonly SceneObject _verdict;
    readonly Label _verdictText = Text("duel.noMatch", Letters.Bold(38), TextAlign.Centre);
    ITooltipService? _tooltipService;

    /// <param name="attackingCard">The same side's duelling card, whose total this one raises.</param>
    public AttackFlippedCardViewModel(AttackActiveCardViewModel attackingCard)
    {
        _attackingCard = attackingCard;
        _verdictText.Wrap = false;
        _verdict = new Box { Colour = Palette.Ink, Radius = 18 }.Centred(204, 60, y: -30).Turned(-8)
            .Children(_verdictText.Fill(new Insets(10, 0)));
        this.Sized(ActiveCardFace.FlippedWidth, ActiveCardFace.FlippedHeight).Children(_card, _verdict);
    }

    public ActiveCardViewModel Card => _card.Face;

    /// <summary>Setting it lays the card down, face down.</summary>
    public AttackFlippedCardModel? Model
    {
        get;
        set
        {
            field = value;
            if (value == null)
                return;
            Card.Model = value.CardModel;
            Card.Frame.Colour = Palette.Chalk;
            // Must follow Card.Model, because it goes through the icons of the card now shown. It
            // lights them all again, as HighlightSkills may have dimmed them for the last card in
            // this view.
            ShowSkills(static _ => true);
            _card.ShowBack(value.CardBackId);
            _card.Turn(0);
            (_card.Brightness, _verdict.Active) = (1, false);
        }
    }

    public async Task TransitionToModel(AttackFlippedCardModel? newModel)
    {
        if (newModel is not { } flip)
            return;
        // Goes through the setter, so that the turn below starts face down with full brightness
        // and no verdict.
        Model = flip;
        this.PostSound(AudioIds.EVENTS.CARDFLIP);
        await this.Animate(FlipSeconds, share => _card.Turn(Ease.InOut(share)));
        PlayVerdict(flip);

        if (flip is { IsFTUERework: true, IsPlayer: false })
        {
            Card.HighlightSkillStat(true);
            await _tooltipService.Explain("flippedSkill", Card.SkillStatTransform, "skill_flip_info", TooltipPositioningType.Below);
            Card.HighlightSkillStat(false);
        }
        // Here a miss counts as well. With skill 3 and bonus 2 the total rises by 3 now and by 2
        // at the end, which agrees with the 5 of AttackFlippedCardsModel.Gain.
        if (flip.AlwaysCounts)
        {
            await Card.HighlightSkillValue();
            await _attackingCard.IncrementAttackTotal(flip.Skill);
            await this.Stand(1);
        }
        // The team's icons and the card's own skills light up together, and a flip without
        // HighlightIcons holds nothing up. The bonus below waits until both are done.
        await this.Finish(Task.WhenAll(flip.HighlightIcons?.Invoke() ?? Task.CompletedTask, HighlightSkills(flip)));
        if (flip.IsFTUERework)
            await ExplainMatch(flip.IsPlayer);
        if (flip is { AlwaysCounts: true, BonusBoost: not 0 })
        {
            await this.Stand(0.5);
            await _attackingCard.IncrementAttackTotal(flip.BonusBoost);
        }
    }

    /// <summary>Fades a card that won't help, and says so if that is for want of a match.</summary>
    public async Task DiscardAnim()
    {
        // ShowBonus writes on the same label, so the text has to be set again.
        _verdictText.LocText = "duel.noMatch";
        // A match that lost to a better one fades without the words, and so does a lone card whose
        // skill has already counted.
        _verdict.Active = Model is { Matches: false, AlwaysCounts: false };
        Card.Frame.Colour = Palette.Chalk;
        await this.Animate(FadeSeconds, share =>
        {
            _card.Brightness = float.Lerp(1, DisabledBrightness, share);
            _verdict.Scaled(Ease.Spring(share));
        });
        await this.Stand(FadedStands);
    }

    /// <summary>Says on the kept card what the matches that have left add to it.</summary>
    public void ShowBonus(int bonus)
    {
        // The text takes two numbers: a bonus of 2 passes 3 and 2.
        _verdictText.LocText = new("duel.bonus", bonus + 1, bonus);
        _verdict.Active = true;
        this.Animate(0.15f, share => _verdict.Scaled(Ease.Spring(share))).RunOn();
    }

    void Initialise(ITooltipService? tooltipService) => _tooltipService = tooltipService;

    /// <summary>The stands are on the player's side.</summary>
    void PlayVerdict(AttackFlippedCardModel flip)
    {
        this.PostSound((flip.IsPlayer, flip.Matches) switch
        {
            (true, true) => AudioIds.EVENTS.UI_ATTACKFLIP_PLAYER_WIN,
            (true, false) => AudioIds.EVENTS.UI_ATTACKFLIP_PLAYER_LOSE,
            (false, true) => AudioIds.EVENTS.UI_ATTACKFLIP_OPP_WIN,
            (false, false) => AudioIds.EVENTS.UI_ATTACKFLIP_OPP_LOSE,
        });
        // Equal is good news for the player: he matches, or the opponent misses.
        this.PostSound(flip.IsPlayer == flip.Matches ? AudioIds.EVENTS.CWD_ATTACKFLIP_WIN : AudioIds.EVENTS.CWD_ATTACKFLIP_LOSE);
    }

    async Task HighlightSkills(AttackFlippedCardModel flip)
    {
        // Dims the icons whose skill is not among the matching ones, before the frame or the total
        // changes.
        ShowSkills(flip.MatchingSkills.Contains);
        if (!flip.Matches)
        {
            await Card.HighlightSkills(false, Enum.GetValues<SkillType>());
            return;
        }
        Card.Frame.Colour = Palette.Lamp;
        // The one place where a lone card under the penalty adds its skill. AlwaysCounts is false
        // for such a card, so TransitionToModel has not added it already.
        if (flip is { SkillFlipNoMatchPenalty: true, IsPartOfMultiFlip: false })
            await _attackingCard.IncrementAttackTotal(flip.Skill);
        await Card.HighlightSkills(true, flip.MatchingSkills);
    }

    void ShowSkills(Func<SkillType, bool> isLit)
    {
        // The layer is fetched or added once per icon, so repeated calls only change its alpha.
        foreach (var icon in Card.SkillTypes.ActiveViewModels)
            icon.Object.GetOrAdd<Layer>().Alpha = isLit(icon.Model!.Type) ? 1 : 0.35f;
    }

    async Task ExplainMatch(bool isPlayer)
    {
        if (isPlayer)
        {
            // Above the card the bubble would hide his number, and below it the skills of his team.
            await _tooltipService.Explain("playerMatchBonus");
            return;
        }
        await _tooltipService.Explain("flippedSkillMatched", Card.SkillTypeTransform, side: TooltipPositioningType.Below);
        await _tooltipService.Explain("opponentMatchBonus", Card, side: TooltipPositioningType.Below);
    }
}
