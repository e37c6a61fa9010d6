using Fieldmark.Art;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>Shows the ball of a match. Until its picture has arrived, the plain one stands in.</summary>
sealed class BallPicture : Component
{
    public const float Width = 96;

    readonly DownloadedTexture _picture = new();
    readonly BakedGraphic _plain = new(static (canvas, size) =>
    {
        canvas.Translate(size.X / 2, size.Y / 2);
        BallDesign.Match.Draw(canvas, size.X / 2);
    });

    public BallPicture() => this.Centred(Width, Width).Children(_plain, _picture);

    /// <summary>Turns something on the pitch so that it faces the camera.</summary>
    public static Quaternion Upright { get; } = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -PitchView.Tilt);

    public void Show(string? id) => _picture.SetAsset(id, AssetType.Ball);

    protected override void LateUpdate() => _plain.Enabled = _picture.Image.Picture == null;
}
