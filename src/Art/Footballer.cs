using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>What a footballer is doing. The last two are no players: the referee shows a card, the manager points.</summary>
public enum Pose { Strike, Volley, Run, Dribble, Header, Joy, Proud, Save, Block, Referee, Manager }

public enum Hair { Crop, Bald, Buzz, Quiff, Afro, Mohawk, Long, Bun, Pony, Locs }

public enum Beard { None, Stubble, Full, Goatee, Moustache }

public enum KitPattern { Plain, Stripes, Hoops, Halves, Sash, Band, Chevron, Pins, Rings, Yoke }

/// <summary>The colours a footballer wears.</summary>
public sealed record Kit(SKColor Shirt, SKColor Trim, SKColor Shorts, SKColor Socks)
{
    public KitPattern Pattern { get; init; }
    public SKColor Boots { get; init; } = Inks.Chalk;

    /// <summary>The shirt number; the trim when there is none.</summary>
    public SKColor? Number { get; init; }

    public bool LongSleeves { get; init; }
}

/// <summary>Everything that makes one footballer look different from the next.</summary>
public sealed record Footballer
{
    public const int SkinTones = 6;
    public const int HairColours = 7;

    public required Kit Kit { get; init; }
    public Pose Pose { get; init; }

    /// <summary>0 pale to 5 dark.</summary>
    public int Skin { get; init; } = 2;

    public Hair Hair { get; init; }

    /// <summary>0 black, dark brown, brown, copper, blond, grey, 6 red.</summary>
    public int HairColour { get; init; }

    public Beard Beard { get; init; }

    /// <summary>The width of the limbs, 0.92 slim to 1.1 strong.</summary>
    public float Build { get; init; } = 1;

    public int? Number { get; init; }
    public SKColor? Headband { get; init; }
    public bool OpenMouth { get; init; }

    /// <summary>Arms and ball stay close to the body, where a frame leaves no room for them.</summary>
    public bool Compact { get; init; }

    /// <summary>Looks the other way; the shirt number stays readable.</summary>
    public bool Mirrored { get; init; }

    /// <summary>The ball that belongs to the pose.</summary>
    public BallDesign? Ball { get; init; } = BallDesign.Match;

    /// <summary>Bends arms, legs and head a little, so that two players in one pose are no twins. 0 is the pose as designed.</summary>
    public int Motion { get; init; }

    /// <summary>The card that the referee holds up.</summary>
    public SKColor? ShownCard { get; init; }

    public static readonly Footballer Referee = new()
    {
        Kit = new Kit(Inks.Ink, Inks.Lamp, Inks.Ink, Inks.Ink),
        Pose = Pose.Referee, Skin = 3, Hair = Hair.Buzz, Beard = Beard.Goatee, Ball = null, ShownCard = Inks.Lamp,
    };

    public static readonly Footballer Manager = new()
    {
        Kit = new Kit(new SKColor(0xff145f6e), Inks.Chalk, Inks.Ink, Inks.Ink) { LongSleeves = true, Boots = Inks.Ink },
        Pose = Pose.Manager, Skin = 2, Hair = Hair.Quiff, HairColour = 5, OpenMouth = true, Ball = null,
    };

    /// <summary>Somebody whose whole look follows from an id: the player on a poster, beside a piece of news, on a prize.</summary>
    public static Footballer Of(string id, Pose pose)
    {
        var seed = new Seed("somebody " + id);
        var somebody = Casting.Person(id, seed.Chance(50), FieldPosition.Midfielder, Club.All[seed.Below(Club.All.Count)]);
        return somebody with { Pose = pose, OpenMouth = pose == Pose.Joy };
    }

    /// <summary>Where the middle of the head is, seen from the hips.</summary>
    public SKPoint Head
    {
        get
        {
            var head = Outline.Direction(Stance.Of(Pose).Spine).Times(255);
            return Mirrored ? new SKPoint(-head.X, head.Y) : head;
        }
    }

    /// <summary>Draws the footballer with the hips at the origin; a head is about 100 high.</summary>
    public void Draw(SKCanvas canvas, Action<string>? log = null)
    {
        using var brush = new Brush(canvas);
        Draw(brush, log);
    }

    internal void Draw(Brush brush, Action<string>? log = null) => new FigurePainter(brush, Checked(log)).Draw();

    /// <summary>The same footballer with every unknown value replaced by a plain one; what was unknown is logged in one line.</summary>
    public Footballer Checked(Action<string>? log = null)
    {
        List<string>? unknown = null;
        T Known<T>(T value, T plain, bool isKnown, string name)
        {
            if (isKnown)
                return value;
            (unknown ??= []).Add($"{name} {value}");
            return plain;
        }

        var known = this with
        {
            Pose = Known(Pose, Pose.Proud, Enum.IsDefined(Pose), "pose"),
            Hair = Known(Hair, Hair.Crop, Enum.IsDefined(Hair), "hair"),
            Beard = Known(Beard, Beard.None, Enum.IsDefined(Beard), "beard"),
            Skin = Known(Skin, 2, Skin is >= 0 and < SkinTones, "skin"),
            HairColour = Known(HairColour, 0, HairColour is >= 0 and < HairColours, "hair colour"),
            Build = Known(Build, 1, Build is >= 0.8f and <= 1.25f, "build"),
            Number = Known(Number, null, Number is null or (>= 0 and <= 99), "number"),
        };
        if (unknown is null)
            return this;
        log?.Invoke($"A footballer is drawn plain: unknown {string.Join(", ", unknown)}");
        return known;
    }
}
