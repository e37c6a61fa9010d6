using Fieldmark.Art;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>Shows the ball of a match. Until its picture has arrived, a drawing stands in.</summary>
sealed class BallPicture : Component
{
    public const float Width = 96;

    readonly DownloadedTexture _picture = new() { AppearsAtOnce = true };
    readonly BakedGraphic _standIn;
    string? _id;

    public BallPicture()
    {
        _standIn = new BakedGraphic(DrawStandIn) { IsIntricate = true };
        this.Centred(Width, Width).Children(_standIn, _picture);
    }

    /// <summary>Turns something on the pitch so that it faces the camera.</summary>
    /// <param name="rise">How far the pitch itself stands up.</param>
    public static Quaternion Upright(float rise = 0) => Quaternion.CreateFromAxisAngle(Vector3.UnitX, -PitchView.Tilt * (1 - rise));

    public void Show(string? id)
    {
        if (id != _id)
            _standIn.Renew();
        _id = id;
        _picture.SetAsset(id, AssetType.Ball);
    }

    protected override void LateUpdate() => _standIn.Enabled = _picture.Image.Picture == null;

    void DrawStandIn(SKCanvas canvas, Vector2 size)
    {
        canvas.Translate(size.X / 2, size.Y / 2);
        (_id == null ? BallDesign.Match : BallDesign.Of(_id)).Draw(canvas, size.X / 2);
    }
}
