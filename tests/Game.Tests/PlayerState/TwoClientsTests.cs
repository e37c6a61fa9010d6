/*
 * Signs two clients in to one account and checks that a change made by the first reaches the
 * second within a second of fake time. The first client changes its name, buys an offer and edits
 * a deck, in that order, and after each step Follows drives both clients until the second one's
 * observables show the result. The values to compare with are read before the change that alters
 * them.
 */
using Autofac;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Inventory;
using Fieldmark.Game.Tests.Network;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>One account on two machines.</summary>
public sealed class TwoClientsTests
{
    [Fact]
    public void WhatOneClientDoesTheOtherShowsWithinASecond()
    {
        var clock = new FakeTimeProvider(JumpingClock.Midweek);
        using var online = new OnlineGame(clock, replace: services =>
            services.RegisterInstance<IBaseAssetLoaderService<AssetType>>(new WorldFiles()));
        var secret = online.Play();
        var here = online.Game;
        using var there = online.NewGame(null);
        // The secret from the first client's sign-in leads to the same account, not to a new one.
        OnlineGame.SignIn(there, secret);
        there.WaitForState();
        var (state, collection) = (there.Get<IFrontendService>(), there.Get<ICardCollectionService>());
        // The collection fills separately from the state, and the later checks on copies need it
        // to be there.
        there.StepUntil(() => collection.Now(cards => cards.OnDataChanged).Count > 0, "The cards");

        here.First(here.Get<IProfileApi>().SetDisplayName("Both Sides"));
        Follows(state.OnProfileChanged, profile => profile?.DisplayName == "Both Sides");

        var gold = state.Now(now => now.OnWalletChanged)!["GOLD"];
        var copies = state.Now(now => now.OnCardInventoryChanged)!.CardInstances.Length;
        // Takes an offer that costs gold and that the player can afford, so the purchase goes
        // through and visibly changes the wallet.
        var offer = here.Now(now => now.OnStoreItemsChanged)!
            .First(item => item.CurrencyCost?.GetValueOrDefault("GOLD") is > 0 and var price && price <= gold);
        here.First(here.Get<IStoreApi>().PurchaseItem(offer.Id));
        Follows(state.OnWalletChanged, wallet => wallet!["GOLD"] == gold - offer.CurrencyCost!["GOLD"]);
        Follows(collection.OnFilteredCardsChanged, list => list.Cards.Sum(card => card.Copies) > copies);

        var editor = here.Get<IDecksService>();
        var deck = editor.Now(decks => decks.OnDecksChanged).First(deck => deck.CardIds.Count > 0);
        var removed = deck.CardIds[^1];
        // Set only now, because the check on the purchase counts copies over the unfiltered list.
        collection.SetFilterParameters(new() { InDeck = true });
        here.Inside(() =>
        {
            editor.RemoveCard(deck.Id, removed, deck.Season);
            editor.SaveChanges();
            return 0;
        });
        // Decks are matched by id and season together, and their cards compared as sets, so the
        // order in which they come back doesn't matter.
        Follows(there.Get<IDecksService>().OnDecksChanged, decks =>
            decks.Single(other => other.Id == deck.Id && other.Season == deck.Season).CardIds.ToHashSet()
                .SetEquals(deck.CardIds.Except([removed])));
        // The filtered list has to follow the deck as well: one card fewer than before the
        // removal.
        Follows(collection.OnFilteredCardsChanged, list => list.Cards.Length == deck.CardIds.Count - 1);
        Assert.Empty(here.Log.Errors);
        Assert.Empty(there.Log.Errors);

        void Follows<T>(IObservable<T> part, Func<T, bool> isRight)
        {
            // Whatever waits longer than that waits for ever.
            var second = clock.GetUtcNow().AddSeconds(1);
            // StepUntil moves the second client, so the first has to be stepped here or its side
            // would stand still. The clock gains 10 milliseconds a round and stops after a full
            // second, that is after 100 rounds. Answers under way may still arrive then, but a
            // timer set for later will not fire.
            there.StepUntil(() =>
            {
                here.Step();
                if (clock.GetUtcNow() < second)
                    clock.Advance(TimeSpan.FromMilliseconds(10));
                return isRight(part.Now(values => values));
            });
        }
    }
}
