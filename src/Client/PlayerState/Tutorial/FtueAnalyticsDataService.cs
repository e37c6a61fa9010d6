/*
 * Each setter builds a changed copy of one immutable record and hands it to the device record,
 * which stores it and tells the subscribers of OnChanged. Most of the viewed flags go through
 * View, which first compares the old flag with the new one and has the tutorial service report a
 * step when it turns from false to true. The match counters bypass that and only feed the names
 * under which turns, passes and placed cards are reported. Initialise must run before anything
 * else, and Load before Save, which otherwise fails.
 */
using System.Reactive;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Data;

namespace Fieldmark.Client.PlayerState.Tutorial;

/// <summary>Keeps the record in "savedataftue.sav". What is seen for the first time is reported as a step of the tutorial.</summary>
public sealed class FtueAnalyticsDataService : IFtueAnalyticsDataService, IDisposable
{
    public const string FtueAnalyticsDataFilename = "savedataftue.sav";

    /// <summary>
    /// The position in this list gives the match number in the reported names, so reordering or
    /// inserting entries renumbers the matches.
    /// </summary>
    static readonly string[] Matches = ["first-match", "second-match", "third-match", "fourth-match", "fifth-match", "sixth-match"];
    static readonly string[] Ordinals = ["first", "second", "third", "fourth", "fifth"];

    readonly DeviceRecord<FtueAnalyticsData> _data = new(FtueAnalyticsDataFilename, () => new());
    /// <summary>
    /// Null until Initialise has run; View calls it without a check.
    /// </summary>
    IFtueService _ftueService = null!;
    IGameLogger _logger = null!;

    void Initialise(IFtueService ftueService, PersistentStore store, IFileIo fileIo, IGameLogger logger, Runtime runtime)
    {
        (_ftueService, _logger) = (ftueService, logger);
        _data.Attach(store, fileIo, logger, runtime);
    }

    public IObservable<FtueAnalyticsData> OnChanged => _data.Changed;

    public bool ViewedAcademyMatchInfo
    {
        get => Data.ViewedAcademyMatchInfo;
        // The old flag and the changed copy are both taken from the record before View runs, so
        // View can still tell a first look from a repeated one. The other setters that call View
        // work the same way.
        set => View(Data.ViewedAcademyMatchInfo, value, "academy_match_info", Data with { ViewedAcademyMatchInfo = value });
    }

    public bool ViewedTrainingMatchInfo
    {
        get => Data.ViewedTrainingMatchInfo;
        set => View(Data.ViewedTrainingMatchInfo, value, "training_match_info", Data with { ViewedTrainingMatchInfo = value });
    }

    public bool ViewedFriendlyMatchInfo
    {
        get => Data.ViewedFriendlyMatchInfo;
        set => View(Data.ViewedFriendlyMatchInfo, value, "friendly_match_info", Data with { ViewedFriendlyMatchInfo = value });
    }

    public bool ViewedCompetitiveMatchInfo
    {
        get => Data.ViewedCompetitiveMatchInfo;
        set => View(Data.ViewedCompetitiveMatchInfo, value, "competitive_match_info", Data with { ViewedCompetitiveMatchInfo = value });
    }

    public bool ViewedChallenges
    {
        get => Data.ViewedChallenges;
        set => View(Data.ViewedChallenges, value, "viewed_challenges", Data with { ViewedChallenges = value });
    }

    public bool ViewedSeasonPass
    {
        get => Data.ViewedSeasonPass;
        set => View(Data.ViewedSeasonPass, value, "viewed_season_pass", Data with { ViewedSeasonPass = value });
    }

    public bool ViewedConfirmName
    {
        get => Data.ViewedConfirmName;
        // The only flag reported as a step of the main way; the others that go through View are
        // reported as lying beside it.
        set => View(Data.ViewedConfirmName, value, "change_name", Data with { ViewedConfirmName = value }, isExternal: false);
    }

    public bool ViewedCustomisation
    {
        get => Data.ViewedCustomisation;
        set => View(Data.ViewedCustomisation, value, "viewed_customisation", Data with { ViewedCustomisation = value });
    }

    public bool ViewedCardInventory
    {
        get => Data.ViewedCardInventory;
        set => View(Data.ViewedCardInventory, value, "viewed_card_inventory", Data with { ViewedCardInventory = value });
    }

    public bool ViewedCardPrinting
    {
        get => Data.ViewedCardPrinting;
        set => View(Data.ViewedCardPrinting, value, "card_printing", Data with { ViewedCardPrinting = value });
    }

    public bool ViewedCardRelease
    {
        get => Data.ViewedCardRelease;
        set => View(Data.ViewedCardRelease, value, "card_release", Data with { ViewedCardRelease = value });
    }

    public bool ViewedCardTransfers
    {
        get => Data.ViewedCardTransfers;
        set => View(Data.ViewedCardTransfers, value, "card_transfers", Data with { ViewedCardTransfers = value });
    }

    public bool ViewedDecks
    {
        get => Data.ViewedDecks;
        set => View(Data.ViewedDecks, value, "decks", Data with { ViewedDecks = value });
    }

