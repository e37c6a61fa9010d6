using Fieldmark.Art;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Moments;

/// <summary>Pictures that several big moments show.</summary>
static class Figures
{
    /// <summary>The rings behind the opponent's moments, from the outside in.</summary>
    public static readonly IReadOnlyList<SKColor> Blues =
        [0xff0d3f68, 0xff115081, 0xff17649c, 0xff1f79b8, 0xff2b90d3, 0xff3fabec, 0xff66c4f7, 0xff8fd8ff];

    public static BakedGraphic Ball(float radius) => new((canvas, _) =>
    {
        canvas.Translate(radius, radius);
        BallDesign.Match.Draw(canvas, radius - 1);
    })
    { IsSharp = true };

    /// <summary>The footballer who stands for a team: its strongest attacker.</summary>
    public static CardFacts StarOf(TeamModel team) =>
        ActiveCardModel.FactsOf(team.Cards.MaxBy(static card => card.State.Attack.BaseValue)!);
}
