/*
 * Covers a poster's picture while its mode is locked and drains the colours through the Tone it is
 * given. Open rattles the disc with one Glide, swaps the icon, then lets a second one drive Fade
 * from locked to gone. IsOpening is true meanwhile, so that the cup's poster neither hides the
 * lock nor answers clicks on it.
 */
namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>Lies on a poster that can't be played yet, takes its colours for as long as it is there, and says why.</summary>
public sealed class PosterLock : Component
{
    const float DiscSize = 180;

    readonly Tone _picture;
    readonly Layer _layer = new();
    readonly Box _disc = Disc("lock-key", DiscSize, Palette.Chalk, Palette.Ink);
    readonly Label _reason = Text("", Letters.Bold(42), TextAlign.Centre);
    readonly Glide _shake, _gone;

    public PosterLock(Tone picture)
    {
        _picture = picture;
        // Three full swings that grow and end upright: the angle is 0 at shake 0 and 1, -4 at 0.25
        // and 12 at 0.75.
        _shake = new Glide(this, shake => _disc.Object.Angle = 16 * shake * MathF.Sin(6 * MathF.PI * shake));
        _gone = new Glide(this, Fade);
        this.At(0, 0, 1016, 720).And(_layer).Children(
            _disc.Centred(DiscSize, DiscSize, y: 20),
            Pieces.Chip(Palette.Ink, 508, 500, 84, _reason).Around(0.5f, 0));
    }

    public LocTextData Reason
    {
        set => _reason.LocText = value;
    }

    public bool IsOpening { get; private set; }

    /// <summary>It rattles, springs open and gives the colours back. Afterwards it is hidden.</summary>
    public async Task Open()
    {
        (IsOpening, Object.Active) = (true, true);
        await _shake.To(1, 0.6f, Ease.Linear, delay: 0.5f);
        if (IsDestroyed)
            return;
        _disc.Colour = Palette.Lamp;
        _disc.Object.FindAll<Shape>().Single().Path = Art.Icons.Path("lock-key-open");
        this.PostSound(AudioIds.EVENTS.UI_GACHA_REWARD_COSMETIC);
        await _gone.To(1, 0.6f, Ease.InOut, delay: 0.25f);
        if (!IsDestroyed)
            (IsOpening, Object.Active) = (false, false);
    }

    protected override void OnEnable() => Fade(_gone.Value);

    /// <summary>
    /// The Tone belongs to the picture, which stays when the lock goes, so full colour must be
    /// handed back here.
    /// </summary>
    protected override void OnDisable() => (_picture.Saturation, _picture.Brightness) = (1, 1);

    /// <summary>
    /// Runs from 0, locked, to 1, gone: at 0.5 saturation is 0.5, brightness 0.8, the layer half
    /// clear and the disc 1.4 times its size.
    /// </summary>
    void Fade(float gone)
    {
        (_picture.Saturation, _picture.Brightness) = (gone, float.Lerp(0.6f, 1, gone));
        _layer.Alpha = 1 - gone;
        _disc.Scaled(1 + 0.8f * gone);
    }
}
