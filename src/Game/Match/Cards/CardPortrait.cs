using Fieldmark.Art;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Game.Match.Cards;

/// <summary>
/// The footballer of a card in play: drawn at once, and then the backend's picture of him, if that is another one. Of what it would draw
/// in the same way itself the game needs no picture, and its own is sharp at any size, and in the pose of the moment.
/// </summary>
public sealed class CardPortrait : Component
{
    readonly BakedGraphic _picture;
    readonly DownloadedSprite _playerImage = new();
    readonly SceneObject _live;
    IAssetDownloadService? _downloads;
    ActiveCardModel? _card;

    /// <param name="inside">The part of the face within its frame.</param>
    /// <param name="height">How far down the picture reaches in there. Below it is the ground of names and numbers.</param>
    /// <param name="zoom">How large the live picture is shown; what doesn't fit is cut off.</param>
    /// <param name="reach">How far the drawing goes beyond the card.</param>
    public CardPortrait(
        Action<SKCanvas, ActiveCardModel> draw, SKRect inside, float radius, float height, float zoom = 1, float reach = 0)
    {
        _picture = new BakedGraphic((canvas, _) => draw(canvas, _card!))
        {
            Margin = reach, IsSharp = true, IsIntricate = true, Enabled = false,
        };
        var size = zoom * Portrait.InPlaySize;
        _live = new Mask { Radius = radius, Enabled = false }.And(new Box { Colour = Palette.Ink, Enabled = false })
            .At(inside.Left, inside.Top, inside.Width, inside.Height)
            .Children(new Mask { Enabled = false }.At(0, 0, inside.Width, height).Children(
                _playerImage.At((inside.Width - size) / 2, 0, size, size)));
        this.And(_picture).Children(_live);
    }

    public void Show(ActiveCardModel card)
    {
        if (card.Facts != _card?.Facts || card.IsPlayer != _card.IsPlayer || card.Attacks != _card.Attacks)
            _picture.Renew();
        if (card.Facts != _card?.Facts)
        {
            _live.Active = !IsDrawnAlike(card);
            _playerImage.SetAsset(_live.Active ? card.ImageId : null, AssetType.Character);
        }
        _card = card;
        ShowLive();
        if (_picture.Enabled)
            _picture.Prepare();
    }

    protected override void LateUpdate()
    {
        if (_card != null && _picture.Enabled == (_playerImage.Image.Sprite != null))
            ShowLive();
    }

    void Initialise(IAssetDownloadService? downloads) => _downloads = downloads;

    bool IsDrawnAlike(ActiveCardModel card) =>
        _downloads?.GetETag(LivePictures.Format(PictureKind.Portrait).Name(card.ImageId)) is { } tag
        && tag == LivePictures.EntityTag(PictureKind.Portrait, card.ImageId, card.Facts);

    void ShowLive()
    {
        var isThere = _playerImage.Image.Sprite != null;
        _picture.Enabled = _card != null && !isThere;
        _live.Get<Box>()!.Enabled = isThere;
        foreach (var mask in _live.FindAll<Mask>())
            mask.Enabled = isThere;
    }
}
