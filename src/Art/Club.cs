/*
 * Turns a club's name into its colours, kits and crest, which cards are then drawn from. The
 * static constructor fills a fixed list and a lookup by name, and lookups that find nothing go on
 * to a maker that derives a look from the name alone. Both ways meet in one factory, which works
 * out the goalkeeper's kit from the colours it must not blend into. Casting comes back to that
 * last step with other colours for the goalkeepers of its rarest cards.
 */
using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>How a club looks: what its players wear, its crest and the colours its cards are printed on.</summary>
/// <param name="Stock">The ground of its card pictures, far from the shirt in hue, so that the figure stands out.</param>
/// <param name="Ring">The disc and the rings on that ground.</param>
public sealed record Club(string Name, SKColor Stock, SKColor Ring, Kit Kit, Crest Crest)
{
    /// <summary>What the goalkeeper wears: unlike the team, and seen from afar on the card's ground.</summary>
    public required Kit KeeperKit { get; init; }

    /// <summary>The clubs of the game.</summary>
    public static IReadOnlyList<Club> All { get; }

    /// <summary>
    /// Ignores case, so "solenne" finds the same club as "Solenne".
    /// </summary>
    static readonly Dictionary<string, Club> ByName;

    /// <summary>
    /// Used for listed and made-up clubs alike, so a change here can give any goalkeeper another
    /// shirt.
    /// </summary>
    static readonly SKColor[] KeeperShirts = Inks.Run(0xbfe650, 0x9a6bff, 0x2a1a52, 0xff8ab8, 0xffd447, 0x2fcbb0, 0xff7a2f, 0x5ac4ff);

    /// <summary>
    /// Static fields with initialisers are set in the order of the text, before this body runs.
    /// Building the clubs reads KeeperShirts, which stands below All; an initialiser on All itself
    /// would run while that palette was still unset.
    /// </summary>
    static Club()
    {
        All = MakeAll();
        // Has to follow the line above, since it reads All. Two clubs whose names differ only in
        // case would throw here, and then the type could not be used at all.
        ByName = All.ToDictionary(club => club.Name, StringComparer.OrdinalIgnoreCase);
    }

    /// <summary>The club of that name. One that nobody has heard of gets colours and a crest made from its name.</summary>
    public static Club Of(string? name, Action<string>? log = null)
    {
        // The null check comes first because a dictionary throws on a null key.
        if (name is not null && ByName.TryGetValue(name, out var club))
            return club;
        // Null ends up as the empty name, so cards without a club share one look. Nothing made
        // here is added to All or ByName: each call for an unknown name builds and logs again.
        log?.Invoke($"There is no club \"{name}\"; its colours are made up");
        return Make(name ?? "");
    }

    /// <summary>A new club whose whole look follows from its name.</summary>
    public static Club Make(string name)
    {
        // Everything below is picked from this one seed, so the palettes and their order are part
        // of the result: adding or moving an entry can change the look of made-up clubs.
        var seed = new Seed(name);
        var (stock, ring) = seed.Pick(Stocks);
        // Kept apart from both the ground and the disc, because the figure stands in front of
        // both.
        var shirt = seed.PickApart(Shirts, 0.24f, stock, ring);
        // Only the shirt matters here, with a wider gap than above, as trim is seen against the
        // shirt and not against the card.
        var trim = seed.PickApart(Trims, 0.35f, shirt);
        // A coin toss decides whether the kit's last colour repeats the shirt or the trim; the
        // third colour takes the other one. With a red shirt and white trim, the last two are
        // white and red, or red and white.
        var second = seed.Chance(50) ? shirt : trim;
        var charge = seed.Pick(Charges);
        return Create(name, (stock, ring),
            new Kit(shirt, trim, second == shirt ? trim : shirt, second)
            {
                Pattern = seed.Pick(Enum.GetValues<KitPattern>()),
                Boots = seed.Pick(Inks.Chalk, Inks.Lamp, Inks.Ground),
            },
            new Crest(seed.Pick(Enum.GetValues<CrestShape>()), seed.Pick(Enum.GetValues<CrestField>()), shirt,
                Inks.Mix(shirt, Inks.Ink, 0.45f))
            {
                // The crest's main colour is the shirt's, so its edge is kept apart from that.
                // About one crest in five goes without a charge, but never that of an empty name,
                // which has no first letter to show instead.
                Edge = seed.PickApart([Inks.Chalk, Inks.Lamp, Inks.Ink], 0.35f, shirt),
                Charge = seed.Chance(80) || name.Length == 0 ? charge : null,
                Letters = name.Length == 0 ? "" : name[..1].ToUpperInvariant(),
            });
    }