    public bool ViewedStore
    {
        get => Data.ViewedStore;
        set => View(Data.ViewedStore, value, "viewed_store", Data with { ViewedStore = value });
    }

    public bool ViewedMarket
    {
        get => Data.ViewedMarket;
        set => View(Data.ViewedMarket, value, "viewed_market", Data with { ViewedMarket = value });
    }

    public bool ViewedBuying
    {
        get => Data.ViewedBuying;
        set => View(Data.ViewedBuying, value, "buying", Data with { ViewedBuying = value });
    }

    public bool ViewedSelling
    {
        get => Data.ViewedSelling;
        set => View(Data.ViewedSelling, value, "selling", Data with { ViewedSelling = value });
    }

    // A starter pack is opened once; nothing undoes that.
    public bool ViewedFirstFtueStarterPackCards
    {
        get => Data.ViewedFirstFtueStarterPackCards;
        // The old value is or-ed in, so setting false leaves a true flag true, unlike the flags
        // above, which can be cleared. No step is reported here.
        set => _data.Change(Data with { ViewedFirstFtueStarterPackCards = Data.ViewedFirstFtueStarterPackCards || value });
    }

    public bool ViewedSecondFtueStarterPackCards
    {
        get => Data.ViewedSecondFtueStarterPackCards;
        set => _data.Change(Data with { ViewedSecondFtueStarterPackCards = Data.ViewedSecondFtueStarterPackCards || value });
    }

    public string FtueId
    {
        get => Data.FtueId;
        // The identifier and the three counters change in one copy, so no subscriber sees a new
        // match with the counts of the last one. Setting the same identifier again also resets
        // them to 1.
        set => _data.Change(Data with { FtueId = value, FtueEndTurnNumber = 1, FtuePassBallNumber = 1, FtuePlaceCardNumber = 1 });
    }

    /// <summary>
    /// IndexOf gives -1 for an unknown or empty identifier, which the added 1 turns into 0;
    /// "third-match" is at index 2 and gives 3.
    /// </summary>
    public int FtueIndex => Array.IndexOf(Matches, FtueId) + 1;

    public int FtueEndTurnNumber
    {
        get => Data.FtueEndTurnNumber;
        set => _data.Change(Data with { FtueEndTurnNumber = value });
    }

    /// <summary>
    /// With "second-match" chosen and the counter at 3 this is "m2_end_turn_3"; an unknown match
    /// gives the prefix "m0". Reading it doesn't advance the counter, which the caller has to set.
    /// </summary>
    public string FtueEndTurn => $"m{FtueIndex}_end_turn_{FtueEndTurnNumber}";

    public int FtuePassBallNumber
    {
        get => Data.FtuePassBallNumber;
        set => _data.Change(Data with { FtuePassBallNumber = value });
    }

    public string FtuePassBall => $"m{FtueIndex}_pass_ball_{FtuePassBallNumber}";

    public int FtuePlaceCardNumber
    {
        get => Data.FtuePlaceCardNumber;
        set => _data.Change(Data with { FtuePlaceCardNumber = value });
    }

    /// <summary>
    /// The counter starts at 1 and the array at 0, hence the subtraction: 1 gives "first", 5 gives
    /// "fifth". ElementAtOrDefault returns null outside the array, for 0 as well as for 6, and that
    /// becomes the empty string.
    /// </summary>
    public string FtuePlaceCardId => Ordinals.ElementAtOrDefault(FtuePlaceCardNumber - 1) ?? "";

    /// <summary>
    /// Deferred, so nothing is read until somebody subscribes, and each subscription loads again.
    /// </summary>
    public IObservable<Unit> Load() => Observable.Defer(() =>
    {
        _data.Load();
        return Observable.Return(Unit.Default);
    });

    /// <summary>
    /// Whether the record is loaded is checked on subscription, not when Save is called. The
    /// exception thrown inside Defer reaches the subscriber as an error of the stream, like a
    /// failed write. Do only logs it on the way, so the caller still has to handle it.
    /// </summary>
    public IObservable<Unit> Save() => Observable
        .Defer(() => _data.IsLoaded ? _data.Save() : throw new InvalidOperationException("Data has not been loaded yet."))
        .Do(static _ => { }, e => _logger.Error($"Local game data save failed: {(_data.IsLoaded ? $"'{e.Message}'" : e.Message)}"));

    public IObservable<Unit> DeleteFtueAnalyticsData() => _data.Delete();

    public void Dispose() => _data.Dispose();

    FtueAnalyticsData Data => _data.Value;

    /// <summary>
    /// Reports only the change from false to true. Setting true again stays silent, while clearing
    /// a flag and setting it once more reports the step a second time.
    /// </summary>
    void View(bool before, bool now, string step, FtueAnalyticsData changed, bool isExternal = true)
    {
        if (now && !before && isExternal)
            _ftueService.SendFtueExternalStageCompleteEvent(step);
        else if (now && !before)
            _ftueService.SendFtueStageCompleteEvent(step);
        // Runs whether or not a step was reported, so that clearing a flag is stored too.
        _data.Change(changed);
    }
}
