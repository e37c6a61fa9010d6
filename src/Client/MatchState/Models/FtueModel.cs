using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Client.MatchState.Models;

/// <summary>The cue of a lesson, with what it points at.</summary>
public sealed class FtueModel
{
    public FtueModel(GameState state, GameState? lastState)
    {
        State = state.Ftue;
        Stage = State.Stage;
        NewStage = Stage == lastState?.Ftue.Stage ? null : Stage;
        if (MatchJson.Read<FtueCardTargetPayload>(State.Payload) is not { } card)
            return;
        (TeamIndex, CardIndex) = (card.TeamIndex, card.CardIndex);
        if (MatchJson.Read<FtueSlotTargetPayload>(State.Payload) is { Position: { } position } slot)
            (TeamIndex, Position) = (slot.TeamIndex, position);
    }

    public FtueState State { get; }

    public string? Stage { get; }

    /// <summary>The stage, in the first state that has it.</summary>
    public string? NewStage { get; }

    public int TeamIndex { get; } = -1;

    public int CardIndex { get; } = -1;

    public Position Position { get; } = new(-1, -1);
}
