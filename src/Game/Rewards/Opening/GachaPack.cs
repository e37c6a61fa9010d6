using Fieldmark.Art;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>A pack that shakes, loses its upper strip, and is turned upside down so that its cards fall out.</summary>
sealed class GachaPack : Component
{
    public const float OpenSeconds = 1;
    const float Width = 600, Height = 750, ShakenAt = 0.32f, TornAt = 0.66f, EmptiedAt = 0.85f;

    public static readonly Pose Waiting = new(540, -420, 1, 8);

    public static readonly Pose Presentation = new(540, 880, 1, -3);

    /// <summary>Where it is held while it is emptied.</summary>
    public static readonly Pose Tipped = new(540, 720, 0.9f, 176);

    public static readonly Pose Gone = Tipped with { Y = -480, Angle = 200 };

    readonly DownloadedTexture _closed = new();
    readonly BakedGraphic _body, _strip;
    Art.Pack _design = Art.Pack.Of("");
    PackPart _state;

    public GachaPack()
    {
        _body = new BakedGraphic((canvas, _) => Draw(canvas, _state == PackPart.Emptied ? _state : PackPart.Torn));
        _strip = new BakedGraphic((canvas, _) => Draw(canvas, PackPart.Strip));
        this.Sized(Width, Height).Children(_body, _strip.At(0, 0, Width, Height / 6).Around(1, 0.6f), _closed);
    }

    /// <summary>Shows this pack, closed.</summary>
    public void Show(string packId)
    {
        _design = Art.Pack.Of(packId);
        _closed.SetAsset(packId, AssetType.Pack);
        _body.Renew();
        _strip.Renew();
        _state = PackPart.Closed;
        Tear(0);
    }

    /// <summary>Shows a moment of its opening, from 0 to 1.</summary>
    public void Open(float part)
    {
        var shaken = Math.Min(1, part / ShakenAt);
        var shake = MathF.Sin(shaken * 6 * MathF.PI) * 5 * MathF.Sin(shaken * MathF.PI);
        var pose = Presentation.Towards(Tipped, Ease.InOut(Math.Max(0, (part - TornAt) / (1 - TornAt))));
        (pose with { Angle = pose.Angle + shake }).Put(Object);
        Tear(Math.Clamp((part - ShakenAt) / (TornAt - ShakenAt), 0, 1));

        // The cards that peep out go in the middle of the turn, where nobody sees it: from then on the real ones fall out.
        var state = part > EmptiedAt ? PackPart.Emptied : part > ShakenAt ? PackPart.Torn : PackPart.Closed;
        if (state == PackPart.Emptied && _state != state)
            _body.Renew();
        _state = state;
    }

    /// <summary>Until the backend's picture has come, the two halves stand for the closed pack.</summary>
    protected override void LateUpdate()
    {
        var showsHalves = _state != PackPart.Closed || _closed.IsMissing;
        (_body.Enabled, _strip.Enabled, _closed.Image.Enabled) = (showsHalves, showsHalves, !showsHalves);
    }

    /// <summary>The strip first rises from its left end, hanging on at the right, and then flies off.</summary>
    void Tear(float part)
    {
        var flown = Ease.In(Math.Max(0, part - 0.45f) / 0.55f);
        _strip.Object.Active = part < 1;
        _strip.Object.Corner = new Vector2(900 * flown, -260 * flown);
        _strip.Turned(46 * part);
    }

    void Draw(SKCanvas canvas, PackPart part)
    {
        canvas.Scale(Width / Art.Pack.Width);
        _design.Draw(canvas, part);
    }
}
