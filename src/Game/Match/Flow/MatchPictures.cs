using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Game.Match.Hand;

namespace Fieldmark.Game.Match.Flow;

/// <summary>Holds the pictures of both players beside the stage, so that nobody and no card comes into play without their own.</summary>
public sealed class MatchPictures : Component
{
    /// <summary>Asks for them in the order in which they come into sight: faces with the kick-off, then the hands, then all other cards.</summary>
    public void Keep(GameModel game)
    {
        TeamModel[] teams = [game.OpponentTeam, game.PlayerTeam];
        foreach (var nameplate in teams.Select(static team => new PlayerNameplateModel(team)))
        {
            Keep(new DownloadedTexture { IsNeededSoon = true }, nameplate.AvatarId, AssetType.Avatar, Stage.Width);
            Keep(new DownloadedTexture { IsNeededSoon = true }, nameplate.BannerId, AssetType.Banner, Stage.Width);
        }
        foreach (var team in teams)
            Keep(new DownloadedMaterialTexture { IsNeededSoon = true }, team.Data.Customisation?.CardBack, AssetType.CardBack);
        foreach (var card in teams.SelectMany(static team => team.Hand).Union(teams.SelectMany(static team => team.Cards)))
            Keep(new DownloadedCardArt(), new FullCardModel(card).ImageId, AssetType.Character);
    }

    void Keep<TImage, TFile>(
        BaseDownloadedAsset<AssetType, TImage, TFile> picture, string? assetID, AssetType type, float width = HandFan.CardWidth)
        where TImage : PictureGraphic, new() where TFile : class
    {
        Object.Add(picture.At(-3 * Stage.Width, 0, width, width));
        picture.SetAsset(assetID, type);
    }
}