    /// <summary>
    /// Listed and made-up clubs both pass through here, so KeeperKit is never written by hand and
    /// follows any change of ground, ring or shirt.
    /// </summary>
    static Club Create(string name, (SKColor Stock, SKColor Ring) paper, Kit kit, Crest crest) =>
        new(name, paper.Stock, paper.Ring, kit, crest) { KeeperKit = KeeperKitAgainst(name, [paper.Stock, paper.Ring, kit.Shirt]) };

    /// <summary>A goalkeeper's kit that stands out from the given colours.</summary>
    internal static Kit KeeperKitAgainst(string club, ReadOnlySpan<SKColor> colours)
    {
        // Seeded by the club and not by the card, so goalkeepers of one club match as long as the
        // colours to avoid are the same. Casting passes others from tier 9 up, where the shirt may
        // differ.
        var shirt = new Seed(club).PickApart(KeeperShirts, 0.25f, colours);
        // Ground is the trim only on shirts more than 0.4 away from it; nearer ones get Chalk, so
        // that the trim doesn't sink into the shirt.
        var trim = Inks.Distance(shirt, Inks.Ground) > 0.4f ? Inks.Ground : Inks.Chalk;
        return new Kit(shirt, trim, Inks.Mix(shirt, Inks.Ink, 0.25f), shirt) { LongSleeves = true };
    }

    static readonly SKColor[] Shirts = Inks.Run(0xd6246a, 0x43b7f0, 0xffd447, 0xf7f3fa, 0x12725f, 0xff5a36, 0x2f56d8, 0x7a1f3d,
        0x31204f, 0x8a4bff, 0x0f8f8f);
    static readonly SKColor[] Trims = Inks.Run(0xf7f3fa, 0x2a1538, 0xffd447, 0xe0314f, 0x0f6a5a, 0x1f3a8a, 0x8fd3f5);

    /// <summary>
    /// Ground and ring are picked as a pair, so a disc never lands on a ground it wasn't matched
    /// with.
    /// </summary>
    static readonly (SKColor, SKColor)[] Stocks =
    [
        (new(0xffffb02e), new(0xffff9417)), (new(0xffff7a59), new(0xfff9603f)), (new(0xff4cc3d9), new(0xff2eaecb)),
        (new(0xff3fcf9f), new(0xff25b98a)), (new(0xfff78fb3), new(0xffef6f9d)), (new(0xff7c6cf0), new(0xff6552e0)),
        (new(0xffffd466), new(0xfffcc23c)), (new(0xffb7dc5c), new(0xffa0c93f)),
    ];

    /// <summary>
    /// Plain text, so the compiler won't notice a misspelt name.
    /// </summary>
    static readonly string[] Charges =
    [
        "acorn", "anchor", "axe", "bird", "boat", "bridge", "butterfly", "castle-turret", "cat", "cloud-lightning", "compass-rose",
        "crown-simple", "dog", "feather", "fire", "fish-simple", "flower-lotus", "grains", "horse", "leaf", "lighthouse", "moon-stars",
        "mountains", "paw-print", "rabbit", "sailboat", "snowflake", "star", "sun", "sword", "train", "tree-evergreen", "waves",
        "windmill",
    ];

