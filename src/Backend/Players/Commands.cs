using Games.Corvane.TesselMobilePresentation.Ui.V1;
using Google.Protobuf;

namespace Fieldmark.Backend.Players;

/// <summary>Things that happened and that the player's screen shows once, whenever it comes to it.</summary>
static class Commands
{
    public static PlayerState Show(this PlayerState player, WatchResponse command, CompetitionStanding? endedWeek = null)
    {
        command.Id = Guid.NewGuid().ToString("N");
        return player with { Commands = player.Commands.Add(new PendingCommand(command.Id, command.ToByteArray(), endedWeek)) };
    }

    /// <summary>Lets the manager say one of his dialogues.</summary>
    public static PlayerState Hear(this PlayerState player, string dialogue) =>
        player.Show(new() { ManagerSequenceTriggered = new() { SequenceId = dialogue } });

    public static bool HasYetToHear(this PlayerState player, string dialogue) => player.Commands.Exists(command =>
        WatchResponse.Parser.ParseFrom(command.Message).ManagerSequenceTriggered?.SequenceId == dialogue);
}
