/*
 * Turns both teams' slots into the slot models that CardGridViewModel pairs with its views. They
 * are built once, with the grid, so a later state of the game needs a new CardGridModel.
 */
using Fieldmark.Client.MatchState.Models;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>The slots of both teams.</summary>
public sealed class CardGridModel(GameModel game)
{
    public sealed record CardColumnModel(IReadOnlyList<CardSlotModel> Slots);

    public IReadOnlyList<CardColumnModel> PlayerSlots { get; } = ColumnsOf(game.PlayerTeam);

    public CardSlotModel PlayerGoalkeeper { get; } = new(game.PlayerTeam.GoalkeeperSlot);

    public IReadOnlyList<CardColumnModel> OpponentSlots { get; } = ColumnsOf(game.OpponentTeam);

    public CardSlotModel OpponentGoalkeeper { get; } = new(game.OpponentTeam.GoalkeeperSlot);

    /// <summary>
    /// Columns and slots keep their order, because the view matches them by index.
    /// </summary>
    static CardColumnModel[] ColumnsOf(TeamModel team) =>
        Array.ConvertAll(team.ActiveCards, static column => new CardColumnModel([.. column.Select(slot => new CardSlotModel(slot))]));
}