    /// <summary>
    /// The name also seeds the goalkeeper's shirt: renaming a club can change that shirt, and cards
    /// that still carry the old name get a made-up club.
    /// </summary>
    static Club[] MakeAll()
    {
        // Adds full opacity, which SKColor reads from the top byte: 0xffb02e becomes 0xffffb02e.
        // Without it the colour would be fully transparent.
        static SKColor C(uint value) => new(0xff000000 | value);
        return
        [
            Create("Averno Tide", (C(0xffb02e), C(0xff9417)),
                new(C(0xd6246a), Inks.Chalk, C(0x2a1a52), C(0xd6246a)),
                new(CrestShape.Shield, CrestField.Waves, C(0xd6246a), C(0x2a1a52)) { Charge = "sailboat", ChargeSize = 100, ChargeY = 84 }),
            Create("Kestrel Quay", (C(0xff7a59), C(0xf9603f)),
                new(C(0x43b7f0), C(0x4b1240), Inks.Chalk, C(0x4b1240))
                    { Pattern = KitPattern.Stripes, Boots = Inks.Lamp, Number = Inks.Chalk },
                new(CrestShape.Pennant, CrestField.Chief, C(0x4b1240), C(0x43b7f0)) { Charge = "bird", ChargeSize = 120, ChargeY = 100 }),
            Create("Solenne", (C(0x4cc3d9), C(0x2eaecb)),
                new(Inks.Lamp, C(0x0f6a5a), C(0x0f6a5a), Inks.Lamp) { Pattern = KitPattern.Sash, Boots = Inks.Flare },
                new(CrestShape.Round, CrestField.Rings, C(0x0f6a5a), Inks.Lamp) { Charge = "sun", ChargeSize = 96, ChargeY = 106 }),
            Create("Brackwater", (C(0x3fcf9f), C(0x25b98a)),
                new(Inks.Chalk, C(0xe0314f), C(0xe0314f), Inks.Chalk) { Pattern = KitPattern.Hoops, Boots = Inks.Ground },
                new(CrestShape.Arch, CrestField.Chevron, C(0xe0314f), Inks.Ground) { Charge = "castle-turret", ChargeY = 100 }),
            Create("Ilvesta", (C(0xf78fb3), C(0xef6f9d)),
                new(C(0x12725f), Inks.Chalk, Inks.Chalk, C(0x12725f))
                    { Pattern = KitPattern.Chevron, Boots = Inks.Lamp, Number = Inks.Lamp },
                new(CrestShape.Crown, CrestField.Pale, C(0x12725f), C(0x0a4c40))
                    { Charge = "tree-evergreen", ChargeSize = 112, ChargeY = 110 }),
            Create("Monte Ocaso", (C(0x7c6cf0), C(0x6552e0)),
                new(Inks.Flare, Inks.Ground, Inks.Ground, Inks.Flare) { Pattern = KitPattern.Halves, Number = Inks.Chalk },
                new(CrestShape.Lozenge, CrestField.Bend, Inks.Ground, Inks.Flare)
                    { Charge = "mountains", ChargeSize = 104, ChargeY = 106 }),
            Create("Vellamar", (C(0xffc766), C(0xffb13f)),
                new(C(0x2f56d8), Inks.Chalk, Inks.Chalk, C(0x2f56d8))
                    { Pattern = KitPattern.Stripes, Boots = Inks.Flare, Number = Inks.Lamp },
                new(CrestShape.Shield, CrestField.Stripes, Inks.Chalk, C(0x5a7df0))
                    { Edge = C(0x1f3a8a), Charge = "anchor", ChargeSize = 116 }),
            Create("Hollinmoor", (C(0x9fdc8f), C(0x82c973)),
                new(C(0x8a1f42), C(0x8fd3f5), C(0x8fd3f5), C(0x8a1f42))
                    { Pattern = KitPattern.Yoke, Boots = Inks.Chalk, Number = Inks.Chalk },
                new(CrestShape.Round, CrestField.Bend, C(0x8a1f42), C(0x5e1029))
                    { Edge = C(0xbfe6fb), Charge = "horse", ChargeSize = 116, ChargeY = 104 }),
            Create("Tarsk Union", (C(0xc9a6ff), C(0xb38af5)),
                new(C(0x2b2140), Inks.Lamp, C(0x2b2140), Inks.Lamp) { Pattern = KitPattern.Pins, Boots = Inks.Chalk },
                new(CrestShape.Arch, CrestField.Pale, C(0x2b2140), C(0x4a3a68)) { Edge = Inks.Lamp, Charge = "train" }),
            Create("Okari Bay", (C(0xff9f87), C(0xfb8469)),
                new(C(0x0d8f96), C(0xfff1c9), C(0xfff1c9), C(0x0d8f96))
                    { Pattern = KitPattern.Rings, Boots = Inks.Ground, Number = Inks.Ground },
                new(CrestShape.Round, CrestField.Waves, C(0x0d8f96), C(0x075c66))
                    { Edge = C(0xfff1c9), Charge = "fish-simple", ChargeSize = 104, ChargeY = 82 }),
            Create("Skarnvik", (C(0xf0647d), C(0xe04a66)),
                new(C(0xe9f3ff), C(0x1f3a8a), C(0x1f3a8a), C(0xe9f3ff)) { Pattern = KitPattern.Yoke, Boots = Inks.Lamp },
                new(CrestShape.Pennant, CrestField.Chevron, C(0x1f3a8a), C(0x3f63c9))
                    { Edge = C(0xe9f3ff), Charge = "axe", ChargeSize = 104, ChargeY = 84 }),
            Create("Costa Lumen", (C(0x5ecbe8), C(0x3bb6da)),
                new(C(0xff7b2e), C(0x5b1fa8), Inks.Chalk, C(0xff7b2e))
                    { Pattern = KitPattern.Sash, Boots = Inks.Chalk, Number = Inks.Chalk },
                new(CrestShape.Crown, CrestField.Rings, C(0x5b1fa8), C(0x7a35cf))
                    { Edge = C(0xffe08a), Charge = "lighthouse", ChargeY = 108 }),
        ];
    }
}
