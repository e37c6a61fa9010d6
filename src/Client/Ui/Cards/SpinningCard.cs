using Fieldmark.Art;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>A card to be looked at from both sides: a drag spins it, and it may turn round by itself until it is touched.</summary>
public sealed class SpinningCard : Component
{
    const float SecondsToReadAFace = 7;

    static readonly Shadow Lifted = new(0, 12, 24, Palette.Shadow);

    readonly CardBehind _cardBehind = new();

    /// <param name="withCardBehind">Another card lies askew behind it, and shows the back to those who never drag.</param>
    /// <param name="turnsByItself">Not where the player has to decide something about the card.</param>
    public SpinningCard(float width, bool withCardBehind = false, bool turnsByItself = false)
    {
        var size = new Vector2(width, CardLayout.HeightAt(width));
        var back = _cardBehind.Back;
        var card = new SceneObject("Card", Face, back).And(new TwoSided { Front = Face, Back = back })
            .And(new Box { Colour = SKColors.Transparent, Radius = width * CardLayout.Radius / CardLayout.Width, Shadow = Lifted });
        _cardBehind.Image.Alpha = withCardBehind ? 1 : 0;
        this.Children(_cardBehind.At(width * 0.13f, width * 0.025f, size.X, size.Y).Turned(9));
        this.Sized(size.X, size.Y)
            .And(new DragRotationArea { RotatingObject = card, AutoRotate = turnsByItself, ReadingTime = SecondsToReadAFace })
            .Children(new Perspective { Matrix = Perspective.FromEye(size / 2, 4 * width) }.Children(card));
    }

    public FullCardViewModel Face { get; } = new();

    public void Show(FullCardModel face, string? cardBackId)
    {
        Face.ShowIfOther(face);
        _cardBehind.SetAsset(cardBackId, AssetType.CardBack);
    }

    /// <summary>Loads the picture for the spinning card's back too, which would only ask for it once it has come into sight.</summary>
    sealed class CardBehind : BaseDownloadedMaterialTexture<AssetType>
    {
        public RawImage Back { get; } = new();

        protected override void Show(Material? file) => Back.Picture = Image.Picture = file?.MainTexture;
    }
}
