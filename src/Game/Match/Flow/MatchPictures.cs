using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Game.Match.Hand;

namespace Fieldmark.Game.Match.Flow;

/// <summary>Holds the pictures of both decks beside the stage, so that no card comes into play without its own.</summary>
public sealed class MatchPictures : Component
{
    public void Keep(GameModel game)
    {
        foreach (var card in game.Teams.SelectMany(static team => team.Cards))
        {
            var picture = new DownloadedCardArt().At(-Stage.Width, 0, HandFan.CardWidth, HandFan.CardHeight);
            picture.SetAsset(new FullCardModel(card).ImageId, AssetType.Character);
            Object.Add(picture);
        }
    }
}
