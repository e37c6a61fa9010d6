using Fieldmark.Art;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Game.Match.Pitch;
using static Fieldmark.Game.Match.Hand.HandFan;

namespace Fieldmark.Game.Match.Hand;

/// <summary>What is seen of a card of the hand: face, back, shadow and the marks on it.</summary>
sealed class HandCardBody : Component
{
    const float UnplayableBrightness = 0.58f;

    readonly DownloadedTexture _cardBack = new();
    readonly BakedGraphic _standIn;
    readonly Box _highlight = new() { Colour = SKColors.Transparent, Edge = 9, Radius = CardRadius + 8 };
    readonly Box _shade = new() { Colour = Palette.Shadow.WithAlpha(0), Radius = CardRadius };
    readonly Glide _dimming;
    string? _backId;

    public HandCardBody()
    {
        _standIn = new BakedGraphic(DrawStandIn);
        _dimming = new Glide(this, share => _shade.Alpha = share * (1 - UnplayableBrightness));
        DiscardOverlay = new Box { Colour = Palette.Ink.WithAlpha(150), Radius = CardRadius }.Hidden()
            .Children(Icon("recycle", 130, Palette.Error).Centred(130, 130));
        var shadow = new BakedGraphic(DrawShadow) { Margin = 28 };
        var front = new SceneObject("Front", shadow, Face, _shade, DiscardOverlay, _highlight.Hidden().Fill(new Insets(-8)));
        var back = new SceneObject("Back", _standIn, _cardBack);
        this.Sized(CardWidth, CardHeight).And(new TwoSided { Front = front, Back = back }).Children(front, back);
    }

    public FullCardViewModel Face { get; } = new();

    public SceneObject DiscardOverlay { get; }

    public void ShowBack(string? id)
    {
        if (id != _backId)
            _standIn.Renew();
        _backId = id;
        _cardBack.SetAsset(id, AssetType.CardBack);
    }

    /// <summary>Draws a line of this colour around the card, or none.</summary>
    public void Highlight(SKColor? colour) => (_highlight.Object.Active, _highlight.EdgeColour) = (colour != null, colour ?? default);

    /// <summary>Dimming waits a moment: between a move and the server's answer no card can be played, and the hand shouldn't blink.</summary>
    public void Dim(bool isDim, bool atOnce)
    {
        var target = isDim ? 1 : 0;
        if (atOnce)
            _dimming.Set(target);
        else if (target != _dimming.Target)
            _ = _dimming.To(target, 0.18f, delay: isDim ? 0.15f : 0);
    }

    /// <summary>The pose is one in the space of the parent.</summary>
    public void Show(CardPose pose) =>
        (Object.LocalPosition, Object.Scale, Object.Rotation) = (pose.Centre, new Vector3(pose.Scale), pose.Rotation);

    protected override void LateUpdate() => _standIn.Enabled = _cardBack.Image.Picture == null;

    static void DrawShadow(SKCanvas canvas, Vector2 size)
    {
        using var paint = new Shadow(0, 8, 12, Palette.Shadow).CreatePaint();
        canvas.DrawRoundRect(0, 8, size.X, size.Y, CardRadius, CardRadius, paint);
    }

    /// <summary>The back, until its picture has arrived.</summary>
    void DrawStandIn(SKCanvas canvas, Vector2 size)
    {
        canvas.Scale(size.X / CardLayout.Width);
        (_backId == null ? CardBack.Plain : CardBack.Of(_backId)).Draw(canvas);
    }
}
