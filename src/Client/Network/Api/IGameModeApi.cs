using Games.Corvane.TesselMobilePresentation.Competitive.V1;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;

namespace Fieldmark.Client.Network.Api;

/// <summary>A game mode that is played with the player's own decks.</summary>
public interface IGameModeApi
{
    /// <param name="cancellationToken">The player has given up.</param>
    Task<FindMatchStream> FindMatch(string deckId, int season, CancellationToken cancellationToken);

    /// <summary>Which rules of this mode the deck breaks.</summary>
    IObservable<ValidateDeckResponse> ValidateDeck(IEnumerable<string> cardIds, int season);
}

/// <summary>Matches against the computer.</summary>
public interface ITrainingModeApi : IGameModeApi;

/// <summary>Matches that nothing hangs on.</summary>
public interface IFriendlyModeApi : IGameModeApi;

/// <summary>Matches of the weekly competition.</summary>
public interface ICompetitiveModeApi : IGameModeApi
{
    IObservable<WatchCompetitionLeaderboardResponse> WatchLeaderboard(string competitionID, string weekID);
}

/// <summary>The matches in which new players learn the game.</summary>
public interface IAcademyModeApi
{
    /// <param name="ftueId">The stage to play.</param>
    Task<FindMatchStream> FindMatch(string ftueId, CancellationToken cancellationToken);
}
