/*
 * Plays visits to the cards page as a player would make them: searching, filtering, spinning a
 * card, changing tabs and meeting popups. Each test starts a TestGame at home, acts through taps,
 * keys and the helpers in Collector, and compares what the grid lists or the screen shows. Step,
 * StepUntil and Settle let the game catch up before a check; leaving them out or cutting them
 * short is at times the very point.
 */
using Fieldmark.Client.Kit;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Collection.CardView;
using Fieldmark.Game.Collection.Drawers;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Collection;

/// <summary>Looking at cards, and finding one.</summary>
public sealed class BrowsingJourneys
{
    static readonly SKPoint Grid = new(540, 900);

    [Fact]
    public void A_card_is_found_by_name_filter_and_order()
    {
        using var game = TestGame.AtHome(Player.Rich);
        game.OpenCards();
        game.Look("cards-view-rich");
        var all = game.Listed();
        // Twentieth from the end, so the list must hold at least 20 cards.
        var wanted = all[^20];

        game.Tap(game.See<TextField>());
        game.Type(wanted.SecondName);
        game.Step(0.1);
        Assert.Contains(wanted, game.Listed());
        Assert.InRange(game.Listed().Length, 1, 20);
        game.Type("zzz");
        game.See("No card matches your search and filter.");
        game.Look("cards-nothing-found");
        game.Tap(game.Named("Stop search"));
        game.StepUntil(() => game.Listed().Length == all.Length, "All cards again");
        Assert.DoesNotContain(game.Seen<Button>(), button => button.Object.Name == "Stop search");

        game.Tap("Filter");
        game.Filter("Position", "Forward");
        game.Tap("Lowest first");
        game.See("Highest first");
        // One press closes one thing.
        game.Key("Escape");
        game.Step(0.5);
        Assert.False(game.Shows("Highest first"));
        Assert.True(game.Shows("Show cards"));
        // The second Escape leaves the filter without "Show cards", so the choice of Forward is
        // dropped and the whole list stays.
        game.Key("Escape");
        game.Settle();
        Assert.Equal(all, game.Listed());

        game.Tap("Filter");
        game.Filter("Position", "Goalkeeper");
        // The best come first.
        game.Pick("Number", "Defence");
        game.Look("cards-filter");
        game.DoubleClick(game.PlaceOf("Show cards"));
        game.Settle();
        var keepers = all.Where(card => card.Position == PlayerPosition.Goalkeeper);
        // Compares the numbers, not the cards, as keepers of equal defence may stand in any order.
        Assert.Equal(keepers.Select(card => card.Defence.Value).OrderDescending(), game.Listed().Select(card => card.Defence.Value));
        game.Look("cards-filter-on");
        game.See<Box>(box => box.Object.Name == "Filter is on");

        game.Tap("Filter");
        game.Tap("Reset");
        game.Tap("Show cards");
        game.Settle();
        Assert.Equal(all, game.Listed());
        Assert.DoesNotContain(game.Seen<Box>(), box => box.Object.Name == "Filter is on");

        game.Tap(game.Named("Previous season"));
        game.StepUntil(() => game.Listed().All(card => card.Season == wanted.Season - 1), "The season before");
        game.See("Over");
        game.OpenTab("Print");
        game.See("This season is over. To print one of its cards, click the card under View.");
    }

    [Fact]
    public void A_search_ends_with_its_last_card_and_with_the_visit()
    {
        using var game = TestGame.AtHome(Player.Rich);
        game.OpenCards("Decks");
        var all = game.Listed();
        // No other card has this name, so the search finds one card or, once that is in the deck,
        // none.
        var wanted = all.First(card => all.Count(other => other.SecondName == card.SecondName) == 1);
        game.Tap(game.See<TextField>());
        game.Type(wanted.SecondName);
        game.StepUntil(() => game.Listed() is [_], "The card");
        game.Tap(game.TileOf(wanted.Id).Action());
        // With its only hit gone into Deck 1, the search ends by itself and the list shows the
        // rest.
        game.StepUntil(() => game.Listed().Length == all.Length - 1, "The others");

        // The other deck lacks that card, so the search still has something to find there.
        game.Pick("Deck 1", "Deck 2");
        game.Tap(game.See<TextField>());
        game.Type(wanted.SecondName);
        game.StepUntil(() => game.Listed() is [_], "The card");
        // A change of deck, unlike the card's own move, keeps the search: Deck 1 holds the card,
        // so nothing is found, and Deck 2 finds it again.
        game.Pick("Deck 2", "Deck 1");
        game.StepUntil(() => game.Listed() is [], "No card");
        game.Pick("Deck 1", "Deck 2");
        game.StepUntil(() => game.Listed() is [_], "The card again");
        game.Pick("Deck 2", "Deck 1");
        game.Tap(game.Named("Stop search"));

        game.Tap(game.See<TextField>());
        game.Type("zzz");
        game.See("No card matches your search and filter.");
        game.Tap("Home");
        game.Settle();
        game.OpenCards("Decks");
        // The card in the deck is still missing from the list, but the search for "zzz" is gone
        // with the visit.
        Assert.Equal(all.Length - 1, game.Listed().Length);
    }

    [Fact]
    public void A_popup_that_comes_up_while_a_page_opens_leads_back_to_that_page()
    {
        using var game = TestGame.AtHome();
        game.Tap("Cards");
        // No Settle after the tap, so the page is still opening when the popup is pushed.
        game.Get<INavigationService>().PushState("/frontend/support", new() { { "Dialog", true } });
        game.See("Find answers");
        game.Key("Escape");
        game.Step(1);
        Assert.True(game.Shows("View"));
    }

