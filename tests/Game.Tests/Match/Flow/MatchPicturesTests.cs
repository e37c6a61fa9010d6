/*
 * Checks the order in which MatchPictures asks a server for the images of a match. The test builds
 * a match from a recorded state, offers a file for each card and each of the opponent's own
 * pictures, and points the game's configuration at that server. The order is then read from the
 * requests that came in.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Engine;
using Fieldmark.Game.Match.Recorded;
using Fieldmark.Game.Match.Flow;
using Fieldmark.Game.Tests.LiveAssets;
using Newtonsoft.Json;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Flow;

public sealed class MatchPicturesTests
{
    [Fact]
    public void Faces_are_asked_for_first_then_the_hands_then_all_other_cards()
    {
        var state = RecordedMatch.States[1].Clone();
        state.GameContext.TeamData[1].Customisation = new() { Avatar = "theirs", Banner = "theirs", CardBack = "theirs" };
        var match = new GameModel(state, null, 0, 1, "", null, new(10, new Dictionary<string, CardData?>()), GameMode.Friendly);
        // Cards with the same id share one file, so Distinct leaves one expected request for each
        // picture, in the order of the hand.
        var hand = match.OpponentTeam.Hand.Select(card => FileOf(card)).Distinct().ToArray();
        using var server = new FileServer();
        foreach (var file in match.Teams.SelectMany(team => team.Cards).Select(FileOf).Distinct()
            .Concat(["avatars/theirs.png", "banners/theirs.png", "backs/theirs.png"]))
            server.Add(file, "");
        using var game = new TestGame(configuration: JsonConvert.SerializeObject(new
        {
            @default = "test",
            clusters = new { test = new { host = "127.0.0.1", port = 1, updatesUrl = server.Url } },
        })).Expect("Unable to load texture");
        game.First(game.Get<ILocalGameDataService>().Load());
        game.First(game.Get<IAssetDownloadService>().CheckForRequiredUpdates());

        var pictures = new MatchPictures();
        game.Get<SceneLoader>().Load("Match", new SceneObject("Match", pictures), SceneLayer.Popup);
        pictures.Keep(match);

        // Waits for one request more than the first group holds, so that the group is complete:
        // with five different cards in the hand it waits for a ninth request and compares the
        // first eight.
        game.StepUntil(() => server.Requests.Count() > 3 + hand.Length, "The first pictures");
        Assert.Equal(["avatars/theirs.png", "banners/theirs.png", "backs/theirs.png", .. hand], server.Requests.Take(3 + hand.Length));

        static string FileOf(CharacterModel card) => $"cards/{card.State.Id}.png";
    }
}
