using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Competition;

namespace Fieldmark.Game.Frontend.Competition.Leaderboard;

/// <summary>For whoever goes up or down when a week ends: rings open around an arrow that says where.</summary>
public sealed class LeaderboardBannerViewModel : ModelView<LeaderboardBannerModel>
{
    public const float Height = 250;

    static readonly SKColor[] Greens = [new(0xff0d5b4c), new(0xff12806a), new(0xff1fa37f), new(0xff37cf9b), new(0xff8fe9c6)];
    static readonly SKColor[] Reds = [new(0xff5c1430), new(0xff8a1f33), new(0xffca3d34), new(0xffe84e35), new(0xffff8a6b)];

    readonly Rings _rings = new() { Centre = new Vector2(900, Height / 2) };
    readonly Label _bannerText = Text("", Letters.Dela(104)), _league = Text("", Letters.Figures(58, Palette.Ink));
    readonly Shape _arrow = Icon("arrow-fat-up", 140);
    readonly SceneObject _disc, _nextLeague;
    readonly Glide _opened;

    public LeaderboardBannerViewModel()
    {
        _bannerText.Wrap = false;
        _bannerText.SmallestScale = 0.7f;
        _disc = new Box { Colour = Palette.Ink, Radius = 103 }.At(797, 22, 206, 206).Children(_arrow.Centred(140, 140));
        var chip = new Row { Padding = new Insets(24, 10) }.And(new Box { Colour = Palette.Lamp, Radius = 22 }).Children(_league);
        _nextLeague = SideBySide(18, Text("cup.playIn", Letters.Condensed(42)), chip).At(42, 148, 700, 78);
        _opened = new Glide(this, Open);
        this.And(new Mask()).Children(_rings, _disc, _bannerText.At(38, 20, 720, 120), _nextLeague);
    }

    protected override void OnEnable()
    {
        _opened.Set(0);
        _ = _opened.To(1, 0.7f, Ease.Linear);
        if (Model?.PromotionState == PromotionState.Promotion)
            this.PostSound(AudioIds.EVENTS.UI_ATTACKFINAL_WIN);
    }

    protected override void Show(LeaderboardBannerModel model)
    {
        var isUp = model.PromotionState == PromotionState.Promotion;
        _rings.Discs = [.. (isUp ? Greens : Reds).Select((ring, index) => (930f - 168 * index, ring))];
        (_arrow.Path, _arrow.Colour) = isUp ? (Icons.Path("arrow-fat-up"), Palette.Go) : (Icons.Path("arrow-fat-down"), Palette.Error);
        _bannerText.LocText = isUp ? "cup.outcome.promoted" : "cup.outcome.relegated";
        _league.LocText = new("nameplate.league", model.LeagueNumber);
        _nextLeague.Active = model.LeagueNumber > 0;
    }

    void Open(float opened)
    {
        _rings.Opened = opened * Greens.Length;
        _disc.Scaled(Ease.Spring(Math.Min(1, 2 * opened)));
    }
}
