using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Game.Match.Pitch;
using static Fieldmark.Game.Match.Hand.HandFan;

namespace Fieldmark.Game.Match.Hand;

/// <summary>What is seen of a card of the hand: face, back, shadow and the marks on it.</summary>
public sealed class HandCardBody : Component
{
    const float UnplayableBrightness = 0.58f;

    const float DimDelay = TargetOutline.LingerSeconds;

    const float FadeSeconds = 0.18f;

    readonly FullCardViewModel _face;
    readonly DownloadedMaterialTexture _cardBack = new();
    readonly Box _highlight = new() { Colour = SKColors.Transparent, Edge = 9, Radius = CardRadius + 8 };
    readonly Glide _dimming, _outline;

    /// <param name="isLoose">It turns and travels, and needn't be quite as sharp as one that is held up to be read.</param>
    public HandCardBody(bool isLoose = true)
    {
        _face = new FullCardViewModel { IsLoose = isLoose };
        _outline = new Glide(this, share =>
        {
            _highlight.Object.Active = share > 0;
            _highlight.EdgeColour = _highlight.EdgeColour.WithAlpha((byte)(255 * share));
        });
        _dimming = new Glide(this, share => _face.Brightness = float.Lerp(1, UnplayableBrightness, share));
        DiscardOverlay = new Box { Colour = Palette.Ink.WithAlpha(150), Radius = CardRadius }.Hidden()
            .Children(Icon("recycle", 130, Palette.Error).Centred(130, 130));
        var shadow = new CardShadow(CardRadius, drop: 4, sheets: 2);
        var front = new SceneObject("Front", shadow, _face, DiscardOverlay, _highlight.Hidden().Fill(new Insets(-8)));
        var back = new SceneObject("Back", _cardBack);
        this.Sized(CardWidth, CardHeight).And(new TwoSided { Front = front, Back = back }).Children(front, back);
    }

    public SceneObject DiscardOverlay { get; }

    public bool IsDim => _dimming.Value > 0;

    public bool IsOutlined => _outline.Value > 0;

    /// <summary>The printed part of the face.</summary>
    public SKImage? Picture
    {
        get => _face.Art.Picture;
        set => _face.Art.Picture = value;
    }

    /// <summary>Every state brings a new model, and seldom a new face.</summary>
    public void ShowFace(FullCardModel model)
    {
        if (_face.Model is not { } shown || LookOf(shown) != LookOf(model))
            _face.Model = model;
    }

    public void ShowBack(string? id) => _cardBack.SetAsset(id, AssetType.CardBack);

    /// <summary>Draws a line of this colour around the card, or none.</summary>
    /// <param name="lingers">A line that goes may be due again in the next state, and stands still until that is known.</param>
    public void Highlight(SKColor? colour, bool lingers = false)
    {
        if (colour != null)
            _highlight.EdgeColour = colour.Value;
        if (colour != null || !lingers)
            _outline.Set(colour == null ? 0 : 1);
        else if (_outline.Target > 0)
            _outline.To(0, FadeSeconds, delay: DimDelay).RunOn();
    }

    public void Dim(bool isDim, bool atOnce)
    {
        var target = isDim ? 1 : 0;
        if (atOnce)
            _dimming.Set(target);
        else if (target != _dimming.Target)
            _dimming.To(target, FadeSeconds, delay: isDim ? DimDelay : 0).RunOn();
    }

    /// <summary>The pose is one in the space of the parent.</summary>
    public void Show(CardPose pose) =>
        (Object.LocalPosition, Object.Scale, Object.Rotation) = (pose.Centre, new Vector3(pose.Scale), pose.Rotation);

    static (string?, string?, int, int, int, int) LookOf(FullCardModel model)
    {
        var card = model.DetailsModel;
        return (model.ImageId, card.AbilityText, card.Cost.Value, card.Attack.Value, card.Defence.Value, card.Skill.Value);
    }
}
