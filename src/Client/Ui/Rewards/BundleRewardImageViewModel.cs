using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Client.Ui.Rewards;

/// <summary>Shows a reward as large as its place allows, in its own shape: a card back upright, a banner lying and framed.</summary>
public sealed class BundleRewardImageViewModel : ModelView<BundleRewardImageModel>
{
    const float BannerEdge = 4;

    readonly DownloadedTexture _image = new();
    readonly Box _bannerFrame = new() { Colour = SKColors.Transparent, Edge = BannerEdge, EdgeColour = Palette.Chalk };
    readonly Mask _corners = new();

    public BundleRewardImageViewModel()
    {
        this.Children(_corners.Centred(0, 0).Children(_image), _bannerFrame.Centred(0, 0).Hidden());
        Object.Resized += Fit;
    }

    /// <summary>None while it is on its way.</summary>
    public SKImage? Picture => _image.Image.Picture;

    /// <summary>Shows this until the live picture has come.</summary>
    public void ShowMeanwhile(SKImage picture) => _image.Image.Picture ??= picture;

    protected override void Show(BundleRewardImageModel model)
    {
        _image.SetAsset(model.AssetId, model.AssetType);
        _bannerFrame.Object.Active = model.AssetType == AssetType.Banner;
        Fit();
    }

    protected override void OnEnable() => Fit();

    void Fit()
    {
        if (Model is not { AssetType: var type })
            return;

        var format = type.GetFormat();
        var shape = new Vector2(format.Width, format.Height);
        var size = shape * Math.Min(Object.Width / shape.X, Object.Height / shape.Y);
        _corners.Object.SizeDelta = size;
        _bannerFrame.Object.SizeDelta = size + new Vector2(BannerEdge);
        _bannerFrame.Radius = _corners.Radius = type is AssetType.Banner or AssetType.Avatar ? size.Y / 6 : 0;
    }
}
