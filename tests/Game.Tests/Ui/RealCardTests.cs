/*
 * Plays against the backend and puts its cards through the views that players see. The first half
 * shows each card on one face in two languages and gathers the texts that don't fit. The second
 * half lays out one card of each kind in the collection list and saves pictures of its top and its
 * end. Work on the scene goes through game.Inside, and First steps in to fetch the next card data.
 */
using Fieldmark.Client.Kit;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Engine;
using Fieldmark.Engine.Layout;
using Fieldmark.Engine.Widgets;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Ui;

/// <summary>Shows the cards that the backend really deals, with the pictures that it really serves.</summary>
public class RealCardTests
{
    [Fact]
    public void Every_card_of_the_game_has_room_for_its_texts_and_gets_its_picture()
    {
        using var game = TestGame.Play();
        var cards = game.First(game.Get<ICardDataService>().OnCardDataUpdated).Values.ToArray();
        Assert.NotEmpty(cards);

        var page = new SceneObject("page");
        game.Inside(() => game.Get<SceneLoader>().Load("cards", page, SceneLayer.Overlay));
        var face = new FullCardViewModel().At(0, 0, 630, 880);
        page.Add(face);
        var cut = new List<string>();
        foreach (var (language, playmaker) in new[] { ("de", "Spielmacher"), ("en", "Playmaker") })
        {
            game.Inside(() => game.Get<IOptionsService>().Locale.Value = language);
            var translated = game.First(game.Get<ICardDataService>().OnCardDataUpdated).Values;
            // A word found in one language only proves that the data has followed the new locale,
            // before its texts are measured.
            Assert.Contains(translated, card => card.AbilityText.Contains(playmaker));
            Assert.All(translated.SelectMany(card => card.Abilities), ability => Assert.False(string.IsNullOrEmpty(ability.Explanation)));
            foreach (var card in translated)
            {
                game.Inside(() => face.Model = new FullCardModel(card));
                // Gathers the cut texts of all cards, so that one run names them all instead of
                // stopping at the first.
                cut.AddRange(face.Object.FindAll<Label>().Where(label => label.Object.IsActiveInScene && label.Layout.IsCut)
                    .Select(label => $"{card.Id}: {label.Text}"));
            }
        }
        Assert.True(cut.Count == 0, string.Join("\n", cut));
        face.Object.Destroy();

        var list = new CardCollectionCardRowContainerViewModel
        {
            Template = static () => CardCollectionCardContainerViewModel.Row(),
            PrefabSize = CardCollectionCardViewModel.HeightOf(324),
            Spacing = 16,
        };
        game.Inside(() =>
        {
            page.Add(Frames.Page(list.At(32, 40, 1016, 1880)));
            // One of each kind.
            var kinds = cards.GroupBy(card => (card.Tier, card.Variant?.Code)).Select(kind => kind.First()).OrderBy(card => card.Tier);
            list.Model = new CardCollectionCardRowContainerModel(
                kinds.Select((card, i) => new CardCollectionCardModel(card, CardCollectionCardMode.Decks, i % 4)), 3);
            return 0;
        });
        See("cards-real");
        list.ScrollTo(Axis.Vertical, list.EndOf(Axis.Vertical));
        See("cards-real-rare");

        // Waits until the art on the 1080 by 1920 screen has its pictures. Art outside is not
        // waited for, so the list must be scrolled before the call. The step ahead of the wait
        // lets the new offset take effect, and the one after it brings the last pictures into the
        // saved image.
        void See(string name)
        {
            game.Step(0.1);
            game.StepUntil(() =>
                list.Object.FindAll<CardArt>()
                    .All(art => art.Picture != null || !art.Object.StageRect.IntersectsWith(new SKRect(0, 0, 1080, 1920))), "All pictures");
            game.Step(0.1);
            game.SavePicture(name);
        }
    }
}
