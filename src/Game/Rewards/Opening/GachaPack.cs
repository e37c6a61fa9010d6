using Fieldmark.Art;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Game.Rewards.Opening;

/// <summary>A pack that shakes, loses its upper strip, and is turned upside down so that its cards fall out.</summary>
sealed class GachaPack : Component
{
    public const float OpenSeconds = 1, SecondsToTear = OpenSeconds * ShakenAt;
    const int Width = 600, Height = 750, StripHeight = Height / 6;
    const float ShakenAt = 0.32f, TornAt = 0.66f, EmptiedAt = 0.85f;

    public static readonly Pose Waiting = new(540, -480, 1.12f, 8);

    public static readonly Pose Presentation = new(540, 900, 1.12f, -3);

    /// <summary>Where it is held while it is emptied.</summary>
    public static readonly Pose Tipped = new(540, 540, 0.8f, 176);

    public static readonly Pose Gone = Tipped with { Y = -480, Angle = 200 };

    readonly DownloadedMaterialTexture _closed = new() { AppearsAtOnce = true };
    readonly RawImage _torn = new(), _emptied = new(), _strip = new();
    string? _packId;
    float _opened;

    public GachaPack() =>
        this.Sized(Width, Height).Children(_torn, _emptied, _strip.At(0, 0, Width, StripHeight).Around(1, 0.6f), _closed);

    /// <summary>Whether the pictures of its pieces are there.</summary>
    public bool CanBeTorn => _torn.Picture != null;

    /// <summary>Shows this pack, closed.</summary>
    public void Show(string packId)
    {
        _closed.SetAsset(packId, AssetType.Pack);
        Open(0);
        if (_packId != packId)
            DrawPieces(_packId = packId);
    }

    /// <summary>Shows a moment of its opening, from 0 to 1.</summary>
    public void Open(float part)
    {
        _opened = part;
        var shaken = Math.Min(1, part / ShakenAt);
        var shake = MathF.Sin(shaken * 6 * MathF.PI) * 5 * MathF.Sin(shaken * MathF.PI);
        var pose = Presentation.Towards(Tipped, Ease.InOut(Math.Max(0, (part - TornAt) / (1 - TornAt))));
        (pose with { Angle = pose.Angle + shake }).Put(Object);

        // The strip first rises from its left end, hanging on at the right, and then flies off.
        var torn = Math.Clamp((part - ShakenAt) / (TornAt - ShakenAt), 0, 1);
        var flown = Ease.In(Math.Max(0, torn - 0.45f) / 0.55f);
        _strip.Turned(46 * torn).Object.Corner = new Vector2(900 * flown, -260 * flown);
    }

    protected override void LateUpdate()
    {
        // Until the backend's picture has come, the pieces stand for the closed pack.
        var isInPieces = _opened > ShakenAt || _closed.IsMissing;
        _closed.Image.Enabled = !isInPieces;
        _strip.Enabled = isInPieces && _opened < TornAt;
        // The cards that peep out go in the middle of the turn, where nobody sees it: from then on the real ones fall out.
        _emptied.Enabled = _opened > EmptiedAt;
        _torn.Enabled = isInPieces && !_emptied.Enabled;
    }

    protected override void OnDestroy() => SetPieces([null, null, null]);

    static SKImage Draw(Pack design, PackPart part, int height = Height)
    {
        using var surface = Runtime.CreateSurface(new SKSizeI(Width, height));
        surface.Canvas.Scale(Width / Pack.Width);
        design.Draw(surface.Canvas, part);
        return surface.Snapshot();
    }

    /// <summary>Beside the game: on its thread the pack would stutter just when it tears.</summary>
    async void DrawPieces(string packId)
    {
        SetPieces([null, null, null]);
        var design = Pack.Of(packId);
        var pieces = await Task.Run(() =>
            new[] { Draw(design, PackPart.Torn), Draw(design, PackPart.Emptied), Draw(design, PackPart.Strip, StripHeight) });
        if (_packId == packId && !IsDestroyed)
            SetPieces(pieces);
    }

    void SetPieces(SKImage?[] pieces)
    {
        foreach (var (image, piece) in new[] { _torn, _emptied, _strip }.Zip(pieces))
        {
            image.Picture?.Dispose();
            image.Picture = piece;
        }
    }
}
