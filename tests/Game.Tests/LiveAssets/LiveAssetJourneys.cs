/*
 * Plays one journey through the whole client: it loads the saved data, runs the check for required
 * files, takes three cards from the card data and waits until their pictures have been downloaded
 * and shown.
 */
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Engine;
using Xunit;

namespace Fieldmark.Game.Tests.LiveAssets;

/// <summary>The real client downloads from the real backend.</summary>
public sealed class LiveAssetJourneys : IDisposable
{
    readonly TestGame _game = TestGame.Play();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ShowsThePicturesOfCardsOnceTheListIsHere()
    {
        _game.First(_game.Get<ILocalGameDataService>().Load());
        _game.First(_game.Get<IAssetDownloadService>().CheckForRequiredUpdates());
        var cards = _game.First(_game.Get<ICardDataService>().OnCardDataUpdated).Keys.Take(3).ToArray();
        // ToArray matters: a lazy Select would create new textures on each pass, and the ones in
        // the scene would never be given a card.
        var pictures = cards.Select(_ => new DownloadedTexture()).ToArray();
        _game.Get<SceneLoader>().Load("Cards", new SceneObject().Children([.. pictures]), SceneLayer.Popup);
        foreach (var (picture, card) in pictures.Zip(cards))
            picture.SetAsset(card, AssetType.Character);

        _game.StepUntil(() => pictures.All(picture => picture.Image.Picture != null), "Three pictures");

        // The width shows that real pictures have arrived.
        Assert.All(pictures, picture => Assert.Equal(630, picture.Image.Picture!.Width));
    }
}
