using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Match.Hud;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>The player is asked to pick cards on the pitch.</summary>
public sealed record ActiveCardSelectionModel()
{
    public ActiveCardSelectionModel(GameModel game) : this()
    {
        if (game.Asked<PickActiveCardsPayload>(InputRequired.PickActiveCards) is not { } pick)
            return;
        (Show, SelectionLimit, SelectionOptional) = (true, pick.Num, pick.Optional);
        NumSelected = game.InputState?.SelectedActiveCards.Count ?? 0;
        ShowConfirmation = pick.Allows(NumSelected);
        AmongOpponents = pick.Cards.All(card => card.Team == game.OpponentIndex);
        CanSurrender = game.State.CanSurrender;
        InputTimeModel = TurnControlsModel.TimeFor(game.State.InputRequired!);
    }

    public bool Show { get; init; }

    public int SelectionLimit { get; init; }

    /// <summary>Fewer will do.</summary>
    public bool SelectionOptional { get; init; }

    public bool ShowConfirmation { get; init; }

    public int NumSelected { get; init; }

    /// <summary>All the cards to pick from are the opponent's.</summary>
    public bool AmongOpponents { get; init; }

    /// <summary>The flag, too, stands here meanwhile.</summary>
    public bool CanSurrender { get; init; }

    /// <summary>The clock of the turn makes way for the prompt.</summary>
    public TimeRemainingModel? InputTimeModel { get; init; }

    public Action? ConfirmClicked { get; set; }

    public Action? SurrenderClicked { get; set; }
}
