namespace Fieldmark.Client.LiveAssets;

/// <summary>Shows a live picture in a raw image.</summary>
public sealed class DownloadedTexture : BaseDownloadedPicture<RawImage>
{
    protected override void Show(SKImage? picture) => Image.Picture = picture;
}
