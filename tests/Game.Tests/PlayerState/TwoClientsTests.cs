using System.Diagnostics;
using System.Reactive.Linq;
using Fieldmark.Engine;
using Fieldmark.Game.Network.Api;
using Fieldmark.Game.PlayerState;
using Fieldmark.Game.Tests.Network;
using Xunit;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>One account on two machines.</summary>
public sealed class TwoClientsTests
{
    [Fact]
    public void WhatOneClientDoesTheOtherShowsWithinASecond()
    {
        using var online = new OnlineGame();
        var secret = online.SignIn();
        var here = online.Game;
        using var there = online.NewGame();
        OnlineGame.SignIn(there, secret);
        foreach (var game in new[] { here, there })
        {
            game.Inside(game.Runtime.Texts.Initialise);
            Wait(game, () => Now(game, state => state.OnWalletChanged) != null && Now(game, state => state.OnCardInventoryChanged) != null);
        }

        Do(here, here.Get<IProfileApi>().SetDisplayName("Both Sides"));
        Follows(state => state.OnProfileChanged, profile => profile?.DisplayName == "Both Sides");

        var gold = Now(there, state => state.OnWalletChanged)!["GOLD"];
        var cards = Now(there, state => state.OnCardInventoryChanged)!.CardInstances.Length;
        var offer = Now(here, state => state.OnStoreItemsChanged)!.First(item => item.CurrencyCost?.GetValueOrDefault("GOLD") is > 0 and var price && price <= gold);
        Do(here, here.Get<IStoreApi>().PurchaseItem(offer.Id));
        Follows(state => state.OnWalletChanged, wallet => wallet!["GOLD"] == gold - offer.CurrencyCost!["GOLD"]);
        Follows(state => state.OnCardInventoryChanged, inventory => inventory!.CardInstances.Length > cards);

        var deck = Now(here, state => state.OnDecksChanged)![0];
        Do(here, here.Get<IDecksApi>().UpsertDeck(deck.Id, "Shorter", deck.CardIds.Skip(1), deck.Season));
        Follows(state => state.OnDecksChanged, decks => decks![0].CardIds.SequenceEqual(deck.CardIds.Skip(1)));
        Assert.Empty(here.Log.Errors);
        Assert.Empty(there.Log.Errors);

        void Follows<T>(Func<IFrontendService, IObservable<T>> part, Func<T, bool> isRight)
        {
            var started = Stopwatch.GetTimestamp();
            Wait(there, () => isRight(Now(there, part)));
            Assert.InRange(Stopwatch.GetElapsedTime(started).TotalSeconds, 0, 1);
        }
    }

    static T Now<T>(TestGame game, Func<IFrontendService, IObservable<T>> part) => part(game.Get<IFrontendService>()).FirstAsync().Wait();

    static void Do<T>(TestGame game, IObservable<T> call) => game.First(call);

    static void Wait(TestGame game, Func<bool> condition) => game.StepUntil(condition);
}
