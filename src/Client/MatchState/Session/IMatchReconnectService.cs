namespace Fieldmark.Client.MatchState.Session;

/// <summary>Brings the player back into a match that went on while the game was closed.</summary>
public interface IMatchReconnectService
{
    /// <summary>
    /// The player has lost touch with a match that may still go on. After two tries in vain he is left alone until the next start.
    /// </summary>
    bool HasLostMatch { get; }

    /// <summary>Goes to the match that was left, or else to the frontend.</summary>
    void ReconnectToMatch();

    /// <summary>Goes to a match. When that takes long to appear, the player may give it up.</summary>
    void GoToMatch(MatchStartOptions options, LocalizedString loadingText);

    /// <summary>The player won't come back to the present match.</summary>
    void DeleteMatchSave();

    /// <summary>Concedes the present match, whether it can be reached now or not, and goes to the frontend.</summary>
    void GiveUpMatch();
}
