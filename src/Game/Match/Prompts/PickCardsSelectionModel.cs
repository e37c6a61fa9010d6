using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Match.Hud;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>The player is asked to pick from cards that are not on the pitch.</summary>
public sealed record PickCardsSelectionModel()
{
    public PickCardsSelectionModel(GameModel game) : this()
    {
        if (game.Asked<PickCardsFromSelectionPayload>(InputRequired.PickCardsFromSelection) is not { } pick)
            return;
        (Show, Num, Optional) = (true, pick.Num, pick.Optional);
        ShowConfirmation = pick.Allows(game.InputState?.SelectedCardsFromSelection.Count ?? 0);
        SelectionCardContainerModel = new(pick.Cards.Select(card => new SelectionCardModel(game, card)));
        InputTimeModel = TurnControlsModel.TimeFor(game.State.InputRequired!);
    }

    public bool Show { get; init; }

    public bool ShowConfirmation { get; init; }

    public int Num { get; init; }

    /// <summary>Fewer will do.</summary>
    public bool Optional { get; init; }

    public SelectionCardContainerModel SelectionCardContainerModel { get; init; } = new();

    /// <summary>The prompt covers the clock, so it has one of its own.</summary>
    public TimeRemainingModel? InputTimeModel { get; init; }

    public Action? ConfirmClicked { get; set; }
}
