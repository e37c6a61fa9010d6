/*
 * Builds a new scene tree for each face, catches the parts with Out and hands them to an
 * ActiveCardViewModel, which fills them whenever it gets a model. Parts that a face leaves out
 * stay null there and are skipped. The pitch and flipped faces share DrawHead, and the two duel
 * faces share WholeFootballer. The drawing functions run later, when CardPortrait has a card to
 * draw.
 */
using Fieldmark.Art;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Engine.Sound;

namespace Fieldmark.Game.Match.Cards;

/// <summary>The three faces of a card in play.</summary>
public static class ActiveCardFace
{
    public const float FlippedWidth = 196, FlippedHeight = 236;

    /// <summary>
    /// Where the numbers of a card in a duel begin. Whoever attacks leans his head back, and leaves the corner below it free.
    /// </summary>
    const float AttackersNumbers = 336, DefendersNumbers = 28;

    /// <summary>The head, both numbers, skills and abilities, in the colour of its side.</summary>
    public static ActiveCardViewModel OnPitch()
    {
        // The strip begins at 168, and the live picture ends there too (8 + 160). Both numbers, at
        // 178, therefore have dark ground below them whichever picture is showing. The portrait
        // comes first so that the other parts lie over it.
        var frame = new Box { Radius = 30 }.Children(
            new CardPortrait(
                static (canvas, card) => DrawHead(canvas, card.Facts, Portrait.PitchHeight, 168),
                SKRect.Create(8, 8, 224, 236), radius: 22, height: 160).Out(out var portrait),
            new RestBadge().At(8, 8, 224, 160).Out(out var rest),
            Attack().At(10, 178, 108, 62).Out(out var attack),
            Defence().At(122, 178, 108, 62).Out(out var defence),
            Skills(new Column { Spacing = 4 }.At(191, 13, 38, 150), 38).Out(out var skills),
            new Row { Spacing = 4 }.At(11, 11, 140, 44).Out(out var abilities));
        // Ability icons and the rest badge belong to this face alone. ActiveCardModel likewise
        // fills its ability list just in Pitch mode, and the view model sends the badge 0 turns in
        // other modes.
        return new SceneObject("Face", frame).Sized(Portrait.PitchWidth, Portrait.PitchHeight).With(new ActiveCardViewModel
        {
            Frame = frame, Portrait = portrait, AttackStat = attack, DefenceStat = defence, SkillTypes = skills, RestBadge = rest,
            AbilityIcons = abilities.With(new AbilityIconContainerViewModel { Template = static () => new AbilityIconViewModel(44) }),
        });
    }

    /// <summary>The whole footballer, facing the other side, and both numbers at his back. The total stands beside the card.</summary>
    public static ActiveCardViewModel InDuel(bool isPlayer)
    {
        // Both sides keep a margin of 28: on the right, 152 is the box's width of 124 plus that
        // margin.
        var x = isPlayer ? 28 : Portrait.DuelWidth - 152;
        var numbers = new Box { Colour = Palette.Ink, Radius = 20 }.At(x, DefendersNumbers, 124, 140).Children(
            Attack().At(8, 8, 108, 62).Out(out var attack), Defence().At(8, 70, 108, 62).Out(out var defence));
        var face = WholeFootballer(numbers, attack, defence);
        // Shown is raised at the end of the view model's Show, so the box moves with each model
        // and one face can serve an attacker and then a defender. At 336 the box ends at 476, just
        // above the row of names at 490.
        face.Shown += model =>
            numbers.Object.Corner = numbers.Object.Corner with { Y = model.Attacks ? AttackersNumbers : DefendersNumbers };
        return face;
    }

    /// <summary>The whole footballer alone: his skill stands beside the card.</summary>
    public static ActiveCardViewModel InPossessionFlip() => WholeFootballer(null, null, null);

    /// <summary>
    /// The portrait's drawing may depend on Facts, IsPlayer and Attacks, because CardPortrait
    /// renews it when one of these changes. If it read anything else from the card, an old drawing
    /// could stay on show.
    /// </summary>
    static ActiveCardViewModel WholeFootballer(SceneObject? numbers, PitchStat? attack, PitchStat? defence)
    {
        // The live picture starts at 16 and is 474 high, so it ends at 490, exactly where the row
        // with surname and skills begins. Change these numbers together.
        var frame = new Box { Colour = Palette.Chalk, Radius = 42, Shadow = new Shadow(0, 14, 0, Palette.Ink.WithAlpha(110)) }.Children(
            new CardPortrait(
                static (canvas, card) => Portrait.DrawInDuel(canvas, card.Facts, !card.IsPlayer, card.Attacks),
                SKRect.Create(16, 16, 438, 568), radius: 28, height: 474, reach: Portrait.DuelReach).Out(out var portrait),
            numbers,
            SideBySide(10).At(40, 490, 402, 94).Children(
                Plain("", Letters.Figures(72)).Grow().Out(out var surname),
                Skills(new Row { Spacing = 6, Alignment = new Vector2(1, 0.5f) }, 56).Out(out var skills)));
        (surname.Wrap, surname.SmallestScale) = (false, 0.45f);
        return new SceneObject("Face", frame).Sized(Portrait.DuelWidth, Portrait.DuelHeight)
            .With(new ActiveCardViewModel
            {
                Frame = frame, Portrait = portrait, Surname = surname, SkillTypes = skills, AttackStat = attack, DefenceStat = defence,
            });
    }

