using Fieldmark.Art;

namespace Fieldmark.Game.Match.Moments;

/// <summary>Somebody who fills the screen, cut off at the lower edge of this object, from where he can rise.</summary>
public sealed class LargeFootballer : Component
{
    readonly BakedGraphic _picture;
    Footballer? _footballer;

    /// <param name="hips">Where he stands in this object.</param>
    public LargeFootballer(Vector2 hips, float scale)
    {
        _picture = new BakedGraphic((canvas, _) =>
        {
            canvas.Translate(hips.X, hips.Y);
            canvas.Scale(scale);
            _footballer?.Draw(canvas);
        })
        { IsIntricate = true };
        this.And(new Mask()).Children(_picture);
    }

    public void Show(Footballer footballer)
    {
        _footballer = footballer;
        _picture.Renew();
        _picture.Prepare();
    }

    /// <summary>The footballer of a card, in another pose than there.</summary>
    public void Show(CardFacts card, Pose pose) =>
        Show(card.Footballer with { Pose = pose, OpenMouth = pose == Pose.Joy, Compact = false, Mirrored = false, Ball = null });

    public void Rise(float share) => _picture.Moved(0, Object.Height * (1 - share));
}
