namespace Fieldmark.Client.LiveAssets;

/// <summary>Shows a live picture in an image.</summary>
public sealed class DownloadedSprite : BaseDownloadedPicture<Image>
{
    protected override void Show(SKImage? picture) => Image.Sprite = picture == null ? null : new Sprite(picture);
}
