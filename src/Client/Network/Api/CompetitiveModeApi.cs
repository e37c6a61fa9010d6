/*
 * Covers the competitive mode: the search for a match, the check of a deck and the leaderboard.
 * The check is a single question with one response, while the leaderboard is a stream that is
 * watched.
 */
using Games.Corvane.TesselMobilePresentation.Competitive.V1;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Grpc.Core;

namespace Fieldmark.Client.Network.Api;

/// <inheritdoc cref="ICompetitiveModeApi"/>
public sealed class CompetitiveModeApi : GameModeApi<CompetitiveModeService.CompetitiveModeServiceClient>, ICompetitiveModeApi
{
    /// <summary>
    /// The lambda and the request fit only the inherited overload, so this doesn't call itself
    /// although both take three arguments.
    /// </summary>
    public Task<FindMatchStream> FindMatch(string deckId, int season, CancellationToken cancellationToken) =>
        FindMatch(options => Client.FindMatch(options), new FindMatchRequest { DeckId = deckId, Season = season }, cancellationToken);

    public IObservable<ValidateDeckResponse> ValidateDeck(IEnumerable<string> cardIds, int season) =>
        Ask(options => Client.ValidateDeckAsync(new() { CardIds = { cardIds }, Season = season }, options));

    public IObservable<WatchCompetitionLeaderboardResponse> WatchLeaderboard(string competitionID, string weekID) =>
        Watch(options => Client.WatchCompetitionLeaderboard(new() { CompetitionId = competitionID, WeekId = weekID }, options));

    protected override CompetitiveModeService.CompetitiveModeServiceClient CreateClient(ChannelBase channel) => new(channel);
}
