namespace Fieldmark.Game.Match.Hud;

/// <summary>Says why the player has to discard. It passes below the place where he will drop the card.</summary>
public sealed class DiscardingBannerViewModel() : BannerViewModel<DiscardingBannerModel>(
    new AnimatedBanner(centreY: 1060, height: 200) { Mode = AnimatedBanner.PlayMode.Reset, WaitTime = 1.4f, GivesWay = true })
{
    protected override void Layout(DiscardingBannerModel model)
    {
        Banner.SetBannerType(AnimatedBanner.BannerType.Action, isPlayer: true);
        var amount = new LocTextData("hud.discarding.amount", model.DiscardAmount);
        Banner.Ribbon.Announce(null, new("hud.discarding.title", model.MaxHandSize), amount);
    }
}
