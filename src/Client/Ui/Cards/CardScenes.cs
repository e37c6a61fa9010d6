/*
 * Builds pages of sample cards for checking how tiers, seasons, waves, prints, long names and
 * tilts look. A few fixed cards are the stock, and the scenes derive the rest from them using
 * with-copies or Print, so a change to one stock card shows in many scenes. Most scenes hand names
 * and cards to Sheet, which lays them out in a grid; All places its own denser grid, and Spin
 * shows a single two-sided card. All of them get their cards from Face, which supplies the picture
 * locally. The tilted scenes then look up the finished cards again and rely on their order.
 */
using Fieldmark.Art;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>Cards to look at closely, drawn without a backend.</summary>
public static class CardScenes
{
    const string Rule = "When placed, you may discard a card, then draw one.";

    /// <summary>
    /// Has no abilities, so its copies show the layout without rules text. Every stat is given the
    /// same number twice, because a value that differs from its base is coloured as boosted or
    /// weakened.
    /// </summary>
    internal static readonly CardData Venn = new()
    {
        Id = "CARD_03_00014", Number = "014", Tier = CardTier.Base, Wave = CardWave.Wave1, Season = 2, FirstName = "Dario",
        SecondName = "Venn", Position = PlayerPosition.Forward,
        Cost = new(4, 4), Attack = new(8, 8), Defence = new(2, 2), Skill = new(4, 4), SkillTypes = [SkillType.Accuracy, SkillType.Speed],
        Club = Club.All[0].Name,
    };

    public static readonly CardData Quillard = new()
    {
        Id = "CARD_03_00087", Number = "087", Tier = CardTier.Tier5, Wave = CardWave.Wave1, Season = 2, FirstName = "Ama",
        SecondName = "Quillard", Position = PlayerPosition.Midfielder,
        Cost = new(5, 5), Attack = new(7, 7), Defence = new(5, 5), Skill = new(5, 5),
        SkillTypes = [SkillType.Control, SkillType.Speed, SkillType.Leadership], Club = Club.All[1].Name,
        Abilities = [Ability("Playmaker", Rule)],
    };

    /// <summary>
    /// A Base card that does have an ability, unlike Venn, which is why All uses it for the low
    /// tiers. The rule is written with a true minus sign, not a hyphen.
    /// </summary>
    static readonly CardData Ferrand = new()
    {
        Id = "CARD_02_00031", Number = "031", Tier = CardTier.Base, Wave = CardWave.Wave1, Season = 2, FirstName = "Kaito",
        SecondName = "Ferrand", Position = PlayerPosition.Defender,
        Cost = new(3, 3), Attack = new(2, 2), Defence = new(7, 7), Skill = new(3, 3), SkillTypes = [SkillType.Strength],
        Club = Club.All[3].Name, Abilities = [Ability("Man Marking", "The attacker in this column has \u22121 attack.")],
    };

    internal static readonly CardData Marrash = new()
    {
        Id = "CARD_03_00203", Number = "203", Tier = CardTier.Tier9, Wave = CardWave.Wave1, Season = 2, FirstName = "Tobi",
        SecondName = "Marrash", Position = PlayerPosition.Forward,
        Cost = new(7, 7), Attack = new(11, 11), Defence = new(3, 3), Skill = new(6, 6),
        SkillTypes = [SkillType.Strength, SkillType.Accuracy, SkillType.Speed], Club = Club.All[2].Name,
        Abilities = [Ability("First Touch", "+2 attack this round when he receives a pass.")],
    };

    /// <summary>
    /// Static fields are set in the order they are written, so this has to stay below Marrash, or
    /// it would copy a card that isn't there yet.
    /// </summary>
    internal static readonly CardData Valcour = Marrash with { Id = "CARD_03_00240", SecondName = "Valcour", Tier = CardTier.Collector };

