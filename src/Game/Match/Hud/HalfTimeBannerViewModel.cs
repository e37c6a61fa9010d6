/*
 * Turns a HalfTimeBannerModel into one announcement: Layout chooses a TypeData from the fixed ones
 * and passes its texts and wait to the banner and its whistle to the sound. The flags for a last
 * turn come before the period type, so they decide when both are there.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Engine.Sound;

namespace Fieldmark.Game.Match.Hud;

/// <summary>Announces the parts of a match, and the last turn before half-time and the end, with the referee's whistle.</summary>
public sealed class HalfTimeBannerViewModel() : BannerViewModel<HalfTimeBannerModel>(new AnimatedBanner { Shade = 0.38f, GivesWay = true })
{
    sealed record TypeData(LocalizedString Title, LocTextData? Subtitle, float WaitTime, SoundId Whistle);

    static readonly Dictionary<HalfTimeType, TypeData> Periods = new()
    {
        [HalfTimeType.FirstHalf] = new("hud.period.first", null, 0.8f, AudioIds.EVENTS.UI_GAME_START),
        [HalfTimeType.HalfTime] = new("hud.period.break", "hud.period.breakRule", 1.3f, "HALF_TIME"),
        [HalfTimeType.SecondHalf] = new("hud.period.second", null, 0.8f, AudioIds.EVENTS.UI_GAME_RESUME),
        [HalfTimeType.InjuryTime] = new("hud.period.extra", "hud.period.extraRule", 1.5f, AudioIds.EVENTS.UI_GAME_RESUME),
    };

    static readonly TypeData BeforeBreak = new("hud.period.breakNext", "hud.period.breakNextRule", 1.5f, AudioIds.EVENTS.UI_GAME_RESUME);
    static readonly TypeData LastTurn = new("hud.period.lastTurn", "hud.period.lastTurnRule", 1.5f, AudioIds.EVENTS.UI_GAME_RESUME);
    // Copies LastTurn, which has to stand above it, since static fields are initialised in the
    // order of the text.
    static readonly TypeData LastTurnOutOfReach = LastTurn with { Subtitle = "hud.period.outOfReach" };

    protected override void Layout(HalfTimeBannerModel model)
    {
        // Type is looked up only when both flags are false, and must then be a key of Periods:
        // Invalid is none, and the indexer throws.
        var period = model switch
        {
            { IsLastTurn: true } => model.CanScore ? LastTurn : LastTurnOutOfReach,
            { IsBeforeBreak: true } => BeforeBreak,
            _ => Periods[model.Type],
        };
        // Where there is no rule to say, the ribbon says whose ball it is.
        var ball = model.HasBall switch { true => "hud.period.ownBall", false => "hud.period.theirBall", null => default(LocTextData?) };
        Banner.SetBannerType(AnimatedBanner.BannerType.Normal, model.HasBall);
        Banner.Ribbon.Announce(null, period.Title, period.Subtitle ?? ball);
        // One banner serves all cases, so its wait is set again each time.
        Banner.OverrideWaitTime(period.WaitTime);
        this.PostSound(period.Whistle);
    }
}
