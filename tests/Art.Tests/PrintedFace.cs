/*
 * Draws the card's picture first and then lays costs, stats, skills, names and ability text over
 * it, at the places that CardLayout gives. The tier picks the colours, and a poster ends after the
 * picture. SheetTests passes Draw to a sheet, which has already scaled the canvas to the card's
 * own units.
 */
using SkiaSharp;

namespace Fieldmark.Art.Tests;

/// <summary>What the game draws live on a card, in its plainest form: enough to judge pictures and measures on a sheet.</summary>
sealed record PrintedFace(CardFacts Card, int Cost, int Attack, int Defence, int Skill, string Position, string Number, string[] Skills,
    string Ability = "", string Text = "")
{
    static readonly SKTypeface Dela = Font("dela-gothic-one"), Extra = Font("sofia-sans-extra-condensed-900"),
        Condensed = Font("sofia-sans-condensed-700-latin");

    /// <summary>
    /// The keys are also the names of the icons. A skill that is missing here throws when it is
    /// drawn.
    /// </summary>
    static readonly Dictionary<string, SKColor> SkillColours = new()
    {
        ["barbell"] = new(0xffff6a4d), ["wind"] = new(0xffbfe650), ["magnet-straight"] = new(0xff2fcbb0),
        ["crosshair-simple"] = new(0xff5ac4ff), ["megaphone-simple"] = new(0xffc79bff),
    };

    public void Draw(SKCanvas canvas)
    {
        CardPicture.Draw(canvas, Card);
        if (Card.IsPoster)
            return;
        // Gives three looks: tier 3 has chalk on the stub and ink for the text, tier 7 has ink for
        // both, and tier 9 has ink on the stub and chalk for the text.
        var isNight = Card.Tier >= 9;
        var stub = Card.Tier >= 5 ? Inks.Ink : Inks.Chalk;
        var text = isNight ? Inks.Chalk : Inks.Ink;
        const float middle = CardLayout.StubCentre;
        void Write(string value, SKTypeface face, float size, float x, float baseline, SKColor colour, SKTextAlign align = SKTextAlign.Left)
        {
            using var font = new SKFont(face, size);
            using var paint = new SKPaint { IsAntialias = true, Color = colour };
            canvas.DrawText(value, x, baseline, align, font, paint);
        }

        Write($"{Cost}", Dela, CardLayout.CostTextSize, middle, CardLayout.CostBaseline, Inks.Ink, SKTextAlign.Center);
        (string Icon, int Value, SKColor Colour)[] stats = [("soccer-ball", Attack, new(0xffff8a6b)), ("shield", Defence, new(0xff7fd0ff)),
            ("star-four", Skill, Inks.Lamp)];
        foreach (var (index, (icon, value, colour)) in stats.Index())
        {
            Icons.Draw(canvas, icon, middle, CardLayout.StatIcons[index], CardLayout.StatIconSize, Card.Tier >= 5 ? Inks.Ink : colour);
            Write($"{value}", Dela, CardLayout.StatTextSize(value), middle, CardLayout.StatBaselines[index], stub, SKTextAlign.Center);
        }
        foreach (var (index, skill) in Skills.Index())
        {
            // From tier 9 on, disc and icon swap their colours.
            using var disc = new SKPaint { IsAntialias = true, Color = isNight ? Inks.Ink : SkillColours[skill] };
            canvas.DrawCircle(middle, CardLayout.SkillIcons[index], CardLayout.SkillRadius, disc);
            Icons.Draw(canvas, skill, middle, CardLayout.SkillIcons[index], CardLayout.SkillIconSize,
                isNight ? SkillColours[skill] : Inks.Ink);
        }
        Write(Position, Extra, CardLayout.PositionTextSize, middle, CardLayout.PositionBaseline, stub, SKTextAlign.Center);

        Write(Card.FirstName, Extra, CardLayout.FirstNameTextSize, CardLayout.FirstNameX, CardLayout.FirstNameBaseline(Card.HasAbility),
            text.At(CardLayout.FirstNameOpacity));
        var surname = Card.Surname.ToUpperInvariant();
        using var unit = new SKFont(Extra, 100);
        // Width grows with size, so the width at 100 tells the largest size that fits. If a name
        // measures 400 there and 600 are free, 150 is the limit. An empty name divides by zero,
        // which gives infinity, and Min then takes the normal size.
        var size = Math.Min(CardLayout.SurnameTextSize(Card.HasAbility), CardLayout.SurnameWidth / (unit.MeasureText(surname) / 100));
        var baseline = CardLayout.SurnameBaseline(size, Card.HasAbility);
        if (isNight)
        {
            using var font = new SKFont(Extra, size);
            using var letters = font.GetTextPath(surname, new SKPoint(CardLayout.SurnameX, baseline));
            // The foil is painted through the letters' outline. Without Restore, the clip would
            // cut off the text that follows.
            canvas.Save();
            canvas.ClipPath(letters, antialias: true);
            Foil.Prism.Draw(canvas);
            canvas.Restore();
        }
        else
            Write(surname, Extra, size, CardLayout.SurnameX, baseline, text);
        // Hangs on the surname's baseline, so it moves along when a long name is set smaller.
        Write(Ability, Dela, CardLayout.AbilityNameTextSize, CardLayout.FirstNameX, CardLayout.AbilityNameBaseline(baseline),
            isNight ? Inks.Lamp : new SKColor(0xffc93a1c));
        // Lines break only at \n. The first stands 88 below the surname's baseline, the others one
        // step further each.
        foreach (var (line, part) in Text.Split('\n').Index())
            Write(part, Condensed, CardLayout.AbilityTextSize, CardLayout.FirstNameX,
                baseline + 88 + line * CardLayout.AbilityLineStep, text);
        Write(Number, Condensed, CardLayout.NumberTextSize, CardLayout.NumberRight, CardLayout.NumberBaseline, text.At(0.6f),
            SKTextAlign.Right);
    }

    static SKTypeface Font(string name) => SKTypeface.FromFile(Path.Combine(Sheet.Root, "content", "fonts", name + ".ttf"));
}
