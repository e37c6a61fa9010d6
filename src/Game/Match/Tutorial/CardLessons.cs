using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Game.Match.Flow;

namespace Fieldmark.Game.Match.Tutorial;

/// <summary>The steps of a lesson that have the player look at a card: it opens by itself, is explained, and closes again.</summary>
public sealed class CardLessons(MatchScreenViewModel screen, MatchCardDetail detail) : Component
{
    /// <summary>The parts of a card that can be pointed at.</summary>
    enum Part { Cost, Attack, Defence, Ability }

    static readonly Dictionary<string, (Part Part, LocalizedString[] Texts)> Explanations = new()
    {
        ["cardCostIntro"] = (Part.Cost, ["academy.cardCost"]),
        ["highlightCardCostIntroRework"] = (Part.Cost, ["academy.cardCost"]),
        ["highlightAttackIntroRework"] = (Part.Attack, ["academy.attackIntro"]),
        ["highlightDefendIntro2ndMatchRework"] = (Part.Defence, ["academy.card.defence", "academy.card.againstAttack"]),
        ["fastCardIntro"] = (Part.Ability, ["academy.card.fast"]),
        ["readyAllAbility"] = (Part.Ability, ["academy.card.ready"]),
        ["supportAbility"] = (Part.Ability, ["academy.card.support", "academy.card.supportBoost"]),
        ["previewGoalkeeper"] = (Part.Ability, ["academy.card.goalkeeper"]),
        ["previewFirstTouchCard"] = (Part.Ability, ["academy.card.firstTouch"]),
    };

    ITooltipService _tooltips = null!;

    /// <summary>Lets the lesson decide which cards open, and gives the model what it has to show on one.</summary>
    public void Wire(MatchScreenModel model, GameModel game)
    {
        if (game.Ftue.Stage is not { } stage)
            return;
        // There the player is to hold a card of his hand up himself.
        if (stage is "previewCard" or "previewCardRework")
        {
            foreach (var (card, _) in model.PlayerHandModel.CardModels)
                card.ShowDetail = null;
            foreach (var card in model.PitchCardsModel.PitchCardModels.Values)
                card.InfoClicked = null;
        }
        // Not only in the first state that says so: the pitch waits until the player has looked, whatever comes meanwhile.
        if (stage is "opponentPlaceCardRework" or "previewOpponentCardRework")
            foreach (var card in model.PitchCardsModel.PitchCardModels.Values.Where(card =>
                !card.IsPlayerCard && card.CardIndex == game.Ftue.CardIndex))
                card.InfoClicked = () => ExplainDefender(game.OpponentTeam.Cards[card.CardIndex]).RunOn();

        if (CardToActivate(game) is { } activated)
            model.ViewCardFtue = () => AskToActivate(activated);
        else if (game.Ftue.NewStage != null && Explanations.TryGetValue(stage, out var explanation) && CardOf(game) is { } shown)
            model.ViewCardFtue = () => Explain(shown, explanation.Part, explanation.Texts);
    }

    /// <summary>The player is back after a restart. If he was to use an ability, its card is all that says so.</summary>
    public void Resume(GameModel game)
    {
        if (CardToActivate(game) is { } card)
            Open(card);
    }

    void Initialise(ITooltipService tooltips) => _tooltips = tooltips;

    static CharacterModel? CardOf(GameModel game) => game.Ftue switch
    {
        { Stage: "previewGoalkeeper" } => game.PlayerTeam.Hand.FirstOrDefault(card => card.Data.Position == PlayerPosition.Goalkeeper),
        { TeamIndex: >= 0, CardIndex: >= 0 } cue => game.Teams[cue.TeamIndex].Cards[cue.CardIndex],
        _ => null,
    };

    static CharacterModel? CardToActivate(GameModel game) =>
        game.Ftue.Stage is "previewActivateCard" or "activateAbility" && CardOf(game) is { } card
        && card.Abilities.Values.Any(static ability => ability.CanActivate) ? card : null;

    async Task AskToActivate(CharacterModel card)
    {
        if (card.Team.Game.Ftue.NewStage == "previewActivateCard")
            await OpenAndSay(card, Part.Ability, "academy.card.activate");
        // Once more, for the hint on its button.
        Open(card);
    }

    async Task Explain(CharacterModel card, Part part, params LocalizedString[] texts)
    {
        await OpenAndSay(card, part, texts);
        detail.Hide();
        if (card.Team.Game.Ftue.Stage != "cardCostIntro")
            return;
        await _tooltips.CreateTooltip("academy.highlightCurrentEnergyRework").WithTarget(screen.PlayerEnergyRectTransform).Block();
        await _tooltips.CreateTooltip("academy.card.energyGain").Popup().Block();
    }

    async Task ExplainDefender(CharacterModel card)
    {
        await Explain(card, Part.Defence, "academy.card.defenderIntro", "academy.card.againstAttackIntro");
        // The pitch waits until its request to look at the card is gone.
        _tooltips.ClearTooltip();
    }

    /// <summary>Without a way to close it: the lesson does that, or the ability when it is used.</summary>
    void Open(CharacterModel card) => detail.Show(card.Team, card.CardIndex, card.Team.Game.State.InputRequired?.Id, canClose: false);

    async Task OpenAndSay(CharacterModel card, Part part, params LocalizedString[] texts)
    {
        Open(card);
        var view = detail.View;
        var target = part switch
        {
            Part.Cost => view.CostRectTransform,
            Part.Attack => view.AttackRectTransform,
            Part.Defence => view.DefendRectTransform,
            _ => view.AbilityRectTransform,
        };
        var names = Values(("FirstName", card.Data.FirstName), ("SecondName", card.Data.SecondName));
        view.HighlightEnergy(part == Part.Cost);
        view.HighlightAttackStat(part == Part.Attack);
        view.HighlightDenfenceStat(part == Part.Defence);
        // An ability without a panel of its own is printed right below the name.
        var side = part == Part.Ability && card.Abilities.Count == 0 ? TooltipPositioningType.Below : TooltipPositioningType.Auto;
        foreach (var text in texts)
            await _tooltips.CreateTooltip(text, locParams: names, positioningType: side).WithTarget(target).Block();
    }
}
