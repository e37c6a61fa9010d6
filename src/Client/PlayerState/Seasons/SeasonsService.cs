using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Saved;
using Newtonsoft.Json;

namespace Fieldmark.Client.PlayerState.Seasons;

/// <summary>Tells which seasons are on whenever they arrive or the time is set anew.</summary>
public sealed class SeasonsService : ISeasonsService, IDisposable
{
    /// <summary>Marks seasons and cards that nobody can play.</summary>
    public const int InvalidSeason = 99;

    record struct SeasonConfig([property: JsonProperty("infoPopupEnabled")] bool IsInfoPopupEnabled);

    readonly BehaviorSubject<Season[]?> _allSeasons = new(null), _allActiveAndPreviousSeasons = new(null), _allActiveSeasons = new(null);
    readonly BehaviorSubject<Season?> _activeOrPreviousSeason = new(null), _activeSeason = new(null);
    readonly BehaviorSubject<bool> _isPopupEnabled = new(false), _hasLoaded = new(false);
    readonly CompositeDisposable _disposables = [];

    void Initialise(
        INetworkTimeService networkTime, IFrontendService frontendService, IConfigService config, ILocalGameDataService localGameData)
    {
        _disposables.Add(
            frontendService.OnSeasonsChanged.CombineLatest(networkTime.TimeSynced, (seasons, _) => seasons).Subscribe(seasons =>
            {
                // Whoever signs in anew waits for seasons of their own.
                if (seasons == null)
                    _hasLoaded.OnNext(false);
                else
                    Split(seasons, networkTime.Date);
            }));
        _disposables.Add(_activeSeason.CombineLatest(localGameData.OnChanged, (active, _) => active).OfType<Season>()
            .Subscribe(active => localGameData.FollowSeason(active.SeasonNumber)));
        _disposables.Add(config.GetConfig<SeasonConfig>("/frontend/seasons")
            .Select(seasons => seasons.IsInfoPopupEnabled).DistinctUntilChanged().Subscribe(_isPopupEnabled.OnNext));
    }

    public IObservable<Season[]?> AllActiveAndPreviousSeasons => _allActiveAndPreviousSeasons;

    public IObservable<Season?> ActiveOrPreviousSeason => _activeOrPreviousSeason;

    public IObservable<Season[]?> AllActiveSeasons => _allActiveSeasons;

    public IObservable<Season?> ActiveSeason => _activeSeason;

    public IObservable<Season[]?> AllSeasons => _allSeasons;

    public IObservable<bool> IsInfoPopupAvailable => _isPopupEnabled;

    public IObservable<bool> HasLoaded => _hasLoaded;

    public void Dispose() => _disposables.Dispose();

    void Split(Season[] seasons, DateTime now)
    {
        Season[] started = [.. seasons.Where(season => !(season.StartsAt > now))];
        Season[] active = [.. started.Where(season => !(season.EndsAt < now))];
        _allActiveAndPreviousSeasons.OnNext(started);
        _activeOrPreviousSeason.OnNext(started.LastOrDefault());
        _allActiveSeasons.OnNext(active);
        _activeSeason.OnNext(active.FirstOrDefault());
        _allSeasons.OnNext(seasons);
        _hasLoaded.OnNext(true);
    }
}