    [TestScene("cards-tiers")]
    static SceneObject Tiers() => Sheet(2, ("Base", Venn), ("Tier 5", Quillard), ("Tier 9", Marrash), ("Collector", Valcour));

    /// <summary>
    /// The seasons differ only in Season, and the special wave keeps tier and text, so each
    /// difference on the page comes from the edition alone.
    /// </summary>
    [TestScene("cards-editions")]
    static SceneObject Editions() => Sheet(3,
        ("Season 1", Ferrand with { Season = 1 }), ("Season 2", Ferrand), ("Season 3", Ferrand with { Season = 3 }),
        ("Special wave", Venn with { Id = "W1", Wave = CardWave.T15 }), ("Tier 5", Quillard with { Id = "W5", Wave = CardWave.T15 }),
        ("Tier 9", Marrash with { Id = "W9", Wave = CardWave.T15 }),
        ("Base card", Venn), ("25 printed", Print(Venn, 25)), ("5 printed", Print(Venn, 5)));

    /// <summary>Every tier in three seasons, every wave, and every print: no two may be taken for each other.</summary>
    [TestScene("cards-all")]
    static SceneObject All()
    {
        const float width = 112;
        CardData[] stocks = [Ferrand, Quillard, Marrash];
        // Picks the stock card by the order of the enum's values: below Tier5 Ferrand, from Tier5
        // to below Tier9 Quillard, from Tier9 on Marrash. A new tier inserted between them changes
        // which card is shown.
        CardData Of(CardTier tier) => (tier < CardTier.Tier5 ? Ferrand : tier < CardTier.Tier9 ? Quillard : Marrash) with { Tier = tier };
        // Ten rows: three seasons of tiers 1 to 9, one row with tiers 10 to 12 for each season in
        // turn, then three rows of waves and three of prints, one for each stock card. Skip(1)
        // leaves out the wave with the lowest value. The wave rows grow with the enum, while the
        // others hold nine cards.
        CardData[][] rows =
        [
            .. Enumerable.Range(1, 3).Select(season =>
                Enumerable.Range(1, 9).Select(tier => Of((CardTier)tier) with { Season = season }).ToArray()),
            [.. Enumerable.Range(1, 3).SelectMany(season => Enumerable.Range(10, 3).Select(tier => Of((CardTier)tier) with { Season = season }))],
            .. stocks.Select(static card => Enum.GetValues<CardWave>().Skip(1).Select(wave => card with { Wave = wave }).ToArray()),
            .. stocks.Select(static card => ((int[])[199, 99, 49, 25, 14, 10, 5, 3, 1]).Select(copies => Print(card, copies)).ToArray()),
        ];
        var page = Page();
        // Cards are 112 wide and 118 apart, so the ninth ends at 14 + 8 * 118 + 112 = 1070. A
        // longer row simply runs on to the right, for nothing wraps here.
        foreach (var (row, cards) in rows.Index())
            foreach (var (column, card) in cards.Index())
                page.Children(Face(card).At(14 + column * 118, 40 + row * 186, width, width * CardLayout.Height / CardLayout.Width));
        return page;
    }

    /// <summary>
    /// The performer is no print: it keeps Quillard's wave and changes only Id and Tier.
    /// </summary>
    [TestScene("cards-parallels")]
    static SceneObject Parallels() => Sheet(3,
        ("Base /25", Print(Venn, 25)), ("Base /5", Print(Venn, 5)), ("Base /1", Print(Venn, 1)),
        ("Tier 5 /25", Print(Quillard, 25)), ("Tier 5 /5", Print(Quillard, 5)), ("Tier 5 /1", Print(Quillard, 1)),
        ("Tier 9 /25", Print(Marrash, 25)), ("Tier 9 /5", Print(Marrash, 5)),
        ("Performer", Quillard with { Id = "P", Tier = CardTier.FieldmarkPerformers }));

    [TestScene("cards-texts")]
    static SceneObject Texts() => Sheet(3, TextExamples);

