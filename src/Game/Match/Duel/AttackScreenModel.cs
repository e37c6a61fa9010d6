using System.Diagnostics.CodeAnalysis;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Match.Duel;

/// <summary>The duel of a state, if it has one.</summary>
public sealed class AttackScreenModel
{
    public AttackScreenModel(GameModel game)
    {
        var state = game.State;
        Update = state.Attack?.Id != game.LastState?.Attack?.Id;
        (Tooltip, TooltipRework) = TooltipsOf(game.Ftue.Stage);
        if (state.Attack is not { } attack || string.IsNullOrEmpty(attack.Id))
            return;

        Player = new(game.PlayerTeam, attack, state.SkillFlipNoMatchPenalty);
        Opponent = new(game.OpponentTeam, attack, state.SkillFlipNoMatchPenalty);
        PlayerAttacking = attack.AttackingTeam == game.PlayerIndex;
        AttackResolved = attack.WinningTeam != null;
        PlayerWon = attack.WinningTeam >= 0 ? attack.WinningTeam == game.PlayerIndex : null;
        IsAtGoal = state.IsAtGoal(attack.AttackingTeam);
        AttackIsGoal = PlayerAttacking && PlayerWon == true && IsAtGoal;
        AbilityBannerModel = new(game, AbilityBannerType.Attack);

        if (state.ActiveAbility is not { } ability || !TeamAttack.IsShotblocker(ability))
            return;
        if (ability.Uid == game.LastState?.ActiveAbility?.Uid)
            return;
        if (game.Teams.ElementAtOrDefault(ability.Team)?.Cards.ElementAtOrDefault(ability.Character) is not { } goalkeeper)
            return;
        PlayerShotblocking = goalkeeper.IsPlayer;
        ShotblockerCard = new(goalkeeper, ActiveCardModel.ViewMode.SkillFlip);
        ShotblockerInPlay = goalkeeper.Position != null;
    }

    public enum TooltipType { FirstAttack, Shotblocker }

    public enum TooltipReworkType { FirstAttack, SecondAttack, FirstAttack3rdMatch, SecondAttack3rdMatch }

    /// <summary>The attack is another one than in the state before.</summary>
    public bool Update { get; }

    [MemberNotNullWhen(true, nameof(Player), nameof(Opponent), nameof(AbilityBannerModel))]
    public bool ShowScreen => Player != null && Opponent != null && AbilityBannerModel != null;

    public TeamAttack? Player { get; }

    public TeamAttack? Opponent { get; }

    public bool PlayerAttacking { get; }

    public bool AttackResolved { get; }

    /// <summary>None for a draw, and while the attack is open.</summary>
    public bool? PlayerWon { get; }

    /// <summary>The attacker scores if he wins it.</summary>
    public bool IsAtGoal { get; }

    /// <summary>The player has won it on the opponent's goal line.</summary>
    public bool AttackIsGoal { get; }

    public AbilityBannerModel? AbilityBannerModel { get; }

    /// <summary>Whose goalkeeper begins to help in this state, if one does.</summary>
    public bool? PlayerShotblocking { get; }

    /// <summary>The goalkeeper who begins to help in this state.</summary>
    public ActiveCardModel? ShotblockerCard { get; }

    public bool ShotblockerInPlay { get; }

    public TooltipType? Tooltip { get; }

    public TooltipReworkType? TooltipRework { get; }

    /// <summary>Lists the cards on the pitch, from which the skills are gathered.</summary>
    public Func<IEnumerable<PitchCardViewModel>>? PitchCards { get; set; }

    static (TooltipType?, TooltipReworkType?) TooltipsOf(string? stage) => stage switch
    {
        "firstAttack" => (TooltipType.FirstAttack, null),
        "firstAttackGoalkeeper" => (TooltipType.Shotblocker, null),
        "firstAttackRework" => (null, TooltipReworkType.FirstAttack),
        "secondAttackRework" => (null, TooltipReworkType.SecondAttack),
        "firstAttack3rdMatchRework" => (null, TooltipReworkType.FirstAttack3rdMatch),
        "secondAttack3rdMatchRework" => (null, TooltipReworkType.SecondAttack3rdMatch),
        _ => (null, null),
    };
}
