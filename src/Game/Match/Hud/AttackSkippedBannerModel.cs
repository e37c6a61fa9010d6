/*
 * Reads from the match state whether an attack was skipped and why, and asks for the ribbon once
 * for each new banner id.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Hud;

/// <summary>A turn ends without a duel.</summary>
public sealed record AttackSkippedBannerModel(bool Show, AttackSkippedReason AttackSkippedReason) : IBannerModel
{
    public AttackSkippedBannerModel(GameModel game) : this(false, AttackSkippedReason.Invalid)
    {
        // Without such a banner, or if its payload gives null, Show stays false and the reason
        // Invalid.
        if (game.State.Banner is { Type: BannerType.AttackSkipped } banner
            && MatchJson.Read<AttackSkippedBannerPayload>(banner.Payload) is { } skipped)
            (Show, AttackSkippedReason) = (banner.Id != game.LastState?.Banner?.Id, skipped.Reason);
    }
}
