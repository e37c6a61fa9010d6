using Fieldmark.Art;

namespace Fieldmark.Client.LiveAssets;

/// <summary>Where the live assets of this game lie. Pictures have the names under which the backend offers them.</summary>
public sealed class AssetLoaderOptions : BaseAssetLoaderOptions<AssetType>
{
    public AssetLoaderOptions()
    {
        // A footballer in play is a sprite, and his whole card a texture.
        SpriteConfigs = [.. LivePictures.Formats.Where(static picture => picture.Kind != PictureKind.Character).Select(static picture =>
            new SpriteConfig<AssetType>(TypeOf(picture), picture.NameFormat) { Width = picture.Width })];
        TextureConfigs = [.. LivePictures.Formats.Where(static picture => picture.Kind != PictureKind.Portrait).Select(static picture =>
            new TextureConfig<AssetType>(TypeOf(picture), picture.NameFormat) { Width = picture.Width })];
        TextureMaterialAssetConfigs = [MaterialOf(PictureKind.CardBack, DrawPlainBack), MaterialOf(PictureKind.Pack, static () => null)];
        TextAssetConfigs = [new(AssetType.DataFile, "{0}")];
    }

    static AssetType TypeOf(PictureFormat picture) =>
        picture.Kind == PictureKind.Portrait ? AssetType.Character : Enum.Parse<AssetType>($"{picture.Kind}");

    static TextureMaterialAssetConfig<AssetType> MaterialOf(PictureKind kind, Func<SKImage?> drawDefault)
    {
        var picture = LivePictures.Format(kind);
        return new(TypeOf(picture), picture.NameFormat, new(() => new(drawDefault()))) { Width = picture.Width };
    }

    /// <summary>Nobody looks at it for long, so a small one will do.</summary>
    static SKImage DrawPlainBack()
    {
        const float scale = 0.5f;
        using var surface = Runtime.CreateSurface(new SKSizeI((int)(scale * CardLayout.Width), (int)(scale * CardLayout.Height)));
        surface.Canvas.Scale(scale);
        CardBack.Plain.Draw(surface.Canvas);
        return surface.Snapshot();
    }
}
