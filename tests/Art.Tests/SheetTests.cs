/*
 * Each test opens one Sheet, fills it cell by cell and saves it when the using ends. Widths follow
 * from 16 + columns × (cell + 16), where 16 is the sheet's gap, so cell size and sheet size must
 * change together. Samples come from fixed lists or from CardOf, which derives a card from its
 * number, so two runs can be compared.
 */
using SkiaSharp;
using Xunit;

namespace Fieldmark.Art.Tests;

/// <summary>Saves the sheets that people compare with the design. They fail only when a drawing throws.</summary>
public class SheetTests
{
    [Fact]
    public void Cards()
    {
        // Room for four columns and three rows of cards of 630 by 880, which the twelve faces
        // fill.
        using var sheet = new Sheet("sheet-cards", 16 + 4 * 646, 16 + 3 * 896);
        // The faces span the tiers 1 to 12 except 6, with and without ability, and several numbers
        // of copies. Those of tiers 10 to 12 leave costs, texts and skills empty.
        PrintedFace[] faces =
        [
            new(new("CARD_01_00014", "Dario", "Venn", "Averno Tide", FieldPosition.Forward, 1), 4, 8, 2, 4, "FW", "014",
                ["crosshair-simple", "wind"]),
            new(new("CARD_01_00087", "Ama", "Quillard", "Solenne", FieldPosition.Midfielder, 5, HasAbility: true), 5, 7, 5, 5, "MF", "087",
                ["magnet-straight", "wind", "megaphone-simple"], "Playmaker", "When placed, you may discard a card,\nthen draw one."),
            new(
                new("CARD_01_00203", "Tobi", "Marrash", "Kestrel Quay", FieldPosition.Forward, 9, HasAbility: true), 7, 11, 3, 6, "FW",
                "203",
                ["barbell", "crosshair-simple", "wind"], "First Touch", "+2 attack this turn when he receives a\npass."),
            new(new("CARD_01_00001", "Ines", "Valcour", "Monte Ocaso", FieldPosition.Forward, 10), 0, 0, 0, 0, "", "", []),
            new(new("CARD_01_00002", "Noor", "Haldane", "Ilvesta", FieldPosition.Goalkeeper, 3, HasAbility: true), 2, 0, 6, 4, "GK", "002",
                ["magnet-straight", "megaphone-simple"], "Shotblocker", "+1 defence on your goal line."),
            new(new("CARD_01_00301", "Sefa", "Brannik", "Kestrel Quay", FieldPosition.Defender, 4, Copies: 25), 4, 4, 8, 3, "DF", "112",
                ["barbell", "megaphone-simple"]),
            new(new("CARD_01_00302", "Yara", "Costin", "Brackwater", FieldPosition.Forward, 7, Copies: 1), 5, 8, 3, 5, "FW", "140",
                ["wind", "crosshair-simple"]),
            new(new("CARD_01_00303", "Luka", "Oderin", "Averno Tide", FieldPosition.Midfielder, 11), 0, 0, 0, 0, "", "", []),
            new(new("CARD_01_00304", "Gunnar", "Ulvestrand", "Skarnvik", FieldPosition.Defender, 9, Copies: 3), 6, 2, 12, 6, "DF", "155",
                ["barbell"]),
            new(new("CARD_01_00305", "Davi", "Pedrosul", "Costa Lumen", FieldPosition.Midfielder, 2, Copies: 99, HasAbility: true), 3, 5, 4,
                3, "MF", "160",
                ["magnet-straight"], "Tiki-Taka", "Opponent \u22121 energy."),
            new(new("CARD_01_00306", "Mei", "Lianshu", "Okari Bay", FieldPosition.Forward, 8), 7, 10, 3, 6, "FW", "171", ["wind"]),
            new(new("CARD_01_00307", "Zuzana", "Hradisek", "Tarsk Union", FieldPosition.Midfielder, 12), 0, 0, 0, 0, "", "", []),
        ];
        foreach (var face in faces)
            sheet.Add(630, 880, 630, face.Draw);
    }

