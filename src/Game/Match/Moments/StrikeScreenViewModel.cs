/*
 * Plays the moment in which a team earns a strike. TransitionToModel lays out the texts and
 * colours, lets referee, card and ribbon enter together, holds them, and then sends the card to
 * the team's panel while the rest withdraws. Enter and Leave are the two halves of that movement
 * and share ShowReferee, which ties the shade, the rings and the referee to one share. Assigning
 * Model at the end hides the screen again.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Engine.Sound;
using Fieldmark.Game.Match.Duel;
using Fieldmark.Game.Match.Hud;

namespace Fieldmark.Game.Match.Moments;

/// <summary>The referee shows a card, which then flies to the panel of the team that earned it.</summary>
public sealed class StrikeScreenViewModel : Component, IAnimatedViewModel<StrikeScreenModel?>
{
    public static readonly SKColor FinalStrikeColour = new(0xffe0314f);

    const float EntrySeconds = 0.45f, WaitTime = 1.3f, ExitSeconds = 0.5f, ExitScale = 0.16f, CardAngle = 9;
    const float RibbonY = 1236;

    /// <summary>
    /// The card appears here, the glow is centred here and the flight starts here, so the three
    /// stay together if it moves.
    /// </summary>
    static readonly Vector2 InHand = new(739, 407);
    static readonly SKColor[] RingColours = [new(0xff51306b), new(0xff6e4a8a), new(0xff8f6cab), new(0xffb79bcb)];

    readonly Box _shade = new() { Colour = SKColors.Black };
    readonly Rings _rings = RingsAround(new Vector2(540, 700), 548, 260, RingColours);
    readonly Rings _strikeGlowImage = new() { Centre = InHand };
    readonly Box _card = new Box { Radius = 18, Shadow = new Shadow(-6, 8, 0, Palette.Shadow) }.Sized(164, 232);
    readonly LargeFootballer _referee = new LargeFootballer(new Vector2(500, 670), 1.5f).At(0, 400, Stage.Width, RibbonY - 400);
    readonly AnimatedBanner _banner = new(RibbonY, 284);
    readonly SceneObject _root;
    StrikeScreenModel? _model;

    public StrikeScreenViewModel()
    {
        // The referee is drawn without a card of his own, because _card is a separate box that has
        // to fly off.
        _referee.Show(Footballer.Referee with { ShownCard = null });
        _banner.Ribbon.Below.Tall(52).Style = Letters.Bold(44, Palette.Ink);
        _root = new SceneObject("Strike", _shade, _rings, _strikeGlowImage, _card, _referee, _banner).Blocking().Hidden();
        this.Children(_root);
    }

    public SceneObject? PlayerStrikeLocation { get; init; }

    public SceneObject? OpponentStrikeLocation { get; init; }

    public StrikeScreenModel? Model
    {
        get => _model;
        set
        {
            _model = value;
            if (value != null)
                _root.Active = false;
        }
    }

    public async Task TransitionToModel(StrikeScreenModel? newModel)
    {
        if (newModel == null)
            return;
        if (newModel.StrikeEarned)
        {
            Layout(newModel);
            _root.Active = true;
            PlayStrikeAudio(newModel.NumStrikes);
            // Both run at once, and the hold starts only when the slower one is done.
            await Task.WhenAll(this.Animate(EntrySeconds, Enter), _banner.Show());
            await this.Stand(WaitTime);
            var panel = newModel.Player ? PlayerStrikeLocation : OpponentStrikeLocation;
            // Without a panel the target is the hand itself, so the card turns and shrinks on the
            // spot.
            var target = panel == null ? InHand : Object.FromStage(panel.StageMiddle);
            await Task.WhenAll(this.Animate(ExitSeconds, share => Leave(share, target)), HideBanner());
            this.PostSound(AudioIds.EVENTS.UI_CARD_LAND);
        }
        // Goes through the property, whose setter switches _root off. A model without a strike
        // takes only this step.
        Model = newModel;
    }

    /// <summary>
    /// The sound goes by the count and not by the limit: a final strike at a limit of 2 still plays
    /// the second card's sound. Counts other than 1 to 3 give null.
    /// </summary>
    public void PlayStrikeAudio(int numStrikes) => this.PostSound(numStrikes switch
    {
        1 => AudioIds.EVENTS.UI_GAME_YELLOWCARD1,
        2 => AudioIds.EVENTS.UI_GAME_YELLOWCARD2,
        3 => AudioIds.EVENTS.UI_GAME_REDCARD,
        _ => (SoundId?)null,
    });

    /// <summary>The referee sinks behind the ribbon, so that goes last.</summary>
    async Task HideBanner()
    {
        // Leave has the referee down by half of its time, so the ribbon covers him for those 0.25
        // seconds.
        await this.Wait(ExitSeconds / 2);
        await this.Finish(_banner.Hide());
    }

    void Layout(StrikeScreenModel strike)
    {
        // The final strike is tested first: at a limit of 2 the second strike is titled as the
        // last, not as the second. At a limit of 4 the third is just another.
        var title = strike switch
        {
            { IsFinal: true } => "strike.last",
            { NumStrikes: 1 } => "strike.first",
            { NumStrikes: 2 } => "strike.second",
            _ => "strike.another",
        };
        var values = new Dictionary<string, object?>
        {
            ["NumStrikes"] = strike.NumStrikes, ["MaxStrikes"] = strike.MaxStrikes, ["Player"] = strike.Player, ["Name"] = strike.Name,
        };
        _banner.SetBannerType(AnimatedBanner.BannerType.Warning, true);
        var reason = strike.IsFoul ? "strike.foul" : "strike.timeUp";
        _banner.Ribbon.Announce(reason, title, new LocTextData(strike.IsFinal ? "strike.final" : "strike.count", values));
        _card.Colour = strike.IsFinal ? FinalStrikeColour : Palette.Lamp;
        _strikeGlowImage.Discs = [(206, _card.Colour.WithAlpha(70)), (166, _card.Colour.WithAlpha(110))];
    }

    /// <summary>The referee rises, and the card springs from his hand when he stands.</summary>
    void Enter(float share)
    {
        ShowReferee(Ease.Out(Math.Min(1, share / 0.6f)));
        // The card starts at 0.55 of the entry, just before the referee is fully up at 0.6.
        // Dividing by 0.45 stretches what is left to a full 0 to 1.
        var shown = Ease.Spring(Math.Max(0, share - 0.55f) / 0.45f);
        _card.Moved(InHand.X, InHand.Y).Turned(CardAngle).Scaled(shown);
        _strikeGlowImage.Growth = shown;
    }

    void Leave(float share, Vector2 target)
    {
        var flown = Ease.InOut(share);
        // Doubling the share brings the referee and the glow to nothing halfway, while the card
        // flies for the whole time.
        ShowReferee(1 - Ease.In(Math.Min(1, 2 * share)));
        _strikeGlowImage.Growth = 1 - Ease.In(Math.Min(1, 2 * share));
        // From 9 to -360 degrees is a little over one full turn, and it leaves the card upright as
        // it lands.
        _card.Turned(float.Lerp(CardAngle, -360, flown)).Scaled(float.Lerp(1, ExitScale, flown));
        _card.Object.Position = Vector2.Lerp(InHand, target, flown);
    }

    void ShowReferee(float share)
    {
        _shade.Alpha = 0.7f * share;
        // There are four rings, so at half the share two of them are open.
        _rings.Opened = RingColours.Length * share;
        _referee.Rise(share);
    }
}