    /// <summary>The head, the skill value and the skills that may match.</summary>
    public static ActiveCardViewModel Flipped()
    {
        // A constant, because the static drawing function below can't capture a local variable.
        // The live picture gets the same factor as its zoom, so it shrinks like the drawing. Its
        // top is at 8 * scale and its height 156 - 8 * scale, so it ends at 156, where the strip
        // begins.
        const float scale = FlippedWidth / Portrait.PitchWidth;
        var frame = new Box { Colour = Palette.Chalk, Radius = 25, Shadow = new Shadow(0, 8, 0, Palette.Ink.WithAlpha(110)) }.Children(
            new CardPortrait(
                static (canvas, card) =>
                {
                    // From here on DrawHead measures in units of the pitch card. The height and
                    // the strip are divided by scale first, so that they come out at 236 and 156
                    // on this face.
                    canvas.Scale(scale);
                    DrawHead(canvas, card.Facts, FlippedHeight / scale, 156 / scale);
                },
                SKRect.Create(8 * scale, 8 * scale, 224 * scale, FlippedHeight - 16 * scale), radius: 22 * scale, height: 156 - 8 * scale,
                zoom: scale).Out(out var portrait),
            Plain("", Letters.Dela(56), TextAlign.Centre).At(12, 158, 60, 66).Out(out var number),
            Skills(
                new Row { Spacing = 2, Alignment = new Vector2(1, 0.5f) }.At(72, 160, 112, 66), 36,
                AudioIds.EVENTS.UI_ATTACKSKILL_HIGHLIGHT).Out(out var skills));
        (number.Wrap, number.SmallestScale) = (false, 0.5f);
        // The number starts at 158, on the dark strip that begins at 156, so it needs the colours
        // for dark ground although the frame is chalk.
        var colours = new BoostTextColourSet(Palette.Lamp, Palette.BoostedOnDark, Palette.WeakenedOnDark);
        return new SceneObject("Face", frame).Sized(FlippedWidth, FlippedHeight).With(new ActiveCardViewModel
        {
            Frame = frame, Portrait = portrait, SkillTypes = skills,
            SkillStat = number.With(new CardStatViewModel { StatText = number, Colours = colours }),
        });
    }

    static PitchStat Attack() => new("soccer-ball", Palette.FlareLip);

    static PitchStat Defence() => new("shield", Palette.SkyDark);

    /// <param name="match">Heard when a skill meets its like; the tray that gathers them has sounds of its own.</param>
    static SkillTypeContainerViewModel Skills(LayoutGroup line, float size, SoundId? match = null) =>
        line.With(
            new SkillTypeContainerViewModel { Template = () => new SkillTypeIconViewModel { AudioMatch = match }.Sized(size, size) });

    /// <summary>The head above a dark strip, inside a frame of 8.</summary>
    static void DrawHead(SKCanvas canvas, CardFacts card, float height, float strip)
    {
        using var inside = new SKRoundRect(new SKRect(8, 8, Portrait.PitchWidth - 8, height - 8), 22);
        using var ink = new SKPaint { Color = Palette.Ink, IsAntialias = true };
        // Set before Save, so it survives the Restore below and rounds the strip's lower corners
        // as well as the head's upper ones.
        canvas.ClipRoundRect(inside, antialias: true);
        canvas.Save();
        // Keeps the head out of the strip. The extra 1 lets the head run under the strip's edge,
        // so that no gap shows between them; the strip is painted afterwards and covers it.
        canvas.ClipRect(new SKRect(0, 0, Portrait.PitchWidth, strip + 1));
        Portrait.DrawOnPitch(canvas, card);
        canvas.Restore();
        // The last two numbers are a width and a height, so the rectangle runs down to strip +
        // height. The rounded clip cuts it off at height - 8.
        canvas.DrawRect(0, strip, Portrait.PitchWidth, height, ink);
    }
}