    /// <summary>
    /// The same texts with Season 1 in place of the stock cards' 2, so that only the layout of the
    /// season differs from the plain scene.
    /// </summary>
    [TestScene("cards-texts-centred")]
    static SceneObject CentredTexts() => Sheet(3, [.. TextExamples.Select(static row => (row.Name, row.Card with { Season = 1 }))]);

    [TestScene("cards-texts-slanted")]
    static SceneObject SlantedTexts() => Sheet(3, [.. TextExamples.Select(static row => (row.Name, row.Card with { Season = 3 }))]);

    /// <summary>
    /// Built anew at each reading, and shared by three scenes that differ only in season. The
    /// second ability of "Two abilities" has an empty rule, to show a name standing alone.
    /// "Boosted" is the one example whose stat pairs differ, one of them going below zero.
    /// </summary>
    static (string Name, CardData Card)[] TextExamples =>
    [
        ("Long", Quillard with { Id = "L1", FirstName = "Maximiliana-Theodora", SecondName = "van der Schottenburgh" }),
        ("Long, plain", Venn with { Id = "L2", FirstName = "Jo", SecondName = "Hinterstoisserberger" }),
        ("Short", Venn with { Id = "L3", FirstName = "Li", SecondName = "Wu", Position = PlayerPosition.Goalkeeper }),
        ("German", Quillard with
        {
            Id = "L4", FirstName = "Jörg", SecondName = "Größmüller", Tier = CardTier.Tier3,
            Abilities =
                [Ability("Spielmacher", "Wird er aufgestellt, darfst du eine Karte abwerfen und danach eine Karte vom Stapel ziehen.")],
        }),
        ("Greek", Quillard with
        {
            Id = "L5", FirstName = "Ελένη", SecondName = "Παπαδόπουλος", Tier = CardTier.Tier7,
            Abilities = [Ability("Οργανωτής", "Όταν τοποθετείται, μπορείς να πετάξεις μία κάρτα και μετά να τραβήξεις μία.")],
        }),
        ("Japanese", Marrash with
        {
            Id = "L6", FirstName = "翔太", SecondName = "長谷川",
            Abilities = [Ability("司令塔", "配置した時、カードを1枚捨ててもよい。そうしたら、カードを1枚引く。")],
        }),
        ("Accents", Venn with { Id = "L7", FirstName = "Åse", SecondName = "Öğüt" }),
        ("Two abilities", Quillard with
        {
            Id = "L8",
            SecondName = "Brannik",
            Abilities = [Ability("Captain", "+1 energy when your turn begins."), Ability("Long Ball", "")],
        }),
        ("Boosted", Quillard with
        {
            Id = "L9", SecondName = "Pellanor", Cost = new(5, 3), Attack = new(7, 12), Defence = new(5, 3), Skill = new(5, -2),
        }),
    ];

