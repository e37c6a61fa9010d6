/*
 * Gives the academy's hints at three points of a duel: after the skills are gathered, once both
 * cards stand, and before the result is shown. Each method picks its hints from Tooltip or
 * TooltipRework, of which the model sets at most one, and the duel waits until they are done.
 * Without a matching stage the methods finish without a word.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Match.Duel;

// What the academy says during its duels.
public sealed partial class AttackScreenViewModel
{
    ITooltipService? _tooltipService;

    SceneObject StatTotalTransform => _player.Card.TotalTransform;

    void Initialise(ITooltipService? tooltipService) => _tooltipService = tooltipService;

    async Task ExplainGathering(AttackScreenModel model, PitchCardViewModel? ownCard)
    {
        if (model.Tooltip != AttackScreenModel.TooltipType.FirstAttack)
            return;
        // With none of the player's cards on the pitch this hint is left out, and the next one
        // still comes.
        if (ownCard != null)
            await _tooltipService.Explain("cardSkill", ownCard.SkillTypeTransform, "skill_icon_info");
        await _tooltipService.Explain("iconGather", _player.Skills.IconsTransform);
    }

    async Task ExplainDuel(AttackScreenModel model)
    {
        if (model.Tooltip == AttackScreenModel.TooltipType.FirstAttack)
        {
            await _tooltipService.Explain("statTotal", StatTotalTransform);
            await _tooltipService.Explain("totalResult");
            await _tooltipService.Explain("skillFlipIntro", eventParam: "skill_flip_info");
        }
        if (model.TooltipRework != AttackScreenModel.TooltipReworkType.FirstAttack)
            return;

        await _tooltipService.Explain("intro");
        // Each call checks the role of its card, so the two totals are marked only when the player
        // attacks. When the opponent does, both calls mark nothing.
        _player.Card.HighlightAttackStat(true);
        _opponent.Card.HighlightDefenceStat(true);
        // Two hints speak of both totals, so they point at neither.
        SceneObject[] totals = [StatTotalTransform, _opponent.Card.TotalTransform];
        await _tooltipService.Explain("totals", eventParam: "stat_info", bright: totals);
        _player.Card.HighlightAttackStat(false);
        _opponent.Card.HighlightDefenceStat(false);
        await _tooltipService.Explain("skillTypes", eventParam: "skill_icon_info", bright: totals);
        // Not awaited, so the skills light up while the next hint is already on its way.
        BothSides(static side => side.Card.Card.HighlightSkills(true, Enum.GetValues<SkillType>()).RunOn());
        await _tooltipService.Explain("skillTypesIcon", _player.Card.Card.SkillTypeTransform);
        BothSides(static side => side.Skills.Pulse(Enum.GetValues<SkillType>()).RunOn());
        await _tooltipService.Explain("skillTypesOnPitch", _player.Skills.IconsTransform);
    }

    async Task ExplainResult(AttackScreenModel model)
    {
        // This hint comes whoever wins. The stage has no entry in the switch below, so nothing
        // follows it.
        if (model.Tooltip == AttackScreenModel.TooltipType.Shotblocker)
            await _tooltipService.Explain("shotblocker");
        var (hint, eventParam) = (model.Tooltip, model.TooltipRework) switch
        {
            (AttackScreenModel.TooltipType.FirstAttack, _) => ("playerWin", "win_flip_info"),
            (_, AttackScreenModel.TooltipReworkType.FirstAttack) => ("firstWin", "win_flip_info"),
            (_, AttackScreenModel.TooltipReworkType.SecondAttack) => ("secondWin", ""),
            (_, AttackScreenModel.TooltipReworkType.FirstAttack3rdMatch) => ("thirdMatchWin", ""),
            (_, AttackScreenModel.TooltipReworkType.SecondAttack3rdMatch) => ("thirdMatchSecondWin", ""),
            _ => (null, ""),
        };
        // The remaining hints are about winning and are left out after a draw or a defeat.
        if (model.PlayerWon == true && hint != null)
            await _tooltipService.Explain(hint, StatTotalTransform, eventParam);
    }
}
