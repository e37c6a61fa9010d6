/*
 * Draws two numbers with a colon of two dots between them, empty until Show fills them in.
 */
using System.Globalization;

namespace Fieldmark.Game.Match.Moments;

/// <summary>The score in the colours of both sides, the player's goals first.</summary>
public sealed class ScoreLine : Component
{
    /// <summary>
    /// Only the letters and the dots' heights follow the size: at 100 the dots sit at 48 and 66.
    /// The numbers keep a fixed gap, from 480 to 600, and grow outwards from it.
    /// </summary>
    public ScoreLine(float size)
    {
        Player = Plain("", Letters.Dela(size, Palette.Flare), TextAlign.Right).At(70, 0, 410, size).Around(0.75f, 0.5f);
        Opponent = Plain("", Letters.Dela(size, Palette.Sky)).At(600, 0, 410, size).Around(0.25f, 0.5f);
        this.Children(Player, Dot(size * 0.48f), Dot(size * 0.66f), Opponent);
    }

    public Label Player { get; }

    public Label Opponent { get; }

    public void Show(int player, int opponent) =>
        (Player.Text, Opponent.Text) = (player.ToString(CultureInfo.InvariantCulture), opponent.ToString(CultureInfo.InvariantCulture));

    static Box Dot(float y) => new Box { Colour = Palette.Line, Radius = 14 }.Centred(28, 28, 0.5f, 0, 0, y);
}
