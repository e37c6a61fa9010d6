/*
 * Shows one card of a recorded match as a full card, first with its state in the match and then
 * with its card data alone. The live labels must give cost, attack, defence and skill in the first
 * case and no text in the second.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Match.Recorded;
using Xunit;

namespace Fieldmark.Game.Tests.Ui;

public sealed class PosterStubTests
{
    [Fact]
    public void A_card_that_is_all_picture_shows_its_numbers_in_a_match_and_only_there()
    {
        using var game = new TestGame();
        // Makes all cards Collector, so the chosen one is a picture card whatever its recorded
        // tier.
        var posters = RecordedMatch.Cards.ToDictionary(card => card.Key, CardData? (card) =>
            card.Value! with { Tier = CardTier.Collector });
        var card = new GameModel(RecordedMatch.States[1], null, 0, 1, "", null, new(10, posters), GameMode.Friendly).PlayerTeam.Hand[1];
        var face = new FullCardViewModel { Model = new(card) };
        game.Runtime.Scenes.Load("Card", face);
        var stats = card.State;

        Assert.Equal($"{stats.Cost.Value} {stats.Attack.Value} {stats.Defence.Value} {stats.Skill.Value}", Said());

        face.Model = new(card.CardData);
        Assert.Equal("", Said());

        string Said() => string.Join(' ', face.Object.FindAll<Label>().Where(label => label.IsLive).Select(label => label.Text));
    }
}
