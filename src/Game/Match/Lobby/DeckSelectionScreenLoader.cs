/*
 * Turns the saved choices, the seasons and the player's decks into a stream of models for the
 * screen. Select settles on a season and a remembered deck, and Model builds tabs, cards, rules
 * and season picker from them. A press on a tab or a season only writes to the local data service;
 * the screen changes when that service reports the change and the stream yields a new model.
 * CreateModel has to run before Model, because it creates the verdicts that Model reads.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.Ui.Decks;
using Fieldmark.Client.Ui.Seasons;

namespace Fieldmark.Game.Match.Lobby;

/// <summary>Lets the player choose season and deck for one kind of match. The device remembers both, and tells this loader.</summary>
public sealed class DeckSelectionScreenLoader : BaseScreenLocationLoader<DeckSelectionScreenViewModel, DeckSelectionScreenModel>
{
    /// <summary>In seconds. The page is there before the loading screen would be.</summary>
    const double LongestWaitForPictures = 0.35;

    ILocalGameDataService _localGameDataService = null!;
    IDecksService _decksService = null!;
    IMusicService _musicService = null!;
    ICardDataService _cardDataService = null!;
    ISeasonsService _seasonsService = null!;
    /// <summary>
    /// Made by the first CreateModel, kept for later ones and stopped when the loader is destroyed.
    /// </summary>
    DeckVerdicts? _verdicts;
    bool _isLeaving;

    void Initialise(
        ILocalGameDataService localGameDataService, IDecksService decksService, IMusicService musicService,
        ICardDataService cardDataService, ISeasonsService seasonsService)
    {
        (_localGameDataService, _decksService, _musicService) = (localGameDataService, decksService, musicService);
        (_cardDataService, _seasonsService) = (cardDataService, seasonsService);
    }

    protected override Task<IObservable<DeckSelectionScreenModel>?> CreateModel(Parameters? parameters)
    {
        var matchType = parameters != null && parameters.TryGetParam<MatchType>("MatchType", out var given) ? given : MatchType.Training;
        // Without the reset the buttons would stay dead if the screen were loaded again after it
        // had been left.
        _isLeaving = false;
        _verdicts ??= new(_decksService, matchType);
        _decksService.UndoChanges();
        _musicService.StartMenuMusic();
        // Nothing comes out until each source has given a value; from then on a change in one of
        // them is enough. A missing list of seasons counts as empty.
        var selection = _localGameDataService.OnChanged.CombineLatest(
            _seasonsService.AllActiveAndPreviousSeasons, _seasonsService.ActiveOrPreviousSeason, _seasonsService.ActiveSeason,
            (saved, seasons, latest, active) => Select(matchType, saved, seasons ?? [], latest, active));
        // The locale isn't passed on. Its change only has the model built again, so that texts
        // fetched while building, such as deck names, are fetched anew.
        return AtOnce(selection
            .CombineLatest(_decksService.OnDecksChanged, Runtime.Texts.OnLocaleChanged)
            .ThrottleFrame(Runtime)
            .Select(latest => Model(matchType, latest.First, latest.Second)));
    }

    protected override async Task AfterLoad(Parameters? parameters) => await this.WaitForPictures(LongestWaitForPictures);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _verdicts?.Stop();
    }

    static Selection Select(MatchType matchType, LocalGameData? saved, Season[] seasons, Season? latest, Season? active)
    {
        // Competitive matches ignore the remembered season and take the active one, which may be
        // null. Otherwise a remembered season counts only while it is listed: with 3 remembered, 4
        // and 5 listed and 5 the latest, the result is 5.
        var season = latest;
        if (matchType == MatchType.Competitive)
            season = active;
        else if (saved != null && saved.Seasons.TryGetValue(matchType, out var remembered))
            season = Array.Find(seasons, other => other.SeasonNumber == remembered) ?? latest;
        // Remembered for each kind of match and season. It is null when any step of the lookup
        // finds nothing, and Model then takes the first deck.
        var deckId = season == null ? null : saved?.SeasonDecks.GetValueOrDefault(matchType)?.GetValueOrDefault(season.SeasonNumber);
        return new(deckId, active, seasons, season);
    }

    DeckSelectionScreenModel Model(MatchType matchType, Selection selection, IReadOnlyList<Deck> allDecks)
    {
        // Having no active competition gets an error of its own; for the other kinds a missing
        // season means invalid data.
        var season = selection.Season ?? throw (matchType == MatchType.Competitive
            ? new ClientException("no_active_competition", "invalid active season")
            : new InvalidDataClientException("currentSeason", this));
        var number = season.SeasonNumber;
        // The ordinal order doesn't depend on the language. It fixes the order of the tabs and
        // also which deck is the default.
        var decks = allDecks.Where(deck => deck.Season == number).OrderBy(static deck => deck.Id, StringComparer.Ordinal).ToList();
        if (decks.Count == 0)
            throw new InvalidDataClientException("deckIds", this);
        // The remembered id may be null or belong to a deck that is no longer in this season.
        var chosen = decks.FirstOrDefault(deck => deck.Id == selection.CurDeckId, decks[0]);

        var ruleset = _verdicts!.Of(chosen).Models![0];
        var cards = new DeckSelectionCardContainerModel(
            [.. chosen.CardIds.Select(id => new DeckSelectionCardModel(_cardDataService.GetCard(id))
            {
                OnPressed = () => OpenDialog("/frontend/cards/view", new() { { "CardId", id } }),
            })],
            _decksService.DeckHasGoalkeeper(chosen.Id, number));
        var tabs = new DeckTabContainerModel { Models = [.. decks.Select(Tab)] };
        return new(matchType, SeasonPicker(matchType, selection, season), tabs, cards, ruleset)
        {
            DeckIsValid = ruleset.BrokenRules.Select(static broken => broken == null),
            OnEditDeckPressed = () => Leave("/frontend", new()
            {
                { "FrontendTab", FrontendTab.Cards },
                { "CardCollectionTab", CardCollectionTab.Decks },
                { "seasonId", season.Id },
                { "DeckId", chosen.Id },
            }),
            OnFindMatchPressed = () =>
            {
                // Only the way into a match stops the menu music; editing the deck lets it play
                // on.
                _musicService.StopMenuMusic();
                Leave($"/matchmaking/{matchType}", new() { { "seasonId", season.Id }, { "DeckId", chosen.Id } });
            },
        };

        // Selected isn't changed by the click itself but by the next model.
        DeckTabModel Tab(Deck deck) => new(_decksService.GetDeckName(deck.Id, number))
        {
            Selected = deck.Id == chosen.Id,
            OnTabClicked = () => _localGameDataService.SelectDeck(matchType, number, deck.Id),
        };
    }

    CardCollectionSeasonPickerModel SeasonPicker(MatchType matchType, Selection selection, Season season)
    {
        // In competitive mode the picker gets a single season, so there is no other to choose.
        var picker = CardCollectionSeasonPickerModel.Among(
            matchType == MatchType.Competitive ? [season] : selection.AllSeasons,
            season.SeasonNumber,
            next => _localGameDataService.SelectSeason(matchType, next.SeasonNumber));
        var isPractice = matchType is MatchType.Academy or MatchType.Training;
        // Practice always warns. Other kinds warn when the chosen season isn't the active one, say
        // 4 while 5 is active, and also when none is active.
        return picker with { ShowChallengeWarning = isPractice || season.SeasonNumber != selection.ActiveSeason?.SeasonNumber };
    }

    /// <summary>A double click leaves once.</summary>
    void Leave(string url, Parameters parameters)
    {
        if (_isLeaving)
            return;
        _isLeaving = true;
        NavigationService.PushState(url, parameters);
    }

    /// <summary>
    /// What Select hands to Model. Season is null when none could be found, and Model throws on it.
    /// </summary>
    sealed record Selection(string? CurDeckId, Season? ActiveSeason, Season[] AllSeasons, Season? Season);
}