    [Fact]
    public void A_popup_that_comes_up_while_the_player_types_has_his_keys()
    {
        using var game = TestGame.AtHome(Player.Rich);
        game.OpenCards();
        var field = game.See<TextField>();
        game.Tap(field);
        game.Type("a");
        game.Get<INavigationService>().PushState("/frontend/support", new() { { "Dialog", true } });
        game.See("Find answers");
        game.Step(1);

        game.Type("b");
        game.Key("Escape");
        game.StepUntil(() => !game.Shows("Find answers"), "The popup to close");
        // Had the field behind the popup kept the keys, it would hold "ab".
        Assert.Equal("a", field.Text);
    }

    [Fact]
    public void The_player_keeps_his_place_while_he_spins_a_card_and_visits_another_page()
    {
        using var game = TestGame.AtHome(Player.Rich);
        game.OpenCards();
        game.Scroll(Grid, 8);
        game.Step(1);
        // Held for the whole test: the visit to Home must leave this very view in use, at the same
        // offset.
        var list = game.See<CardCollectionCardRowContainerViewModel>();
        var (place, listed) = (list.OffsetOf(Axis.Vertical), game.Listed());
        Assert.True(place > 500);

        game.Tap(game.See<CardCollectionCardViewModel>(tile => tile.Object.StageRect.Top is > 420 and < 1100));
        game.StepUntil(() => game.See<CardCollectionViewCardViewModel>().Model!.GlobalDigitalCount > 0, "The count of all copies");
        game.Look("cards-card");
        var card = game.See<SpinningCard>();
        var middle = game.PlaceOf(card);
        // Touched, it no longer turns by itself.
        game.Tap(middle);
        game.Step(2);
        // Read only after two seconds of rest, so that the drag alone can change the side.
        var showsFace = card.Face.Object.Active;
        game.Press(middle - new SKSize(250, 0));
        // The pointer starts where it was pressed, 250 left of the middle, and at a share of 1 is
        // 310 right of it, a drag of 560.
        game.SaveFilm("cards-spin", 0.6, eachStep: share => game.Runtime.Input.Move(0, middle + new SKSize(560 * share - 250, 0)));
        game.Step(0.1);
        game.Release();
        game.Step(2);
        Assert.NotEqual(showsFace, card.Face.Object.Active);
        game.Key("Escape");
        game.Settle();
        AssertSamePlace();

        // The client hears of a new copy, which must neither move nor reorder the list.
        game.Give(listed[0].Id, digital: 1);
        game.Tap("Home");
        game.Settle();
        game.OpenCards();
        AssertSamePlace();

        game.OpenTab("Decks");
        // The kept place belongs to the View tab; another tab begins at the top.
        Assert.Equal(0, list.OffsetOf(Axis.Vertical));

        void AssertSamePlace()
        {
            Assert.Equal(place, list.OffsetOf(Axis.Vertical));
            Assert.Equal(listed, game.Listed());
        }
    }

    [Fact]
    public void After_quick_changes_of_the_tab_only_the_last_drawer_is_out()
    {
        using var game = TestGame.AtHome();
        game.OpenCards();
        game.Look("cards-view-new");
        foreach (var tab in new[] { "Decks", "Print", "Decks", "Release", "Transfer" })
        {
            game.Tap(tab);
            // A tenth of a second, where OpenTab would settle, so the next tap comes in the middle
            // of the change.
            game.Step(0.1);
        }
        game.Settle();
        Assert.Equal(1320, game.See<CardCollectionTransfersDrawerViewModel>().Object.StageRect.Top);
        Assert.DoesNotContain(game.Texts, text => text is "Print basket" or "Release spare cards" or "Deck 1");

        game.Tap("Decks");
        game.SaveFilm("cards-drawer", 0.45);
    }

    [Fact]
    public void Each_tab_explains_itself_once_and_alone()
    {
        using var game = TestGame.AtHome();
        // Read expects an explanation at the first opening of each tab, so none may count as read
        // yet.
        game.ForgetExplanationsOfScreens();

        game.Tap("Cards");
        Read("Your collection");
        game.OpenTab("Transfer");
        Read("Transfer list");
        game.OpenTab("Decks");
        Read("Your decks");
        game.OpenTab("View");
        game.OpenTab("Decks");
        // Decks was explained before, so coming back shows nothing until Help asks for it.
        Assert.Empty(game.Seen<Popup>());
        game.Tap(game.Named("Help"));
        Read("Your decks");

        // Each limit of the transfer list speaks up when it first holds a card back.
        game.KeepOnlyTheDeck();
        // Comes after KeepOnlyTheDeck, which looks up its cards in a deck that still has some.
        game.Change(player => player with { Decks = [] });
        game.OpenTab("Transfer");
        Read("Your last keeper", isAlone: false);
        Read("Still needed");

        // Checks the one popup on screen, closes it and gives the next a second to come. With
        // isAlone false another must follow, as "Still needed" does after "Your last keeper".
        void Read(string title, bool isAlone = true)
        {
            Assert.Equal(title, game.See<Popup>().Title.Text);
            game.Look("cards-help");
            Assert.Single(game.Seen<Popup>());
            game.Tap("OK");
            game.Step(1);
            Assert.Equal(isAlone, !game.Seen<Popup>().Any());
        }
    }
}
