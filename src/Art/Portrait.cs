using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Heads and shoulders: the faces of the cards on the pitch, and the avatars of players.</summary>
public static class Portrait
{
    /// <summary>The space of a card that lies on the pitch.</summary>
    public const float PitchWidth = 240, PitchHeight = 252;

    /// <summary>The middle of the head in there.</summary>
    public static readonly SKPoint PitchHead = new(116, 92);

    /// <summary>The space of a card in a duel: its frame, and where the picture ends and the name begins.</summary>
    public const float DuelWidth = 470, DuelHeight = 600, DuelFrame = 16, DuelPictureBottom = 490;

    /// <summary>How far hands, feet and ball may reach beyond a card in a duel.</summary>
    public const float DuelReach = 130;

    public const float AvatarSize = 200, AvatarRadius = 30;

    /// <summary>The space of a footballer in play. His head is in its upper middle, for the faces that show no more than that.</summary>
    public const float InPlaySize = 480;

    /// <summary>Draws the face of a card on the pitch on its club's colours. The caller rounds the corners and adds what is live.</summary>
    public static void DrawOnPitch(SKCanvas canvas, CardFacts card, Action<string>? log = null) =>
        DrawHeadAt(canvas, PitchHead, new SKSize(PitchWidth, PitchHeight), card, log);

    /// <summary>Draws the picture that the backend offers of a card in play.</summary>
    public static void DrawInPlay(SKCanvas canvas, CardFacts card, Action<string>? log = null) =>
        DrawHeadAt(canvas, new SKPoint(InPlaySize / 2, 100), new SKSize(InPlaySize, InPlaySize), card, log);

    static void DrawHeadAt(SKCanvas canvas, SKPoint place, SKSize size, CardFacts card, Action<string>? log)
    {
        using var brush = new Brush(canvas);
        var club = Club.Of(card.Club, log);
        brush.Box(0, 0, size.Width, size.Height, club.Stock);
        brush.Disc(place.X + 4, place.Y + 4, 92, club.Ring);
        var footballer = card.Footballer with { Ball = null };
        if (footballer.Pose == Pose.Save)
            footballer = footballer with { Pose = Pose.Block }; // raised arms would hide the skills beside the face
        const float scale = 1.02f;
        var head = footballer.Head;
        using var placed = brush.Placed(place.X - head.X * scale, place.Y - head.Y * scale, scale);
        footballer.Draw(brush, log);
    }

    /// <summary>Draws the picture of a card in a duel inside the caller's frame, which the footballer crosses.</summary>
    /// <param name="attacks">Whoever attacks has the ball. Of the others only a goalkeeper does, who saves it.</param>
    public static void DrawInDuel(SKCanvas canvas, CardFacts card, bool looksLeft, bool attacks)
    {
        using var brush = new Brush(canvas);
        var club = Club.Of(card.Club);
        using (brush.Within(DuelFrame, DuelFrame, DuelWidth - 2 * DuelFrame, DuelHeight - 2 * DuelFrame, 28))
        {
            brush.Box(0, 0, DuelWidth, DuelHeight, club.Stock);
            brush.Disc(DuelWidth / 2, 250, 236, club.Ring);
            brush.Disc(DuelWidth / 2, 250, 170, club.Stock);
            brush.Disc(DuelWidth / 2, 250, 120, club.Ring);
            brush.Box(0, DuelPictureBottom, DuelWidth, DuelHeight, Inks.Ink);
        }

        var footballer = Casting.InDuel(card, attacks) with { Mirrored = looksLeft };
        var (x, y, scale) = footballer.Pose switch
        {
            Pose.Strike or Pose.Volley => (200, 330, 0.98f),
            Pose.Header => (240, 410, 0.95f),
            Pose.Save => (180, 450, 0.86f),
            Pose.Joy or Pose.Proud => (235, 370, 1.1f),
            _ => (225, 335, 1.04f),
        };
        using var aboveName = brush.Keep();
        canvas.ClipRect(new SKRect(-DuelReach, -DuelReach, DuelWidth + DuelReach, DuelPictureBottom));
        using var placed = brush.Placed(looksLeft ? DuelWidth - x : x, y, scale);
        footballer.Draw(brush);
    }

    /// <summary>Draws the picture of a player, a head in a rounded square of 200 x 200.</summary>
    public static void DrawAvatar(SKCanvas canvas, string id)
    {
        var serial = Seed.Serial(id);
        var club = Club.All[serial % Club.All.Count];
        var seed = new Seed("avatar " + id);
        var footballer = Casting.Person(id, woman: serial % 2 == 0, FieldPosition.Midfielder, club);
        DrawAvatar(canvas, footballer with { OpenMouth = seed.Chance(15) }, club.Stock, club.Ring);
    }

    public static void DrawAvatar(SKCanvas canvas, Footballer footballer, SKColor stock, SKColor ring)
    {
        using var brush = new Brush(canvas);
        using var edge = brush.Within(0, 0, AvatarSize, AvatarSize, AvatarRadius);
        brush.Box(0, 0, AvatarSize, AvatarSize, stock);
        brush.Disc(100, 100, 82, ring);
        FigurePainter.DrawBust(brush, footballer.Checked());
    }
}
