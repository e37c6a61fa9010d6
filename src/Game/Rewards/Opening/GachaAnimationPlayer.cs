using Fieldmark.Art;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Game.Rewards.Card;
using static Fieldmark.Game.Rewards.Opening.GachaRewardAnimationSettings;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>
/// Reveals a card. While it still shows its back the room takes the colours of its tier, and a ring opens for each of its tiers, to a
/// rising note. Only when no more come is it turned over.
/// </summary>
public sealed class GachaAnimationPlayer : Component
{
    /// <summary>Seconds between the rising notes, and from the last one to the thud with which the card is turned.</summary>
    const float NoteGap = 0.095f, BeforeThud = 0.1f;

    const float CloseSeconds = 0.16f, FirstRingSeconds = 0.12f, RingSeconds = 0.06f, HalfTurnSeconds = 0.12f, SettleSeconds = 0.24f;

    /// <summary>Seconds for which even the fastest finger has to look at a card.</summary>
    const float LookSeconds = 0.4f;

    /// <summary>The rings behind a closed pack. They are the room's own: bright ones belong to the cards.</summary>
    const int PackRings = 3;

    readonly Room _room = new();
    readonly RevealRings _rings = new();
    readonly TierPips _pips = new();
    readonly Label _title = Plain("", Letters.Dela(96), TextAlign.Centre);
    readonly SimpleLensFlare _flare = new(bokehAmount: 6) { Light = new Vector2(850, 450) };
    readonly SceneObject _paperStrips = new PaperStrips(90) { IsShower = true }.Hidden();
    readonly SideLight _sides = new();
    readonly Glide _opened, _rays, _flash, _titleShown;
    float _flareBrightness;

    public GachaAnimationPlayer()
    {
        _title.Wrap = false;
        var cover = _rings.With(new StageCover { Enabled = false });
        _opened = new Glide(this, opened =>
            (_rings.Opened, cover.Enabled, _sides.Shown) = (opened, opened >= RevealRings.Count, opened / RevealRings.Count));
        _rays = new Glide(this, rays => _rings.Rays = rays);
        _flash = new Glide(this, part => _flare.Brightness = part < 1 ? MathF.Sin(part * MathF.PI) * _flareBrightness : 0);
        _titleShown = new Glide(this, shown => _title.Scaled(shown).Object.Active = shown > 0);
        this.And(_sides).Children(_room, _rings, _paperStrips, _title.At(40, 64, 1000, 124).Hidden(), _pips.At(40, 196, 1000, 60));
    }

    /// <summary>What of the effects belongs in front of the cards.</summary>
    public SceneObject Foreground => _flare;

    /// <summary>Ends when the card lies face up.</summary>
    /// <param name="turned">Called as soon as its face can be seen.</param>
    public async Task Animate(GachaCardViewModel card, NextAnimationTrigger trigger, CancellationToken hurry, Action? turned = null)
    {
        var model = card.Model!;
        var settings = Of(model.Data);
        Runtime.Sounds.SetParameter(AudioIds.GAME_PARAMETERS.ITEMTIER, (int)model.Data.Tier);
        trigger.Ignore(settings.MinDuration);
        var room = PlayBackground(settings.MovementCurve, settings.BackgroundColour, settings.VignetteColour, trigger, hurry);
        await CloseRings(trigger, hurry);
        await trigger.Until(() => card.HasPicture);

        var rings = Math.Clamp((int)model.Data.Tier, 1, RevealRings.Count);
        await trigger.Play(FirstRingSeconds, part => Count(model.Data, part), hurry);
        if (rings > 1)
        {
            this.PostSound("CARD_RISING");
            var seconds = (rings - 1) * NoteGap + BeforeThud - HalfTurnSeconds;
            await trigger.Play(seconds, part =>
            {
                var counted = float.Lerp(1, rings, part);
                Count(model.Data, counted);
                card.Strain(counted / RevealRings.Count);
            }, hurry);
        }

        await room;
        await trigger.Play(HalfTurnSeconds, part => card.Turn = Ease.In(part) / 2, hurry);
        this.PostSound(AudioIds.EVENTS.UI_GACHA_CARD_SLAM);
        trigger.Ignore(LookSeconds);
        PlayCardRevealVfx(model, settings);
        turned?.Invoke();
        await trigger.Play(SettleSeconds, part =>
        {
            card.Turn = 0.5f + Ease.Out(part) / 2;
            card.Strain((1 - Ease.Spring(part)) * rings / RevealRings.Count);
        }, hurry);
    }

