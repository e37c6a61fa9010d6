using System.Globalization;
using Fieldmark.Art;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>Live pictures drawn on this machine, for where the backend's can't be waited for. Any thread may ask.</summary>
public static class StandIns
{
    public static SKImage Of(CardData card)
    {
        var isParallel = card.Variant?.Type == "parallel";
        var copies = isParallel && int.TryParse(card.Variant?.Code, CultureInfo.InvariantCulture, out var code) ? code : 0;
        var facts = new CardFacts(
            card.Id, card.FirstName, card.SecondName, card.Club ?? "", (Art.FieldPosition)card.Position, (int)card.Tier, copies,
            card.Abilities.Length > 0, card.Season, CardMappings.InksOf(card.Wave));
        return Draw(card.Id, AssetType.Character, facts);
    }

    public static SKImage Of(string assetId, AssetType type) => Draw(assetId, type, null);

    /// <summary>Gives every card that a test scene shows by now the picture of this one.</summary>
    public static SceneObject WithPicturesOf(this SceneObject scene, CardData card)
    {
        var picture = Of(card);
        foreach (var face in scene.FindAll<FullCardViewModel>())
            face.Art.Picture = picture;
        return scene;
    }

    static SKImage Draw(string assetId, AssetType type, CardFacts? card)
    {
        var format = type.GetFormat();
        using var surface = Runtime.CreateSurface(new SKSizeI(format.Width, format.Height));
        LivePictures.Draw(surface.Canvas, format.Kind, assetId, card);
        return surface.Snapshot();
    }
}
