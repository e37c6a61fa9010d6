/*
 * Draws the head of the page for a promotion or a relegation. Show picks colours, arrow and words
 * from the model, while OnEnable starts a glide from 0 to 1 that drives Open, which widens the
 * rings and scales the disc. The week is no part of the model: the screen sets it through its own
 * property.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Competition;

namespace Fieldmark.Game.Frontend.Competition.Leaderboard;

/// <summary>For whoever goes up or down when a week ends: the head of the page, with rings that open around an arrow.</summary>
public sealed class LeaderboardBannerViewModel : ModelView<LeaderboardBannerModel>
{
    public const float Height = 340;

    /// <summary>The last two are bright, and leave the words to the darker ones.</summary>
    static readonly float[] Radii = [930, 620, 480, 350, 240, 150];

    /// <summary>
    /// Paired with Radii by index, as Reds is. All three need the same length, and Open counts on
    /// that of Greens.
    /// </summary>
    static readonly SKColor[] Greens =
        [new(0xff0a4a40), new(0xff0d5b4c), new(0xff12806a), new(0xff1fa37f), new(0xff37cf9b), new(0xff8fe9c6)];
    static readonly SKColor[] Reds = [new(0xff46102b), new(0xff5c1430), new(0xff8a1f33), new(0xffca3d34), new(0xffe84e35), new(0xffff8a6b)];

    readonly Rings _rings = new() { Centre = new Vector2(900, Height / 2) };
    readonly Label _week = Text("", Letters.Condensed(38));
    readonly Label _bannerText = Text("", Letters.Dela(104)), _league = Text("", Letters.Figures(58, Palette.Ink));
    readonly Shape _arrow = Icon("arrow-fat-up", 140);
    readonly SceneObject _disc, _nextLeague;
    readonly Glide _opened;

    public LeaderboardBannerViewModel()
    {
        (_week.Wrap, _bannerText.Wrap, _bannerText.SmallestScale) = (false, false, 0.7f);
        // Shares the centre of the rings: 797 + 103 is 900, and 67 + 103 is 170, half of Height.
        // Move both together.
        _disc = new Box { Colour = Palette.Ink, Radius = 103 }.At(797, 67, 206, 206).Children(_arrow.Centred(140, 140));
        var chip = new Row { Padding = new Insets(24, 10) }.And(new Box { Colour = Palette.Lamp, Radius = 22 }).Children(_league);
        _nextLeague = SideBySide(18, Text("cup.playIn", Letters.Condensed(42)), chip).At(42, 232, 700, 78);
        _opened = new Glide(this, Open);
        this.And(new Mask()).Children(_rings, _disc, _week.At(42, 36, 700, 50), _bannerText.At(38, 92, 616, 124), _nextLeague);
    }

    /// <summary>Which week it was.</summary>
    public LocTextData Week
    {
        set => _week.LocText = value;
    }

    protected override void OnEnable()
    {
        _opened.Set(0);
        _opened.To(1, 0.7f, Ease.Linear).RunOn();
        if (Model?.PromotionState == PromotionState.Promotion)
            this.PostSound(AudioIds.EVENTS.UI_ATTACKFINAL_WIN);
    }

    protected override void Show(LeaderboardBannerModel model)
    {
        // Whatever is not a promotion is drawn as a relegation, so the owner has to hide the
        // banner for None.
        var isUp = model.PromotionState == PromotionState.Promotion;
        _rings.Discs = [.. (isUp ? Greens : Reds).Select((ring, index) => (Radii[index], ring))];
        (_arrow.Path, _arrow.Colour) = isUp ? (Icons.Path("arrow-fat-up"), Palette.Go) : (Icons.Path("arrow-fat-down"), Palette.Error);
        _bannerText.LocText = isUp ? "cup.outcome.promoted" : "cup.outcome.relegated";
        _league.LocText = new("nameplate.league", model.LeagueNumber);
        _nextLeague.Active = model.LeagueNumber > 0;
    }

    void Open(float opened)
    {
        // Counts in rings: half way through, 0.5 * 6 opens three of them. The disc runs twice as
        // fast and has its full size by then.
        _rings.Opened = opened * Greens.Length;
        _disc.Scaled(Ease.Spring(Math.Min(1, 2 * opened)));
    }
}
