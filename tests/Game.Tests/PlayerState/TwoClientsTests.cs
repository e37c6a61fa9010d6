using System.Diagnostics;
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
        var secret = online.Play();
        var here = online.Game;
        using var there = online.NewGame(null);
        OnlineGame.SignIn(there, secret);
        there.WaitForState();

        here.First(here.Get<IProfileApi>().SetDisplayName("Both Sides"));
        Follows(state => state.OnProfileChanged, profile => profile?.DisplayName == "Both Sides");

        var gold = there.Now(state => state.OnWalletChanged)!["GOLD"];
        var cards = there.Now(state => state.OnCardInventoryChanged)!.CardInstances.Length;
        var offer = here.Now(state => state.OnStoreItemsChanged)!.First(item => item.CurrencyCost?.GetValueOrDefault("GOLD") is > 0 and var price && price <= gold);
        here.First(here.Get<IStoreApi>().PurchaseItem(offer.Id));
        Follows(state => state.OnWalletChanged, wallet => wallet!["GOLD"] == gold - offer.CurrencyCost!["GOLD"]);
        Follows(state => state.OnCardInventoryChanged, inventory => inventory!.CardInstances.Length > cards);

        var deck = here.Now(state => state.OnDecksChanged)![0];
        here.First(here.Get<IDecksApi>().UpsertDeck(deck.Id, "Shorter", deck.CardIds.Skip(1), deck.Season));
        Follows(state => state.OnDecksChanged, decks => decks![0].CardIds.SequenceEqual(deck.CardIds.Skip(1)));
        Assert.Empty(here.Log.Errors);
        Assert.Empty(there.Log.Errors);

        void Follows<T>(Func<IFrontendService, IObservable<T>> part, Func<T, bool> isRight)
        {
            var started = Stopwatch.GetTimestamp();
            there.StepUntil(() => isRight(there.Now(part)));
            Assert.InRange(Stopwatch.GetElapsedTime(started).TotalSeconds, 0, 1);
        }
    }
}
