using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Game.Match.Hud;

/// <summary>Says whose turn it is and what for, while the match goes on. It crosses the half of the side that waits.</summary>
public sealed class PhaseBannerViewModel() : BannerViewModel<PhaseBannerModel>(
    new AnimatedBanner(height: 230) { Mode = AnimatedBanner.PlayMode.WaitForLast, WaitTime = 0.9f, GivesWay = true })
{
    /// <summary>The name of a phase.</summary>
    public static LocalizedString TitleOf(GamePhase phase) => phase == GamePhase.Fast ? "hud.phase.fast" : "hud.phase.positioning";

    protected override void Layout(PhaseBannerModel model)
    {
        var side = model.IsPlayer ? "player" : "opponent";
        var purpose = model switch
        {
            { Phase: GamePhase.Fast } => "fastRule",
            { CanPlayGoalkeeper: true } => $"{side}.goalkeeper",
            { HasBall: true } => $"{side}.attack",
            _ => $"{side}.defence",
        };
        var rules = Values(("ActionLimit", model.ActionLimit));
        Banner.CentreY = model.IsPlayer ? AnimatedBanner.OpponentsHalf : AnimatedBanner.PlayersHalf;
        Banner.SetBannerType(AnimatedBanner.BannerType.Normal, model.IsPlayer);
        Banner.Ribbon.Announce(
            new LocTextData($"hud.phase.{side}.turn", model.PlayerName),
            TitleOf(model.Phase),
            new LocTextData($"hud.phase.{purpose}", rules));
    }
}
