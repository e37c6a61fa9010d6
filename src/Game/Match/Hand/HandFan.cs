using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Match.Hand;

/// <summary>The shape in which a side holds its cards.</summary>
/// <param name="Middle">Where a single card stands.</param>
/// <param name="Span">From the middle of the first card of a full hand to that of the last.</param>
/// <param name="Sag">How much lower the outermost cards stand.</param>
/// <param name="Spread">Degrees by which they lean outwards.</param>
/// <param name="Deck">Where new cards come from.</param>
sealed record HandFan(CardPose Middle, float Span, float Sag, float Spread, Vector2 Deck)
{
    public const float CardWidth = 256, CardHeight = CardWidth * Art.CardLayout.Height / Art.CardLayout.Width;
    public const float CardRadius = CardWidth * Art.CardLayout.Radius / Art.CardLayout.Width;

    const float FrontRise = 30;

    /// <summary>The widest step between two cards, as a part of the span.</summary>
    const float HandMaxSpacing = 0.4f;

    public static readonly HandFan Player = new(new CardPose(new Vector2(540, 1416 + CardHeight / 2)), 784, 36, 7.2f, new(584, 1990));

    public static readonly HandFan Opponent =
        new(new CardPose(new Vector2(540, 120), scale: 92 / CardWidth, flip: 180), 200, -12, -10, new(584, 40));

    public static readonly HandFan BesideGoal = Opponent with { Middle = Opponent.Middle.Moved(Vector3.UnitX * 360) };

    /// <summary>Upright and whole above the player's panel, wherever in the fan the card stands.</summary>
    public static CardPose InFront(CardPose home) =>
        home with { Centre = home.Centre with { Y = Player.Middle.Centre.Y - FrontRise }, Angle = 0 };

    public CardPose PoseOf(int index, int count)
    {
        var spacing = count < 2 ? 0 : Math.Min(HandMaxSpacing, 1f / (count - 1));
        // From -1 at the left end to 1 at the right one.
        var along = (2 * index - (count - 1)) * spacing;
        return Middle.Moved(new Vector3(along * Span / 2, along * along * Sag, 0)) with { Angle = along * Spread };
    }
}
