using Fieldmark.Game.LiveAssets;
using Fieldmark.Game.Network;
using Newtonsoft.Json;
using Xunit;

namespace Fieldmark.Game.Tests.LiveAssets;

public sealed class DownloadTests : IDisposable
{
    readonly TemporaryFolder _folder = new();
    readonly FileServer _server = new();

    public void Dispose()
    {
        _server.Dispose();
        _folder.Dispose();
    }

    [Fact]
    public void FetchesWhatIsRequiredSmallestFirstAndStartsWithoutTheServerTheNextTime()
    {
        _server.Add("large.json", new string('l', 300), required: true);
        _server.Add("small.json", "small", required: true);
        _server.Add("folder/middle.json", new string('m', 200), required: true);
        _server.Add("later.json", "later");
        using (var game = Start())
        {
            game.First(game.Get<IAssetDownloadService>().CheckForRequiredUpdates());
            Assert.Equal(["small.json", "folder/middle.json", "large.json"], _server.Requests);
            Assert.Equal(1, game.Get<IAssetDownloadService>().Progress);
        }

        _server.Dispose();
        using (var game = Start())
        {
            game.First(game.Get<IAssetDownloadService>().CheckForRequiredUpdates());
            Assert.Equal("small", game.First(game.Get<IBaseAssetLoaderService<AssetType>>().GetTextAsset("small.json", AssetType.DataFile)));
        }
    }

    TestGame Start()
    {
        var game = new TestGame(_folder.Path, configuration: JsonConvert.SerializeObject(new
        {
            @default = "test",
            clusters = new { test = new { host = "127.0.0.1", port = 1, updatesUrl = _server.Url } },
        }));
        game.First(game.Get<Game.App.Data.ILocalGameDataService>().Load());
        return game;
    }
}
