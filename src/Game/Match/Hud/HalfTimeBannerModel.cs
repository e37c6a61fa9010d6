using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Hud;

/// <summary>A part of the match begins.</summary>
public sealed record HalfTimeBannerModel(bool Show, HalfTimeType Type) : IBannerModel
{
    public HalfTimeBannerModel(GameModel game) : this(false, HalfTimeType.Invalid)
    {
        if (game.State.HalfTimeState is { } period && period.Id != game.LastState?.HalfTimeState?.Id)
            (Show, Type) = (period.Type != HalfTimeType.Invalid, period.Type);
    }
}
