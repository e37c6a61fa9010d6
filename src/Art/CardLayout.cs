using SkiaSharp;

namespace Fieldmark.Art;

/// <summary>
/// Where everything is on a card of 630 x 880; a smaller card scales all of it. The downloaded picture holds the paper, the stub,
/// the picture with the footballer, the crest and the cost's disc. Numbers, names, icons and texts are drawn live on top, since
/// numbers change in a match and texts follow the language. Posters have nothing live.
/// </summary>
public static class CardLayout
{
    public const float Width = 630, Height = 880, Radius = 40;

    /// <summary>The paper around everything that is printed, and the corners inside it.</summary>
    public const float Margin = 20, InnerRadius = 22;

    /// <summary>Where the stub ends and the picture begins.</summary>
    public const float Perforation = 142;

    public const float Right = Width - Margin;
    public static readonly SKPoint RingCentre = new(384, 300);

    /// <summary>The disc behind the footballer: with rings around it, and alone.</summary>
    public const float RingedDisc = 150, LoneDisc = 205;

    /// <summary>The middle of the stub, on which its numbers are centred.</summary>
    public const float StubCentre = 80;

    public static readonly SKPoint Cost = new(StubCentre, 84);
    public const float CostRadius = 54, CostTextSize = 74, CostBaseline = 111;

    /// <summary>Icons of attack, defence and skill, each with its number below.</summary>
    public static readonly IReadOnlyList<float> StatIcons = [177, 297, 417];
    public static readonly IReadOnlyList<float> StatBaselines = [262, 382, 502];
    public const float StatIconSize = 38;

    /// <summary>The discs of the skill types, from the top.</summary>
    public static readonly IReadOnlyList<float> SkillIcons = [560, 632, 704];
    public const float SkillRadius = 31, SkillIconSize = 42;

    public const float PositionTextSize = 50, PositionBaseline = 836;
    public static readonly SKPoint Crest = new(556, 76);
    public const float CrestWidth = 74;

    public const float FirstNameX = 164, FirstNameTextSize = 42, FirstNameOpacity = 0.72f;
    public const float SurnameX = 162, SurnameWidth = 432;
    public const float AbilityNameTextSize = 30, AbilityTextSize = 31, AbilityLineStep = 34;
    public const float TextBottom = 854;
    public const float NumberTextSize = 20, NumberRight = 606, NumberBaseline = 848;

    public static float StatTextSize(int value) => value is > 9 or < 0 ? 62 : 78;

    /// <summary>The bottom edge of the picture.</summary>
    public static float PictureBottom(bool hasAbility) => hasAbility ? 590 : 610;

    public static float FirstNameBaseline(bool hasAbility) => PictureBottom(hasAbility) + (hasAbility ? 44 : 50);

    /// <summary>A surname is this large, unless it is too wide then.</summary>
    public static float SurnameTextSize(bool hasAbility) => hasAbility ? 112 : 190;

    public static float SurnameBaseline(float textSize, bool hasAbility) =>
        FirstNameBaseline(hasAbility) + textSize * 0.7f + (hasAbility ? 12 : 20 + (190 - textSize) * 0.22f);

    public static float AbilityNameBaseline(float surnameBaseline) => surnameBaseline + 50;

    /// <summary>How high a card of this width is, in whole units, so that its edges stay sharp.</summary>
    public static float HeightAt(float width) => MathF.Round(width * Height / Width);

    /// <summary>Where marks on a card of this width may begin, so that its crest can be seen.</summary>
    public static float BelowCrestAt(float width) => (Crest.Y + CrestWidth * 0.7f) * width / Width;
}
