/*
 * Writes on a ribbon why an attack was skipped; the base class has Layout called when the ribbon's
 * turn comes, for models whose Show is true.
 */
using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Game.Match.Hud;

/// <summary>Says why there is no duel, and what happens instead.</summary>
public sealed class AttackSkippedBannerViewModel() : BannerViewModel<AttackSkippedBannerModel>(
    new AnimatedBanner(centreY: 700, height: 224) { WaitTime = 1.2f, Shade = 0.25f, GivesWay = true })
{
    protected override void Layout(AttackSkippedBannerModel model)
    {
        // The word completes the text keys, as in hud.skipped.undefended.title. Invalid and
        // reasons not listed here share "other".
        var reason = model.AttackSkippedReason switch
        {
            AttackSkippedReason.Undefended => "undefended",
            AttackSkippedReason.AttackerExhausted => "exhausted",
            AttackSkippedReason.LooseBall => "looseBall",
            _ => "other",
        };
        Banner.SetBannerType(AnimatedBanner.BannerType.Normal);
        Banner.Ribbon.Announce(null, $"hud.skipped.{reason}.title", $"hud.skipped.{reason}.text");
    }
}
