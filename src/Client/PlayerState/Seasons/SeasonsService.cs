/*
 * Keeps the latest view of the seasons in subjects, which hand their current value to each new
 * subscriber. Initialise must run first: it sets the clock and runtime, and joins the incoming
 * seasons with the synchronised time, so nothing is split until both have arrived. Split sorts the
 * seasons by that time, publishes the results and has itself run again at the next start or end.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Saved;
using Newtonsoft.Json;

namespace Fieldmark.Client.PlayerState.Seasons;

/// <summary>Tells which seasons are on whenever they arrive, the time is set anew, or one of them begins or ends.</summary>
public sealed class SeasonsService : ISeasonsService, IDisposable
{
    /// <summary>Marks seasons and cards that nobody can play.</summary>
    public const int InvalidSeason = 99;

    record struct SeasonConfig([property: JsonProperty("infoPopupEnabled")] bool IsInfoPopupEnabled);

    readonly BehaviorSubject<Season[]?> _allSeasons = new(null), _allActiveAndPreviousSeasons = new(null), _allActiveSeasons = new(null);
    readonly BehaviorSubject<Season?> _activeOrPreviousSeason = new(null), _activeSeason = new(null);
    readonly BehaviorSubject<bool> _isPopupEnabled = new(false), _hasLoaded = new(false);
    /// <summary>
    /// Assigning a new wait disposes the one before, so an older list isn't split again by a
    /// leftover wait.
    /// </summary>
    readonly SerialDisposable _nextChange = new();
    readonly CompositeDisposable _disposables = [];
    INetworkTimeService _networkTime = null!;
    Runtime _runtime = null!;

    void Initialise(
        INetworkTimeService networkTime, IFrontendService frontendService, IConfigService config, ILocalGameDataService localGameData,
        Runtime runtime)
    {
        (_networkTime, _runtime) = (networkTime, runtime);
        _disposables.Add(_nextChange);
        _disposables.Add(
            frontendService.OnSeasonsChanged.CombineLatest(networkTime.TimeSynced, (seasons, _) => seasons).Subscribe(seasons =>
            {
                // Whoever signs in anew waits for seasons of their own.
                _nextChange.Disposable = null;
                if (seasons == null)
                    _hasLoaded.OnNext(false);
                else
                    Split(seasons);
            }));
        // Changed saved data repeats the call with the same season; null is filtered out, so
        // nothing is called while no season is on.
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

    void Split(Season[] seasons)
    {
        var now = _networkTime.Date;
        // Min skips seasons with no change ahead: at 10:00, with one ending at 12:00 and another
        // starting at 11:00, the wait is one hour. It is null when nothing changes any more or the
        // array is empty.
        _nextChange.Disposable = _runtime.LookAgainAfter(
            seasons.Min(season => season.Schedule.NextChange(now)) - now, () => Split(seasons));
        // Filtering keeps the order of the array, and the last and first picked below go by that
        // order, not by dates.
        Season[] started = [.. seasons.Where(season => !season.Schedule.StartsAfter(now))];
        Season[] active = [.. started.Where(season => !season.Schedule.HasEnded(now))];
        _allActiveAndPreviousSeasons.OnNext(started);
        _activeOrPreviousSeason.OnNext(started.LastOrDefault());
        _allActiveSeasons.OnNext(active);
        _activeSeason.OnNext(active.FirstOrDefault());
        _allSeasons.OnNext(seasons);
        // Comes last, so whoever waits for it finds the lists already set.
        _hasLoaded.OnNext(true);
    }
}
