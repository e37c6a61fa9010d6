/*
 * Checks when a card in play fetches its portrait from the backend and when the game's own drawing
 * will do. Two cards of a recorded match are served from a local file server, one with art that
 * differs from the game's and one with art tagged as the same. The game loads its data and the
 * list of updates before the cards are shown.
 */
using Fieldmark.Art;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Engine;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Recorded;
using Fieldmark.Game.Tests.LiveAssets;
using Newtonsoft.Json;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Cards;

public class PortraitTests
{
    [Fact]
    public void A_backends_own_art_is_seen_on_every_face_of_a_card_in_play_and_what_the_game_draws_alike_is_not_fetched()
    {
        var cards = RecordedMatch.Game(0).PlayerTeam.Cards;
        var (foreign, alike) = (new ActiveCardModel(cards[1], ActiveCardModel.ViewMode.Pitch), ActiveCardModel.FactsOf(cards[2]));
        // A match tells less of a card than the backend knows.
        var known = alike with { Copies = 25, HasAbility = true, Season = 3, Wave = WaveInks.Lantern };
        using var server = new FileServer();
        // The picture is drawn from the facts of another card, so it isn't what the game would
        // draw for this one.
        server.Add($"portraits/{foreign.ImageId}.png", LivePictures.Png(PictureKind.Portrait, alike.Id, alike));
        // The tag is made from the fuller facts, yet it must still be recognised by a card that
        // knows only what the match tells.
        server.Add(
            $"portraits/{alike.Id}.png", LivePictures.Png(PictureKind.Portrait, alike.Id, alike),
            etag: LivePictures.EntityTag(PictureKind.Portrait, alike.Id, known));
        using var game = new TestGame(configuration: JsonConvert.SerializeObject(new
        {
            @default = "test",
            clusters = new { test = new { host = "127.0.0.1", port = 1, updatesUrl = server.Url } },
        }));
        game.First(game.Get<ILocalGameDataService>().Load());
        game.First(game.Get<IAssetDownloadService>().CheckForRequiredUpdates());
        ActiveCardViewModel[] faces = [ActiveCardFace.OnPitch(), ActiveCardFace.InDuel(isPlayer: true), ActiveCardFace.Flipped()];
        var drawn = ActiveCardFace.OnPitch();
        game.Get<SceneLoader>().Load("Cards", new SceneObject("Cards").Children([.. faces.Select(face => face.Object), drawn]), SceneLayer.Popup);

        drawn.Model = new(cards[2], ActiveCardModel.ViewMode.Pitch);
        foreach (var face in faces)
            face.Model = foreign;

        game.StepUntil(() => faces.All(face => face.Object.FindAll<DownloadedSprite>().Single().Image.Sprite != null), "the other art");
        // Three faces show the same art with one request, and the card drawn by the game itself
        // makes none.
        Assert.Equal([$"portraits/{foreign.ImageId}.png"], server.Requests);
        Assert.False(drawn.Object.FindAll<DownloadedSprite>().Single().IsLive);
    }
}