    [TestScene("cards-tilted")]
    static SceneObject Tilted()
    {
        var sheet = Sheet(
            3, ("0°", Quillard), ("8°", Quillard), ("Turned 25°", Quillard), ("0°", Marrash), ("8°", Marrash), ("Turned 25°", Marrash),
            ("0°", Valcour), ("8°", Valcour), ("Turned 25°", Valcour));
        var cards = sheet.FindAll<FullCardViewModel>().ToList();
        // Goes row by row: the first card stays straight, the second is tilted in the plane, the
        // third turned about its upright axis. The number of cards must be a multiple of three, or
        // the last row reaches past the list.
        for (var i = 0; i < cards.Count; i += 3)
        {
            cards[i + 1].Object.Angle = 8;
            cards[i + 2].Object.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, 25 * MathF.PI / 180);
        }
        return sheet;
    }

    [TestScene("cards-editions-tilted")]
    static SceneObject TiltedEditions()
    {
        var sheet = Sheet(
            3, ("0°", Quillard with { Season = 1 }), ("8°", Quillard with { Season = 1 }), ("", Print(Quillard with { Season = 1 }, 5)),
            ("0°", Quillard with { Season = 3 }), ("8°", Quillard with { Season = 3 }), ("", Print(Quillard with { Season = 3 }, 25)),
            ("0°", Marrash with { Season = 3 }), ("8°", Marrash with { Season = 3 }), ("", Quillard with { Id = "W", Wave = CardWave.T15 }));
        // Here the third column is tilted by 8° too, although its label is empty: index 5 gives 5
        // % 3 = 2, hence 8.
        foreach (var (index, card) in sheet.FindAll<FullCardViewModel>().Index())
            card.Object.Angle = index % 3 == 0 ? 0 : 8;
        return sheet;
    }

    /// <summary>Turns by itself, and with the finger.</summary>
    [TestScene("card-spin")]
    static SceneObject Spin()
    {
        var front = Face(Marrash);
        using var surface = Runtime.CreateSurface(new SKSizeI((int)CardLayout.Width, (int)CardLayout.Height));
        CardBack.Plain.Draw(surface.Canvas);
        // The back has to be drawn before this, since the snapshot keeps what is on the surface
        // now. The image outlives the surface, which is disposed when the method ends.
        var back = new RawImage { Picture = surface.Snapshot() };
        var card = new SceneObject("Card", front, back).Centred(700, 978);
        card.And(new TwoSided { Front = front, Back = back });
        // The rotation area sits on the page and turns the card inside it. With a wait of 0.6
        // seconds and the default turn of 0.8, a new half turn begins about every 1.4 seconds
        // until a press cancels it.
        return Page(new Perspective { Matrix = Perspective.FromEye(new Vector2(540, 960), 2400) }.Children(card))
            .And(new DragRotationArea { RotatingObject = card, RotateWaitTime = 0.6f });
    }

    internal static CardAbility Ability(string name, string rule) => new(name, $"<style=AbilityHeading>{name}</style>", rule);

    /// <summary>
    /// Makes a limited print that points back to its card through Variant. Venn with 25 copies
    /// becomes "CARD_03_00014_25" with number "014P"; with 5 copies the Id differs but the number
    /// is the same. Tier and season stay, whereas any wave the card had is replaced.
    /// </summary>
    static CardData Print(CardData card, int copies) =>
        card with
        {
            Id = $"{card.Id}_{copies}",
            Number = $"{card.Number}P",
            Wave = CardWave.Chrome,
            Variant = new Variant("parallel", card.Id, $"{copies}", null),
        };

    static SceneObject Sheet(int columns, params (string Name, CardData Card)[] cards)
    {
        // Only 2 columns have measures of their own; any other count gets those for 3.
        var width = columns == 2 ? 490f : 324;
        var (left, stepX, stepY) = columns == 2 ? (36f, 518f, 790f) : (32f, 346f, 560f);
        var page = Page();
        for (var i = 0; i < cards.Length; i++)
        {
            // Fills rows from left to right. The division is between integers and must come before
            // the multiplication: with 3 columns, card 5 lands in column 2 of row 1, at x = 32 + 2
            // * 346 = 724 and y = 110 + 560 = 670. Its name begins 64 above and is 56 high, which
            // leaves 8 between them.
            var (x, y) = (left + i % columns * stepX, 110 + i / columns * stepY);
            page.Children(
                Plain(cards[i].Name, Letters.Dela(columns == 2 ? 46 : 32)).At(x + 4, y - 64, width, 56),
                Face(cards[i].Card).At(x, y, width, width * CardLayout.Height / CardLayout.Width));
        }
        return page;
    }

    /// <summary>A card with its picture drawn here instead of downloaded.</summary>
    internal static FullCardViewModel Face(CardData card)
    {
        var face = new FullCardViewModel { Model = new FullCardModel(card) };
        face.Art.Picture = StandIns.Of(card);
        return face;
    }
}
