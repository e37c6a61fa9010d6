/*
 * Holds the footballers that the posters share, built once for the class. Of gives club kit, pose
 * and number, and each field then copies that with looks of its own. A poster that wants a
 * variation can copy one the same way and leave the shared figure as it is.
 */
using Fieldmark.Art;

namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>Those who pose for the posters.</summary>
static class PosterCast
{
    public static readonly Footballer Striker = Of("Brackwater", Pose.Strike, 11) with { Skin = 3, Hair = Hair.Pony, HairColour = 2 };
    public static readonly Footballer Defender = Of("Solenne", Pose.Block, 4) with { Skin = 1, Mirrored = true, Ball = null };
    public static readonly Footballer Pupil = Of("Averno Tide", Pose.Dribble, 7) with { Skin = 4, Hair = Hair.Afro, HairColour = 1 };
    public static readonly Footballer Shooter = Of("Kestrel Quay", Pose.Volley, 9) with { Skin = 3, Hair = Hair.Locs, Beard = Beard.Full };
    public static readonly Footballer Winner = Of("Solenne", Pose.Joy, 8) with { Skin = 5, Hair = Hair.Bun, OpenMouth = true, Ball = null };
    public static readonly Footballer Friend =
        Of("Brackwater", Pose.Proud, 5) with { Skin = 0, Hair = Hair.Quiff, HairColour = 3, Mirrored = true };

    static Footballer Of(string club, Pose pose, int number) => new() { Kit = Club.Of(club).Kit, Pose = pose, Number = number };
}
