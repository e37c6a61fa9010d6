using Fieldmark.Art;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Duel;

/// <summary>A card in play that lies face down until it is turned.</summary>
public sealed class TurningCard : Component
{
    readonly DownloadedMaterialTexture _cardBack = new();
    readonly SceneObject _back;
    readonly Tone _tone = new();

    public TurningCard(ActiveCardViewModel face)
    {
        Face = face;
        var (width, height, radius) = (face.Object.Width, face.Object.Height, face.Frame.Radius);
        // The printed back is taller than these cards and has a margin of its own: its middle is cut out.
        var printed = 1.06f * width;
        _back = new Box { Colour = Palette.Chalk, Radius = radius, Shadow = face.Frame.Shadow }.Children(
            new Mask { Radius = radius * 0.7f }.Fill(width * 0.036f).Children(
                new Box { Colour = Palette.Ground },
                new Rings { Discs = [(width * 0.42f, Palette.Raised), (width * 0.28f, Palette.Ground), (width * 0.14f, Palette.Raised)] },
                _cardBack.Centred(printed, printed * CardLayout.Height / CardLayout.Width)));
        this.Sized(width, height).And(_tone).Children(_back, face);
    }

    public ActiveCardViewModel Face { get; }

    public float Brightness
    {
        get => _tone.Brightness;
        set => _tone.Brightness = value;
    }

    public void ShowBack(string? cardBackId) => _cardBack.SetAsset(cardBackId, AssetType.CardBack, hideIfEmptyOrNull: true);

    /// <summary>Face down at 0, face up at 1. On the way it rises towards the eye.</summary>
    public void Turn(float share)
    {
        var lift = 1 + 0.12f * float.SinPi(share);
        Object.Scale = new Vector3(lift * Math.Max(0.02f, Math.Abs(float.CosPi(share))), lift, 1);
        (_back.Active, Face.Object.Active) = (share < 0.5f, share >= 0.5f);
    }
}
