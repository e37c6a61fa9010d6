using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Duel;

/// <summary>The card that attacks or defends.</summary>
public sealed class AttackActiveCardModel
{
    public AttackActiveCardModel(CharacterModel card, bool isAttacking)
    {
        CardModel = new ActiveCardModel(card, ActiveCardModel.ViewMode.Attack) { Attacks = isAttacking };
        IsAttacking = isAttacking;
        Total = new CardStatModel(isAttacking ? card.State.Attack : card.State.Defence);
        OwnValue = Total.Value;
    }

    public ActiveCardModel CardModel { get; }

    public bool IsAttacking { get; }

    /// <summary>What counts. The state has it without flips, and the screen adds them to this very model: never copy it.</summary>
    public CardStatModel Total { get; }

    /// <summary>The total before anything was added to it.</summary>
    public int OwnValue { get; }

    /// <summary>The part of the total that the goalkeeper has added so far.</summary>
    public int Help { get; set; }
}
