/*
 * Checks that the card collection joins card definitions, owned copies, decks and filters into one
 * sorted list, and that definitions and manager sequences survive damaged files. Definitions come
 * from files that a test replaces, copies and decks from messages of the scripted game; either may
 * arrive first. A replaced file is read while the game steps, so tests wait for its effect before
 * they check anything.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Newtonsoft.Json;
using Xunit;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>Cards and copies find each other, in whichever order they arrive, and every list is in order.</summary>
public sealed class CollectionTests : IDisposable
{
    readonly ScriptedGame _scripted = new();

    public void Dispose() => _scripted.Dispose();

    TestGame Game => _scripted.Game;

    ICardCollectionService Collection => Game.Get<ICardCollectionService>();

    /// <summary>
    /// Read anew on each use, so it follows every change; a test that compares two states has to
    /// keep the earlier one itself.
    /// </summary>
    FilteredCards List => Collection.Now(collection => collection.OnFilteredCardsChanged);

    string Ids => string.Join(' ', List.Cards.Select(card => card.CardData.Id));

    /// <summary>
    /// Replaces the whole file, so cards that are not named are gone. The wait looks only at the
    /// number of cards, which therefore has to differ from the number before.
    /// </summary>
    void Define(params (string Id, int Season, int Attack, string Position)[] cards)
    {
        _scripted.Files.Replace("card-data.json", JsonConvert.SerializeObject(new
        {
            cards = cards.ToDictionary(card => card.Id, card =>
                new { card.Id, card.Season, card.Position, Tier = "Tier 3", Wave = "WAVE 77", Attack = new { Value = card.Attack } }),
        }));
        Game.StepUntil(() => Collection.Now(collection => collection.OnDataChanged).Count == cards.Length);
    }

    [Fact]
    public void An_album_goes_by_the_numbers_on_its_cards_season_after_season()
    {
        var cards = new[] { ("a", 1, "003"), ("b", 2, "001"), ("c", 1, "001"), ("d", 1, "002") };
        _scripted.Files.Replace("card-data.json", JsonConvert.SerializeObject(new
        {
            cards = cards.ToDictionary(card => card.Item1, card => new { Id = card.Item1, Season = card.Item2, Number = card.Item3 }),
        }));
        Game.StepUntil(() => Collection.Now(collection => collection.OnDataChanged).Count == cards.Length);

        // Season 1 comes first with 001, 002, 003, and b follows although its number is also 001,
        // because it belongs to season 2.
        Assert.Equal(["c", "d", "a", "b"], Collection.SortCardListWithDefaultFilter(["a", "b", "c", "d"], gkAtFront: false));
    }

    [Fact]
    public void Lists_follow_cards_copies_and_filters()
    {
        // The copies arrive before any card is defined. "unknown" never gets a definition and
        // "hidden" belongs to season 99; neither may show up in the list.
        _scripted.Own("a", "b", "b", "unknown", "hidden");
        _scripted.Tell(
            new() { CardCollection = new()
            {
                Seasons = { new Games.Corvane.TesselMobilePresentation.V1.SeasonCardCollection { Season = 1, Points = 70 } },
            } });
        Define(
            ("c", 1, 4, "forward"), ("b", 1, 3, "goalkeeper"), ("a", 1, 3, "?"), ("other", 2, 9, "defender"),
            ("hidden", 99, 9, "defender"));
        Assert.Equal("a b", Ids);
        // Without a season the total is the four visible cards, c, b, a and other, of which a and
        // b are owned.
        Assert.Equal((4, 2, 2), (List.TotalSeasonCardCount, List.OwnedSeasonCardCount, List.SeasonCardsValue));
        Assert.True(Collection.Now(collection => collection.GetCard("a"))!.IsPrintable);
        Assert.Null(Collection.Now(collection => collection.GetCard("")));

        // This filter doesn't ask for owned cards, so c appears. Attack goes 4, 3, 3, and the tie
        // between a and b is turned round with the direction.
        Collection.SetFilterParameters(new() { Season = 1, SortType = SortType.Attack, SortDirection = SortDirection.Descending });
        Assert.Equal("c b a", Ids);
        // An override narrows the list without replacing the player's filter, which is back once
        // it is removed. The counts still cover all three cards of season 1, and its value is the
        // 70 points told above.
        Collection.SetFilterOverride(CardFilterParameters.DuplicatesOnly);
        Assert.Equal("b", Ids);
        Assert.Equal((3, 2, 70), (List.TotalSeasonCardCount, List.OwnedSeasonCardCount, List.SeasonCardsValue));
        Collection.RemoveFilterOverride();
        Assert.Equal("c b a", Ids);

        // The goalkeeper b goes first, then the chosen order by attack, with the undefined card
        // last. The default order ignores the chosen filter and puts the undefined card before
        // even the goalkeeper.
        Assert.Equal(["b", "c", "a", "unknown"], Collection.SortCardList(["unknown", "a", "b", "c"], gkAtFront: true));
        Assert.Equal(["unknown", "b", "a", "c"], Collection.SortCardListWithDefaultFilter(["c", "a", "b", "unknown"], gkAtFront: true));

        var before = List;
        Collection.SetFilterParameters(before.FilterParameters);
        // Setting equal parameters must not build a new list, so this compares the object itself
        // and not its contents.
        Assert.Same(before, List);
        Collection.SetFilterParameters(new() { InDeck = true });
        Assert.Equal("", Ids);
        // The deck arrives after the filter was set, and the list has to follow without the filter
        // being set again.
        _scripted.Tell(
            new() { Decks = new() { SeasonDecks = { [1] = new() { Decks = { ["deck-1"] = new() { Season = 1, Cards = { "c" } } } } } } });
        Assert.Equal("c", Ids);
        _scripted.Own("c");
        Assert.Equal(1, List.OwnedSeasonCardCount);
    }

    [Fact]
    public void A_damaged_file_leaves_the_last_good_cards()
    {
        Define(("a", 1, 1, "forward"));
        // The first text breaks off in the middle, the second is valid JSON without any cards.
        // Both must be logged and leave the earlier cards in place.
        foreach (var damaged in (string[])["{\"cards\": [", "{}"])
        {
            // Taken before the file is replaced, so the wait ends on a new error and not on one
            // from the round before.
            var told = Game.Log.Errors.Count();
            _scripted.Files.Replace("card-data.json", damaged);
            Game.StepUntil(() => Game.Log.Errors.Count() > told);
        }
        Assert.NotNull(Game.Get<ICardDataService>().Now(cards => cards.GetCard("a")));
        // An empty entry is no damage: this file is accepted and takes the place of the old cards,
        // so a disappears.
        _scripted.Files.Replace("card-data.json", """{"cards": {"nobody": null}}""");
        Game.StepUntil(() => Game.Get<ICardDataService>().Now(cards => cards.GetCard("a")) == null);
        Define(("b", 1, 1, "forward"), ("c", 1, 1, "forward"));
        Assert.Null(Game.Get<ICardDataService>().Now(cards => cards.GetCard("a")));
    }

    [Fact]
    public void The_manager_says_what_the_file_has()
    {
        var manager = Game.Get<IManagerService>();
        _scripted.Files.Replace(
            "manager.json",
            """{"sequences":{"z":[{"image":2,"text":{"en":"Hi"},"highlight_object":"tab","position":1},null,{"text":{}}],"a":[]}}""");
        Game.StepUntil(() => manager.Now(service => service.SequenceIds).Count > 0);
        _scripted.Files.Replace("manager.json", "oh");
        Game.StepUntil(() => Game.Log.Errors.Any(error => error.Contains("manager.json", StringComparison.Ordinal)));
        // The ids keep the order of the file, z before a, even after the damaged text that
        // followed. The empty sequence is listed too, and in z the null entry is dropped, which
        // leaves two phrases of three.
        Assert.Equal(["z", "a"], manager.Now(service => service.SequenceIds));
        var phrase = manager.Now(service => service.GetSequence("z"))![0];
        Assert.Equal(
            (2, "Hi", "tab", ManagerPosition.Right),
            (phrase.ImageVariant, phrase.LocalisedText!["en"], phrase.HighlightObject, phrase.Position));
        Assert.Equal(2, manager.Now(service => service.GetSequence("z"))!.Count);
        Assert.Null(manager.Now(service => service.GetSequence("x")));

        // Already true before the wait begins, which must not end it; only setting it again while
        // someone waits does.
        manager.SequenceComplete = true;
        var left = Game.Inside(manager.WaitForSequenceComplete);
        Game.Step(0.1);
        Assert.False(left.IsCompleted);
        manager.SequenceComplete = true;
        Game.Step(0.1);
        Assert.True(left.IsCompleted);
    }
}
