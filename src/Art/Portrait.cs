using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Heads and shoulders: the faces of the cards on the pitch, and the avatars of players.</summary>
public static class Portrait
{
    /// <summary>The space of a card that lies on the pitch.</summary>
    public const float PitchWidth = 240, PitchHeight = 252;

    public const float AvatarSize = 200, AvatarRadius = 30;

    /// <summary>Draws the face of a card on the pitch on its club's colours. The caller rounds the corners and adds what is live.</summary>
    public static void DrawOnPitch(SKCanvas canvas, CardFacts card, Action<string>? log = null)
    {
        using var brush = new Brush(canvas);
        var club = Club.Of(card.Club, log);
        brush.Box(0, 0, PitchWidth, PitchHeight, club.Stock);
        brush.Disc(120, 96, 92, club.Ring);
        var footballer = card.Footballer with { Ball = null };
        if (footballer.Pose == Pose.Save)
            footballer = footballer with { Pose = Pose.Block }; // raised arms would hide the skills beside the face
        const float scale = 1.02f;
        var head = footballer.Head;
        using var placed = brush.Placed(116 - head.X * scale, 92 - head.Y * scale, scale);
        footballer.Draw(brush, log);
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