    /// <summary>Gives the room its own colours back, and closes the rings.</summary>
    public Task AnimateResetAnimation(GachaRewardAnimationSettings settings, NextAnimationTrigger trigger, CancellationToken hurry)
    {
        return Task.WhenAll(
            CloseRings(trigger, hurry),
            PlayBackground(settings.MovementCurve, BaseSettings.BackgroundColour, BaseSettings.VignetteColour, trigger, hurry));
    }

    /// <summary>Lets the room take other colours.</summary>
    public Task PlayBackground(
        EasingUtils.CurveParams movementCurve, SKColor backgroundColour, SKColor vignetteColour, NextAnimationTrigger trigger,
        CancellationToken hurry)
    {
        var (background, vignette) = (_room.Colour, _room.Vignette);
        return trigger.Play(movementCurve.Time, part =>
        {
            var way = Math.Clamp(movementCurve.At(part), 0, 1);
            (_room.Colour, _room.Vignette) = (Inks.Mix(background, backgroundColour, way), Inks.Mix(vignette, vignetteColour, way));
        }, hurry);
    }

    /// <summary>Takes away what a reveal has brought with it. The room keeps its colours.</summary>
    public void RemoveVfx()
    {
        _rays.Set(0);
        _flash.Set(0);
        _titleShown.Set(0);
        _pips.Count = 0;
        _paperStrips.Active = false;
    }

    /// <summary>The stage as it is before the first reward.</summary>
    public void ResetAnimation()
    {
        RemoveVfx();
        _opened.Set(0);
        (_room.Colour, _room.Vignette) = (BaseSettings.BackgroundColour, BaseSettings.VignetteColour);
    }

    public void ShowPack(LocTextData name)
    {
        _rings.Colours = Inks.Steps(Palette.Ground, Palette.Raised, PackRings + 2);
        _sides.Colour = Palette.Raised;
        _opened.To(PackRings, 0.45f, delay: 0.15f).RunOn();
        ShowTitle(name);
    }

    /// <summary>The pack tears: all its rings spring open.</summary>
    public void Burst(float delay)
    {
        _opened.To(RevealRings.Count, 0.4f, delay: delay).RunOn();
        _rays.To(0.6f, 0.9f, delay: delay).RunOn();
    }

    Task CloseRings(NextAnimationTrigger trigger, CancellationToken hurry)
    {
        var opened = _opened.Value;
        RemoveVfx();
        return trigger.Play(CloseSeconds, part => _opened.Set(opened * (1 - part)), hurry);
    }

    void ShowTitle(LocTextData title)
    {
        _title.LocText = title;
        _titleShown.To(1, 0.25f, Ease.Spring).RunOn();
    }

    void Count(SingleRewardData reward, float rings)
    {
        var reached = (CardTier)Math.Max(1, (int)MathF.Ceiling(rings));
        var settings = reward.CardData == null
            ? Of(reward)
            : CardTierToGachaAnimationSettings.GetDataForId(reached);
        Paint(settings, reward);
        _opened.Set(rings);
        _pips.Count = reward.CardData == null ? 0 : rings;
    }

    void Paint(GachaRewardAnimationSettings settings, SingleRewardData reward)
    {
        _rings.Colours = settings.RingColours ?? ShadesOf(Club.Of(reward.CardData?.Club).Stock);
        _sides.Colour = _rings.Colours[2];
    }

    /// <summary>Warm colours come out of a plum, and cool ones out of the deep blue.</summary>
    static SKColor[] ShadesOf(SKColor colour) =>
        Inks.StepsOfHue((colour.Hue is > 70 and < 290 ? ColourRun.Sea : ColourRun.Rose)[0], colour, RevealRings.Count);

    void PlayCardRevealVfx(GachaCardModel card, GachaRewardAnimationSettings settings)
    {
        Paint(settings, card.Data);
        _opened.To(RevealRings.Count, (RevealRings.Count - _opened.Value) * RingSeconds, Ease.Linear).RunOn();
        if (settings.VisualEffects is { } effects)
        {
            _rays.To(effects.Rays, 0.9f).RunOn();
            _flareBrightness = effects.Flare;
            if (effects.Flare > 0)
                this.PostSound(AudioIds.EVENTS.VFX_CAMERAFLASH);
            _flash.To(1, 0.8f, delay: 0.1f).RunOn();
            _paperStrips.Active = effects.HasPaperStrips;
        }
        if (card.TierName is { } tier)
            ShowTitle(tier);
    }
}
