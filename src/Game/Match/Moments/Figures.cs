using Fieldmark.Art;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Moments;

/// <summary>Pictures that several big moments show.</summary>
static class Figures
{
    public static BakedGraphic Ball(float radius) => new((canvas, _) =>
    {
        canvas.Translate(radius, radius);
        BallDesign.Match.Draw(canvas, radius - 1);
    })
    { IsSharp = true, IsIntricate = true };

    /// <summary>The footballer who stands for a team: its strongest attacker.</summary>
    public static CardFacts StarOf(TeamModel team) =>
        ActiveCardModel.FactsOf(team.Cards.MaxBy(static card => card.State.Attack.BaseValue)!);
}
