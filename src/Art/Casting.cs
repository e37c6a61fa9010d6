using System.Collections.Frozen;
using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>Decides what a footballer looks like who is known only by name, or by nothing but an id.</summary>
static class Casting
{
    // First names of women that do not end in "a". Nobody with such a name is drawn with a beard.
    static readonly FrozenSet<string> Women = new[]
    {
        "Abigail", "Adaeze", "Amparo", "Astrid", "Aylin", "Beatriz", "Dagny", "Dewi", "Ebru", "Edie", "Elowen", "Fatou", "Gwen", "Ines",
        "Ingrid", "Leilani", "Linh", "Liv",
        "Luz", "Maeve", "Marisol", "Mei", "Ngozi", "Nino", "Pilar", "Signe", "Wanjiru", "Wren", "Ayumi", "Zeynep", "Zinzi",
    }.ToFrozenSet(StringComparer.OrdinalIgnoreCase);

    static readonly SKColor[] Boots = Inks.Run(0xf7f3fa, 0xffd447, 0xff5a36, 0x2a1538, 0x37cf9b, 0xff8ab8);

    public static Footballer Of(CardFacts card)
    {
        var club = Club.Of(card.Club);
        var person = Person($"{card.FirstName} {card.Surname}", IsWoman(card.FirstName), card.Position, club);
        var scene = new Seed(card.Id);
        var pose = card.IsPoster ? SpecialPose(card) : PoseFor(card.Position, scene);
        // A leg or an arm that reaches out only does so to the right: on the left is the stub.
        var reaches = pose is Pose.Strike or Pose.Volley or Pose.Save;
        return person with
        {
            Pose = pose,
            Compact = true,
            Mirrored = !card.IsPoster && !reaches && scene.Chance(50),
            Motion = 1 + scene.Below(1000),
            OpenMouth = pose == Pose.Joy || scene.Chance(12),
            Ball = card.IsPoster ? null : person.Ball,
            // The rarest cards have a ground of their own, which a goalkeeper's colours must stand out from as well.
            Kit = card.Position != FieldPosition.Goalkeeper || card.Tier < 9 ? person.Kit
                : Club.KeeperKitAgainst(
                    card.Club,
                    card.Tier >= CardFacts.FirstSpecialTier ? SpecialCard.Middle : [club.Stock, CardPicture.Night, club.Kit.Shirt]),
        };
    }

    /// <summary>The footballer of a card while two fight for the ball: in a pose that shows at a glance who has it.</summary>
    public static Footballer InDuel(CardFacts card, bool attacks)
    {
        var footballer = Of(card);
        var seed = new Seed("duel " + card.Id);
        if (!attacks && card.Position == FieldPosition.Goalkeeper)
            return footballer with { Pose = Pose.Save, Ball = BallDesign.Match };
        return attacks
            ? footballer with
            {
                // In the other poses the ball is at the feet, which a duel doesn't show.
                Pose = footballer.Pose is Pose.Strike or Pose.Volley or Pose.Header
                    ? footballer.Pose : seed.Pick(Pose.Strike, Pose.Volley, Pose.Header),
                Ball = BallDesign.Match,
            }
            : footballer with
            {
                Pose = footballer.Pose is Pose.Block or Pose.Run or Pose.Proud ? footballer.Pose : seed.Pick(Pose.Block, Pose.Run),
                Ball = null,
            };
    }

    /// <summary>Somebody whose whole look follows from a text.</summary>
    public static Footballer Person(string name, bool woman, FieldPosition position, Club club)
    {
        var seed = new Seed(name);
        var skin = seed.Below(Footballer.SkinTones);
        var hair = woman
            ? seed.Pick(Hair.Pony, Hair.Pony, Hair.Bun, Hair.Bun, Hair.Long, Hair.Long, Hair.Locs, Hair.Afro, Hair.Quiff, Hair.Crop)
            : seed.Pick(Hair.Crop, Hair.Crop, Hair.Quiff, Hair.Quiff, Hair.Buzz, Hair.Buzz,
                Hair.Afro, Hair.Mohawk, Hair.Bald, Hair.Locs, Hair.Bun, Hair.Long);
        var hairColour = skin switch
        {
            >= 4 => seed.Pick(0, 0, 0, 1, 1, 1, 4),
            >= 2 => seed.Pick(0, 0, 1, 1, 2, 3),
            _ => seed.Pick(0, 1, 2, 2, 3, 4, 4, 6, 6),
        };
        var beard = woman || seed.Chance(40) ? Beard.None
            : seed.Pick(Beard.Stubble, Beard.Stubble, Beard.Full, Beard.Full, Beard.Goatee, Beard.Moustache);
        if (skin >= 4 && hairColour == 4 && beard != Beard.None)
            beard = Beard.Stubble; // bleached hair goes with a dark beard at most
        var number = position switch
        {
            FieldPosition.Goalkeeper => seed.Pick(1, 1, 1, 12, 13, 34),
            FieldPosition.Defender => seed.Pick(2, 3, 4, 5, 15, 16, 22, 24, 25, 26, 28, 33),
            FieldPosition.Midfielder => seed.Pick(6, 8, 10, 14, 17, 18, 20, 21, 27, 30, 31, 36),
            _ => seed.Pick(7, 9, 11, 19, 23, 29, 32, 39, 45, 77, 99),
        };
        var kit = position == FieldPosition.Goalkeeper ? club.KeeperKit : club.Kit;
        if (position != FieldPosition.Goalkeeper && seed.Chance(60))
            kit = kit with { Boots = seed.PickApart(Boots, 0.2f, kit.Socks, club.Stock, club.Ring) };
        return new Footballer
        {
            Kit = kit,
            Skin = skin,
            Hair = hair,
            HairColour = hairColour,
            Beard = beard,
            Build = (woman ? 0.93f : 0.96f) + seed.Below(13) / 100f,
            Number = number,
            Headband = hair is not Hair.Bald and not Hair.Mohawk && seed.Chance(9)
                ? seed.PickApart([Inks.Chalk, Inks.Flare, Inks.Lamp, kit.Shirt], 0.2f, club.Stock, club.Ring) : null,
        };
    }

    static bool IsWoman(string firstName) => firstName.EndsWith('a')
        && firstName is not ("Béla" or "Emeka" or "Ikenna" or "Kwabena" or "Luca" or "Luka" or "Sefa" or "Zeca")
        || Women.Contains(firstName);

    static Pose PoseFor(FieldPosition position, Seed seed) => position switch
    {
        FieldPosition.Goalkeeper => seed.Pick(Pose.Save, Pose.Save, Pose.Save, Pose.Proud, Pose.Block),
        FieldPosition.Defender => seed.Pick(Pose.Block, Pose.Proud, Pose.Run, Pose.Header),
        FieldPosition.Midfielder => seed.Pick(Pose.Dribble, Pose.Run, Pose.Proud, Pose.Strike),
        _ => seed.Pick(Pose.Strike, Pose.Volley, Pose.Header, Pose.Dribble),
    };

    static Pose SpecialPose(CardFacts card) =>
        card.Tier == CardFacts.FirstSpecialTier && card.Position != FieldPosition.Goalkeeper ? Pose.Joy : Pose.Proud;
}
