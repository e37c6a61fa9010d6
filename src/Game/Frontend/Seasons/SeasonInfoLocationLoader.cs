/*
 * Turns the seasons service's list into a model of the one season whose id came with the
 * parameters. A missing id throws before there is a stream; a season that can't be found ends the
 * stream with an error.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Seasons;

namespace Fieldmark.Game.Frontend.Seasons;

/// <summary>Follows the season that the address names.</summary>
public sealed class SeasonInfoLocationLoader : BaseScreenLocationLoader<SeasonInfoViewModel, SeasonInfoModel>
{
    ISeasonsService _seasons = null!;
    INetworkTimeService _networkTime = null!;

    void Initialise(ISeasonsService seasons, INetworkTimeService networkTime) => (_seasons, _networkTime) = (seasons, networkTime);

    protected override Task<IObservable<SeasonInfoModel>?> CreateModel(Parameters? parameters)
    {
        // The pattern turns away an empty id as well as a missing one.
        if (parameters?.GetParam<string>("seasonId") is not { Length: > 0 } id)
            throw new InvalidParamsClientException("seasonId", this);
        // Each new list is searched again, and whether the season is over is judged by network
        // time at that moment.
        return AtOnce(_seasons.AllSeasons
            .Select(seasons => seasons?.FirstOrDefault(season => season.Id == id) ?? throw new InvalidDataClientException("season", this))
            .Select(season => new SeasonInfoModel(season.DisplayName, Countdown.Until(season.EndsAt), season.EndsAt < _networkTime.Date)));
    }
}
