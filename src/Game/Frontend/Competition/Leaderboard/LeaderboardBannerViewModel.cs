using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Competition;

namespace Fieldmark.Game.Frontend.Competition.Leaderboard;

/// <summary>The head of an ended week: rings open around an arrow that says where the player goes.</summary>
public sealed class LeaderboardBannerViewModel : ModelView<LeaderboardBannerModel>
{
    static readonly SKColor[] Greens = [new(0xff0d5b4c), new(0xff12806a), new(0xff1fa37f), new(0xff37cf9b), new(0xff8fe9c6)];
    static readonly SKColor[] Reds = [new(0xff5c1430), new(0xff8a1f33), new(0xffca3d34), new(0xffe84e35), new(0xffff8a6b)];
    static readonly SKColor[] Violets = Inks.Steps(Palette.Panel, new(0xff8f6cab), 5);

    readonly Rings _rings = new() { Centre = new Vector2(880, 30) };
    readonly Label _bannerText = Text("", Letters.Dela(104)), _league = Text("", Letters.Figures(58, Palette.Ink));
    readonly Label _lead = Text("", Letters.Condensed(42));
    readonly Shape _arrow = Icon("arrow-fat-up", 160);
    readonly SceneObject _disc, _nextLeague;
    readonly Glide _opened;

    public LeaderboardBannerViewModel()
    {
        _bannerText.Wrap = false;
        _bannerText.SmallestScale = 0.7f;
        _disc = new Box { Colour = Palette.Ink, Radius = 120 }.At(780, 70, 240, 240).Children(_arrow.Centred(160, 160));
        var chip = new Row { Padding = new Insets(24, 10) }.And(new Box { Colour = Palette.Lamp, Radius = 22 }).Children(_league);
        _nextLeague = SideBySide(18, _lead, chip).At(42, 232, 700, 78);
        _opened = new Glide(this, Open);
        this.And(new Mask()).Children(_rings, _disc, Week.At(42, 46, 700, 50), _bannerText.At(38, 104, 720, 120), _nextLeague);
    }

    /// <summary>Names the week that has ended.</summary>
    public Label Week { get; } = Text("", Letters.Condensed(38));

    protected override void OnEnable()
    {
        _opened.Set(0);
        _ = _opened.To(1, 0.7f, Ease.Linear);
        if (Model?.PromotionState == PromotionState.Promotion)
            this.PostSound(AudioIds.EVENTS.UI_ATTACKFINAL_WIN);
    }

    protected override void Show(LeaderboardBannerModel model)
    {
        var (outcome, icon, colours, colour) = model.PromotionState switch
        {
            PromotionState.Promotion => ("promoted", "arrow-fat-up", Greens, Palette.Go),
            PromotionState.Relegation => ("relegated", "arrow-fat-down", Reds, Palette.Error),
            _ => ("stayed", "flag-checkered", Violets, Palette.Chalk),
        };
        _rings.Discs = [.. colours.Select((ring, index) => (740f - 135 * index, ring))];
        (_arrow.Path, _arrow.Colour) = (Icons.Path(icon), colour);
        _bannerText.LocText = $"cup.outcome.{outcome}";
        _lead.LocText = model.PromotionState == PromotionState.None ? "cup.stayIn" : "cup.playIn";
        _league.LocText = new("nameplate.league", model.LeagueNumber);
        _nextLeague.Active = model.LeagueNumber > 0;
    }

    void Open(float opened)
    {
        _rings.Opened = opened * Greens.Length;
        _disc.Scaled(Ease.Spring(Math.Min(1, 2 * opened)));
    }
}
