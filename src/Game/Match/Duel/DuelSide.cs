namespace Fieldmark.Game.Match.Duel;

/// <summary>One side's half of the duel: who it is, the duelling card, the flips, and the skills that they can match.</summary>
public sealed class DuelSide : Component
{
    readonly Shape _icon = Icon("shield", 48);
    readonly Label _name = Plain("", Letters.Dela(46)), _role = Text("duel.defends", Letters.Condensed(38, Palette.Chalk.WithAlpha(200)));

    public DuelSide(bool isPlayer)
    {
        Card = new AttackActiveCardViewModel(isPlayer);
        FlippedCards = new AttackFlippedCardsViewModel(isPlayer, Card);
        Skills = new SkillTray(isPlayer);
        (_name.Wrap, _name.SmallestScale, _role.Wrap) = (false, 0.6f, false);
        _role.And(new LayoutElement { MinWidth = 170 });
        this.Children(
            SideBySide(16).At(40, isPlayer ? 1826 : 36, 880, 64).Children(_icon, _name, _role),
            Card, FlippedCards);
    }

    public AttackActiveCardViewModel Card { get; }

    public AttackFlippedCardsViewModel FlippedCards { get; }

    /// <summary>Lies apart from the rest: it is seen over the pitch before the duel opens.</summary>
    public SkillTray Skills { get; }

    /// <summary>Everything but the duelling card, with all flips still to come.</summary>
    public void Prepare(TeamAttack side)
    {
        _name.Text = side.Name;
        _role.LocText = side.Card.IsAttacking ? "duel.attacks" : "duel.defends";
        _icon.Path = Art.Icons.Path(side.Card.IsAttacking ? "soccer-ball" : "shield");
        Skills.Show(side.Skills);
        FlippedCards.Model = new(side.FlippedCards.RemainingFlips + side.FlippedCards.FlippedCards.Length);
    }

    /// <summary>The duelling card as it is after the flips, without showing them.</summary>
    public void Settle(TeamAttack side)
    {
        (side.Card.Total.Value, side.Card.Help) = (side.FinalTotal, side.ShotblockerBoost);
        Card.Model = side.Card;
        Card.ShowGain();
    }

    /// <param name="pointsOutSkills">The academy frames the icons while a match is shown.</param>
    public async Task PlayFlips(TeamAttack side, bool pointsOutSkills)
    {
        foreach (var flip in side.FlippedCards.FlippedCards.Where(static flip => flip.Matches))
            flip.HighlightIcons = () =>
            {
                Skills.IsPointedOut = pointsOutSkills;
                return Skills.ShowMatch(flip.MatchingSkills);
            };
        await FlippedCards.TransitionToModel(side.FlippedCards);
        Skills.IsPointedOut = false;
        // When one attack follows another without a curtain, the flips were added to the card before.
        if (Card.Model != side.Card)
            Settle(side);
        Card.ShowGain();
    }
}
