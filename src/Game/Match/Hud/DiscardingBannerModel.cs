/*
 * Reads the discard banner of the match state and keeps the hand limit, the amount and whether the
 * banner is new to this player.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Hud;

/// <summary>The player holds too many cards. The opponent's hand is his own affair.</summary>
public sealed record DiscardingBannerModel(bool Show, int MaxHandSize, int DiscardAmount) : IBannerModel
{
    public DiscardingBannerModel(GameModel game) : this(false, game.PlayerTeam.State.MaxHandSize, 0)
    {
        // Any mismatch leaves Show false and DiscardAmount 0, as the chained constructor set them.
        if (game.State.Banner is { Type: BannerType.Discard } banner
            && MatchJson.Read<DiscardBannerPayload>(banner.Payload) is { } discard && discard.Team == game.PlayerIndex)
            (Show, DiscardAmount) = (banner.Id != game.LastState?.Banner?.Id, discard.NumToDiscard);
    }
}
