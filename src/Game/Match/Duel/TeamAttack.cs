using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Match.Duel;

/// <summary>One side of a duel.</summary>
public sealed class TeamAttack
{
    public TeamAttack(TeamModel team, AttackState attack, bool skillFlipNoMatchPenalty)
    {
        var side = attack.Teams[team.TeamIndex];
        var onPitch = team.ActiveCards.SelectMany(static column => column).Select(static slot => slot.Card)
            .Append(team.GoalkeeperSlot.Card);
        Name = team.Data.Name;
        Skills = [.. onPitch.SelectMany(static card => card?.Data.SkillTypes ?? []).Where(static skill => skill > 0).Distinct().Order()];
        Card = new(team.Cards[side.Card], team.TeamIndex == attack.AttackingTeam);
        FlippedCards = new(team, side.FlippedCards, side.RemainingFlips, skillFlipNoMatchPenalty);
        if (team.Game.State.ActiveAbility is { } ability && ability.Team == team.TeamIndex && IsShotblocker(ability))
            ShotblockerBoost = MatchJson.Read<ShotblockerPayload>(ability.Payload)?.Boost ?? 0;
    }

    public string Name { get; }

    /// <summary>What a flipped card can match: the skills of all the side's cards on the pitch.</summary>
    public SkillType[] Skills { get; }

    public AttackActiveCardModel Card { get; }

    public AttackFlippedCardsModel FlippedCards { get; }

    /// <summary>What the goalkeeper adds to the defence.</summary>
    public int ShotblockerBoost { get; }

    /// <summary>The total when everything has arrived.</summary>
    public int FinalTotal => Card.OwnValue + ShotblockerBoost + FlippedCards.Gain;

    public static bool IsShotblocker(ActiveAbility ability) =>
        string.Equals(ability.AbilityId, nameof(Ability.Shotblocker), StringComparison.OrdinalIgnoreCase);
}
