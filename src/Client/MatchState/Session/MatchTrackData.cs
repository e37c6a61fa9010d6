using Fieldmark.Client.Core;

namespace Fieldmark.Client.MatchState.Session;

/// <summary>What analytics counts in one match. The same record is changed all through it.</summary>
public sealed class MatchTrackData(GameMode gameMode = GameMode.Invalid)
{
    public int NetworkReconnectScreenCount { get; set; }

    public int NetworkErrorCount { get; set; }

    public int OtherErrorCount { get; set; }

    public int PlayerGoals { get; set; }

    public int OpponentGoals { get; set; }

    public int PlayerYellowCards { get; set; }

    public int OpponentYellowCards { get; set; }

    public GameMode GameMode { get; } = gameMode;
}