    [Fact]
    public void Figures()
    {
        // Five columns and three rows, so fifteen poses fit.
        using var sheet = new Sheet("sheet-figures", 16 + 5 * 416, 16 + 3 * 496);
        foreach (var (index, pose) in Enum.GetValues<Pose>().Index())
        {
            // Each pose takes the club at its own index, so there must be at least as many clubs
            // as poses.
            var club = Club.All[index];
            // A space of 800 in a cell of 400 draws at half size, so 960 units of height are in
            // view.
            sheet.Add(400, 480, 800, canvas =>
            {
                canvas.Clear(club.Stock);
                using var ring = new SKPaint { Color = club.Ring, IsAntialias = true };
                canvas.DrawCircle(400, 430, 300, ring);
                // These two poses start 70 units further left than the others.
                canvas.Translate(pose is Pose.Strike or Pose.Volley ? 330 : 400, 470);
                // Referee and manager have figures of their own. The other poses are put on a
                // generated card's footballer, unmirrored and with the same ball, so that the pose
                // is what there is to compare.
                var footballer = pose switch
                {
                    Pose.Referee => Footballer.Referee,
                    Pose.Manager => Footballer.Manager,
                    _ => CardOf(index * 7 + 3, club).Footballer with { Pose = pose, Mirrored = false, OpenMouth = pose == Pose.Joy,
                        Ball = BallDesign.Match },
                };
                footballer.Draw(canvas);
            });
        }
    }

    [Fact]
    public void Clubs()
    {
        // Eight columns and five rows make 40 cells. Each club takes two, one for the crest and
        // one for the kits, so 20 clubs fit, eight of them made up from a name.
        using var sheet = new Sheet("sheet-clubs", 16 + 8 * 236, 16 + 5 * 256);
        foreach (var club in Club.All.Concat(Enumerable.Range(0, 8).Select(i => Club.Make($"Newcomers {i}"))))
        {
            sheet.Add(220, 240, 220, canvas =>
            {
                canvas.Clear(club.Stock);
                club.Crest.Draw(canvas, 110, 125, 170);
            });
            sheet.Add(220, 240, 460, canvas =>
            {
                canvas.Clear(club.Stock);
                canvas.Translate(130, 420);
                canvas.Scale(0.85f);
                new Footballer { Kit = club.Kit, Pose = Pose.Proud, Number = 10, Ball = null }.Draw(canvas);
                // Comes after the scaling, so the goalkeeper stands 270 × 0.85, about 230 units,
                // to the right.
                canvas.Translate(270, 0);
                new Footballer { Kit = club.KeeperKit, Pose = Pose.Proud, Number = 1, Ball = null }.Draw(canvas);
            });
        }
    }

    [Fact]
    public void Generated()
    {
        // Ten columns and six rows for the sixty cards below.
        using var sheet = new Sheet("sheet-generated", 16 + 10 * 216, 16 + 6 * 296);
        for (var i = 0; i < 60; i++)
        {
            var card = CardOf(i, Club.All[i % Club.All.Count]);
            sheet.Add(200, 280, 630, canvas => CardPicture.Draw(canvas, card));
        }
    }

    /// <summary>
    /// Each data row saves a sheet of its own: 36 avatars in three rows of twelve, or backs, balls
    /// and banners together.
    /// </summary>
    [Theory]
    [InlineData("sheet-avatars", 324, 12)]
    [InlineData("sheet-backs", 240, 10)]
    public void Series(string name, int cell, int columns)
    {
        var isAvatar = name == "sheet-avatars";
        using var sheet = new Sheet(name, 16 + columns * (cell + 16), isAvatar ? 16 + 3 * (cell + 16) : 2260);
        // The condition also asks for isAvatar, so the loop doesn't run at all for the other
        // sheet.
        for (var i = 1; i <= 36 && isAvatar; i++)
            sheet.Add(cell, cell, 324, canvas => LivePictures.Draw(canvas, PictureKind.Avatar, $"avatar-{i:00}"));
        if (isAvatar)
            return;
        // Multiplied before it is divided, since these are integers: 240 × 88 / 63 is 335, while
        // 88 / 63 alone would be 1.
        for (var i = 1; i <= 14; i++)
            sheet.Add(cell, cell * 88 / 63, 630, canvas => LivePictures.Draw(canvas, PictureKind.CardBack, $"back-{i:00}"));
        // Follows the backs without a new row, so the first six balls stand beside the last four
        // backs.
        for (var i = 1; i <= 14; i++)
            sheet.Add(cell, cell, 300, canvas => LivePictures.Draw(canvas, PictureKind.Ball, $"ball-{i:00}"));
        // A banner is two cells wide. At 480 by 96 with a space of 1000, 200 units of its height
        // are seen.
        for (var i = 1; i <= 18; i++)
            sheet.Add(2 * cell, 96, 1000, canvas => LivePictures.Draw(canvas, PictureKind.Banner, $"banner-{i:00}"));
    }

