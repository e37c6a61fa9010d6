using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Prompts;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>Where play stands, as the player sees it.</summary>
public sealed class FieldModel(GameModel game)
{
    /// <summary>Below 0 towards the player's own goal, whichever team he is.</summary>
    public int FieldPosition { get; } = game.PlayerIndex == 0 ? game.State.FieldPosition : -game.State.FieldPosition;

    public int FieldHalfLength { get; } = game.State.FieldHalfLength;

    /// <summary>A goalkeeper is in play, the player holds his own in order to place him, or a lesson points at his slot.</summary>
    public bool GoalkeeperActive { get; } =
        game.State.Teams.Any(static team => team.ActiveGoalkeeper >= 0) || game.PlayerTeam.GoalkeeperSlot.CanPlace
        || game.Ftue.Stage is "underPressure" or "previewGoalkeeper" or "highlightGoalkeeperPlaceCard";

    /// <summary>The player picks cards on the pitch.</summary>
    public bool IsPicking { get; } = game.Asked<PickActiveCardsPayload>(InputRequired.PickActiveCards) != null;

    /// <summary>0 at the player's goal, 1 at the opponent's.</summary>
    public float TargetPosition => FieldHalfLength == 0 ? 0 : Math.Clamp(0.5f + 0.5f * FieldPosition / FieldHalfLength, 0, 1);
}
