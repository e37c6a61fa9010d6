using Fieldmark.Backend.Players;
using Fieldmark.Client.Kit;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Collection.Overview;
using Microsoft.Extensions.DependencyInjection;
using SavedPlayer = Fieldmark.Backend.Players.PlayerState;

namespace Fieldmark.Game.Tests.Collection;

/// <summary>What players do on the cards page, and what the backend has of them.</summary>
static class Collector
{
    public static CardCollectionScreenModel Page(this TestGame game) =>
        game.Runtime.Scenes.FindAll<CardCollectionScreenViewModel>().Single().Model!;

    /// <summary>The cards that the grid lists, whether they are in sight or not.</summary>
    public static CardData[] Listed(this TestGame game)
    {
        var cards = game.First(game.Get<ICardDataService>().OnCardDataUpdated);
        return [.. game.Page().CardList.Select(tile => cards[tile.CardId!])];
    }

    public static void OpenCards(this TestGame game, string? tab = null)
    {
        game.Tap("Cards");
        game.Settle();
        game.StepUntil(() => game.Page() != null, "The cards page");
        if (tab != null)
            game.OpenTab(tab);
    }

    public static void OpenTab(this TestGame game, string tab)
    {
        game.Tap(game.See<CardCollectionTabViewModel>(view => view.Object.FindAll<Label>().Any(label => label.Text == tab)));
        game.Settle();
    }

    /// <param name="isSmall">In a drawer instead of the grid.</param>
    public static CardCollectionCardViewModel TileOf(this TestGame game, string cardId, bool isSmall = false) =>
        game.See<CardCollectionCardViewModel>(tile => tile.Model?.CardId == cardId && tile.Object.Width < 200 == isSmall);

    public static SceneObject Action(this CardCollectionCardViewModel tile) => tile.Object.Find("Action")!;

    public static SceneObject Named(this TestGame game, string name) => game.See<Button>(button => button.Object.Name == name).Object;

    /// <summary>Picks an option in the foremost dropdown that shows a text.</summary>
    public static void Pick(this TestGame game, string shown, string option)
    {
        game.Tap(shown);
        game.Tap(option);
        game.Step(0.1);
    }

    /// <summary>Picks an option in the dropdown below a name.</summary>
    public static void Filter(this TestGame game, string field, string option)
    {
        game.Tap(game.See<Label>(label => label.Text == field).Object.Parent!.FindAll<Dropdown>().Single());
        game.Tap(game.See<Label>(label => label.Text == option && label.Object.Path.Contains("Dropdown list")));
    }

    /// <summary>Changes the player behind the client's back, as another machine would, and waits until the client knows.</summary>
    public static void Change(this TestGame game, Func<SavedPlayer, SavedPlayer> change)
    {
        var player = game.Player();
        var before = player.State;
        game.PartsTold.Clear();
        Task.Run(() => game.Players().Change(player, null, change)).Wait();
        var changes = game.Backend!.Services.GetRequiredService<Snapshot>().Changes(before, player.State!, "en", "EUR");
        var copies = player.State!.Cards.Count;
        game.Hear(() => game.PartsTold.IsSupersetOf(TestGame.PartsOf(changes)), "The changed state");
        game.StepUntil(() => game.First(game.Get<ICardCollectionService>().OnInstancesChanged).Count == copies, "The new copies");
        game.Step(0.1);
    }

    public static void Give(this TestGame game, string cardId, int digital = 0, int printable = 0) => game.Change(player => player with
    {
        Cards = player.Cards.AddRange(
            Enumerable.Range(0, digital + printable).Select(i => new OwnedCard(Guid.NewGuid().ToString("N"), cardId, i < printable))),
    });

    /// <summary>Leaves the player with his deck alone: one digital copy of each card. Answers them, the goalkeeper first.</summary>
    public static string[] KeepOnlyTheDeck(this TestGame game)
    {
        var deck = game.StarterDeck();
        game.Change(player => player with { Cards = [.. deck.Select(id => new OwnedCard("own-" + id, id, false))] });
        return deck;
    }

    /// <summary>That of the running season, in the order of the drawer, which is known once the cards are.</summary>
    public static string[] StarterDeck(this TestGame game)
    {
        game.StepUntil(() => game.First(game.Get<ICardCollectionService>().OnDataChanged).Count > 0, "The cards");
        game.StepUntil(() => game.First(game.Get<IDecksService>().OnDecksChanged).Any(deck => deck.CardIds.Count > 0), "The deck");
        return [.. game.First(game.Get<IDecksService>().OnDecksChanged).Last(deck => deck.CardIds.Count > 0).CardIds];
    }

    static PlayerStore Players(this TestGame game) => game.Backend!.Services.GetRequiredService<PlayerStore>();

    static Backend.Players.Player Player(this TestGame game)
    {
        var id = game.First(game.Get<IRequestAuthentication>().PlayerChanged())!;
        return Task.Run(() => game.Players().Find(id)).Result!;
    }
}
