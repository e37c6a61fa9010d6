namespace Fieldmark.Game.Match.Duel;

/// <summary>The rings of both sides, which meet on a slanted line: the opponent's above, the player's below.</summary>
public sealed class DuelGround : Component
{
    /// <summary>The opponent's rings, here and behind his other moments, from the outside in.</summary>
    public static readonly IReadOnlyList<SKColor> Blues =
        [0xff0d3f68, 0xff115081, 0xff17649c, 0xff1f79b8, 0xff2b90d3, 0xff3fabec, 0xff66c4f7, 0xff8fd8ff];

    const float LineLeft = 990, LineRight = 930;

    static readonly float[] Radii = [1250, 930, 740, 560, 390, 230];
    static readonly SKColor[] Reds = [0xff6d1530, 0xff8a1f33, 0xffaa2d34, 0xffca3d34, 0xffe84e35, 0xffff6b42];

    readonly StageCover _cover = new();
    readonly SideLight _sides = new() { Upper = Blues[2], Lower = Reds[2], Line = (LineLeft, LineRight), Shown = 1 };
    readonly SceneObject _upper = Half(0, LineLeft, Blues, 0), _lower = Half(LineRight, Stage.Height, Reds, Stage.Height);

    public DuelGround() => this.And(_cover).And(_sides).Blocking().Children(_upper, _lower);

    /// <summary>At 0 both halves are beyond the stage.</summary>
    public void Close(float share)
    {
        _cover.Enabled = share >= 1;
        _sides.Shown = share;
        _upper.Corner = new Vector2(0, -LineLeft * (1 - share));
        _lower.Corner = new Vector2(0, LineRight + LineLeft * (1 - share));
    }

    /// <summary>
    /// The flip for the ball and the duels have a ground each, as large as the stage, and never show both: the next takes the memory of the
    /// last. To fetch it anew made the opening of the first duel the longest frame of a match.
    /// </summary>
    protected override void OnDisable()
    {
        foreach (var half in Object.FindAll<BakedGraphic>())
            half.Renew();
    }

    static SceneObject Half(float top, float bottom, IReadOnlyList<SKColor> colours, float edge) => new BakedGraphic((canvas, _) =>
    {
        // The halves overlap by a hair, so that nothing shines through the seam, and end beyond the stage, whose last line would be dark.
        var (overlap, end) = edge == 0 ? (2, -9) : (0, edge + 9);
        using var outline = new SKPathBuilder();
        outline.AddPoly([new(-9, LineLeft + overlap), new(1089, LineRight + overlap), new(1089, end), new(-9, end)]);
        using var half = outline.Detach();
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Translate(0, -top);
        canvas.ClipPath(half, antialias: true);
        // The outermost ring fills the stage. Drawn as a circle it has holes in its corners wherever no graphics card draws.
        canvas.DrawColor(colours[0]);
        for (var i = 1; i < Radii.Length; i++)
        {
            paint.Color = colours[i];
            canvas.DrawCircle(Stage.Width / 2, Stage.Height / 2, Radii[i], paint);
        }
    }).At(0, top, Stage.Width, bottom - top);
}