    [Fact]
    public void Goods()
    {
        // Eight cells of 240 fit in a row, so the packs fill the first one.
        using var sheet = new Sheet("sheet-goods", 16 + 8 * 256, 2900);
        string[] packs = ["PACK_STARTER", "PACK_23_DAILY", "PACK_SEASON", "PACK_KEEPER", "PACK_TEAM", "PACK_STAR", "PACK_ARCHIVE",
            "PACK_PERFORMER"];
        foreach (var pack in packs)
            sheet.Add(240, 300, 480, canvas => LivePictures.Draw(canvas, PictureKind.Pack, pack));
        // These draw a single part of a pack directly, in a space of 240 instead of the 480 used
        // for whole packs.
        sheet.Add(240, 300, 240, canvas => Pack.Of("PACK_SEASON").Draw(canvas, PackPart.Torn));
        sheet.Add(240, 300, 240, canvas => Pack.Of("PACK_SEASON").Draw(canvas, PackPart.Strip));
        (PictureKind, string)[] small =
        [
            (PictureKind.Currency, "GOLD"), (PictureKind.Currency, "TICKET"), (PictureKind.Currency, "COIN_21"),
            (PictureKind.CurrencyLarge, "GOLD"), (PictureKind.CurrencyLarge, "TICKET"),
            (PictureKind.StoreItem, "gold-80"), (PictureKind.StoreItem, "gold-450"), (PictureKind.StoreItem, "gold-1000"),
            (PictureKind.StoreItem, "MagneticCase"), (PictureKind.StoreItem, "TopLoader"),
            (PictureKind.StoreItem, "PennySleeve"), (PictureKind.StoreItem, "SliderBox"), (PictureKind.Pass, "pass-1"),
            (PictureKind.PassLarge, "pass-2"), (PictureKind.BundleVisual, "welcome-bundle"),
        ];
        // The space is as wide as the kind's own format, so small and large kinds all fill the
        // cell's width.
        foreach (var (kind, id) in small)
            sheet.Add(240, 240, LivePictures.Format(kind).Width, canvas => LivePictures.Draw(canvas, kind, id));
        // Two cells of 1016 with their gaps come to exactly 2064, the width of the sheet, so they
        // stand in pairs.
        foreach (var pass in (string[])["pass-1", "pass-2", "pass-3", "pass-4"])
            sheet.Add(1016, 572, 1016, canvas => LivePictures.Draw(canvas, PictureKind.PassImage, pass));
        foreach (var section in (string[])["store.free", "store.look"])
            sheet.Add(1016, 240, 1016, canvas => LivePictures.Draw(canvas, PictureKind.StoreBanner, section));
        // Starts at 1, so Club.All must hold at least nine clubs.
        foreach (var i in Enumerable.Range(1, 8))
        {
            sheet.Add(240, 252, 240, canvas => Portrait.DrawOnPitch(canvas, CardOf(i, Club.All[i])));
            sheet.Add(240, 240, 480, canvas => Portrait.DrawInPlay(canvas, CardOf(i, Club.All[i])));
        }
    }

    static readonly string[] First = ["Ado", "Bea", "Cai", "Dov", "Edda", "Faro", "Gio", "Hana", "Ivo", "Juno", "Kofi", "Lena"];

    /// <summary>
    /// Number 10, for example, gives CARD_07_00010, Kofi Surname10, position 3, tier 2 and an
    /// ability, which only multiples of 3 lack. Tiers run from 1 to 9. The number must not be
    /// negative, as it picks the first name by remainder.
    /// </summary>
    internal static CardFacts CardOf(int number, Club club) => new(
        $"CARD_07_{number:00000}", First[number % First.Length], $"Surname{number}", club.Name, (FieldPosition)(1 + number % 4),
        1 + number % 9, HasAbility: number % 3 != 0);
}
