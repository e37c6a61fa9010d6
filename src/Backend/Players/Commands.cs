using Games.Corvane.TesselMobilePresentation.Ui.V1;
using Google.Protobuf;

namespace Fieldmark.Backend.Players;

/// <summary>Things that happened and that the player's screen shows once, whenever it comes to it.</summary>
static class Commands
{
    const string WalletFull = "wallet-full";

    /// <summary>Only that the wallet is full is said last, after the news of what has filled it.</summary>
    public static PlayerState Show(this PlayerState player, WatchResponse command, CompetitionStanding? endedWeek = null)
    {
        command.Id = Guid.NewGuid().ToString("N");
        var last = player.Commands.FindIndex(IsOfFullWallet);
        var pending = new PendingCommand(command.Id, command.ToByteArray(), endedWeek);
        return player with { Commands = player.Commands.Insert(last < 0 ? player.Commands.Count : last, pending) };
    }

    /// <summary>Lets the manager say one of his dialogues.</summary>
    public static PlayerState Hear(this PlayerState player, string dialogue) =>
        player.Show(new() { ManagerSequenceTriggered = new() { SequenceId = dialogue } });

    /// <summary>Lets the manager say why not all money has arrived: once, however often that happens until he does.</summary>
    public static PlayerState HearOfFullWallet(this PlayerState player) =>
        player.Commands.Exists(IsOfFullWallet) ? player : player.Hear(WalletFull);

    static bool IsOfFullWallet(PendingCommand command) =>
        WatchResponse.Parser.ParseFrom(command.Message).ManagerSequenceTriggered?.SequenceId == WalletFull;
}
