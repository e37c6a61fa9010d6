/*
 * Starts one game to get a client folder, copies it once while the game runs and once after it has
 * ended, and has DamagedFolder.Check try both copies against a single backend. For each folder it
 * is given, Check starts the game twice and returns null or a few words naming the first thing
 * wrong.
 */
using Fieldmark.Backend;
using Fieldmark.Client.Core;
using Fieldmark.Client.Errors;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Client.PlayerState.Tutorial;
using Xunit;

namespace Fieldmark.Game.Tests.App;

/// <summary>
/// Every file that the client keeps, damaged in every way, after a kill and after an orderly end: the secret of the account is there,
/// what can be fetched is, and the player hears of it at most once. Each copy lies in another place than the folder did.
/// </summary>
public sealed class DamagedDeviceTests : IDisposable
{
    readonly TemporaryFolder _machine = new();

    public void Dispose() => _machine.Dispose();

    [Fact]
    public Task No_damaged_file_of_the_device_costs_an_account() => DamagedFolder.Run(nameof(Damages_every_file_of_a_device));

    /// <summary>
    /// Explicit keeps it out of ordinary runs; the fact above hands its name to DamagedFolder.Run.
    /// </summary>
    [Fact(Explicit = true)]
    public async Task Damages_every_file_of_a_device()
    {
        string secret;
        string[] ends = [_machine["killed"], _machine["ended"]];
        using (var game = TestGame.AtHome(folder: _machine.Path))
        {
            secret = game.First(game.Get<ILocalGameDataService>().OnChanged)!.Profiles.Single();
            // Copied before the using block ends, so the files are as a kill would leave them.
            DamagedFolder.Copy(_machine["client"], ends[0]);
        }
        DamagedFolder.Copy(_machine["client"], ends[1]);
        // One picture is like another.
        foreach (var picture in ends.SelectMany(end => Directory.GetFiles(end, "*.png", SearchOption.AllDirectories).Skip(1)))
            File.Delete(picture);
        await using var backend = TestGame.StartBackend(_machine["backend"]);
        // Taken before any damage is done, as the measure for the cards that each start must end
        // up with.
        var cards = await File.ReadAllTextAsync(Path.Join(ends[1], "LiveUpdates", "card-data.json"));
        await DamagedFolder.Check(ends, (folder, _) => Task.Run(() => Check(folder, backend, secret, cards)));
    }

    static string? Check(string folder, LocalBackend backend, string secret, string cards)
    {
        // The first start may mend the folder and say so once; the second must find nothing left
        // to report.
        for (var start = 1; start <= 2; start++)
        {
            using var game = new TestGame(new GameOptions
            {
                DataFolder = folder, FirstUrl = null,
                ConfigOverrides = [BackendAddress.OnThisMachine(backend.GrpcPort, backend.FilePort).Configuration],
            });
            var told = new List<string?>();
            // Must listen before the loads below, or what they report would be missed.
            game.Get<IErrorService>().ReportedError.Subscribe(error => told.Add(error.Code));
            game.First(game.Get<ILocalGameDataService>().Load());
            game.First(game.Get<IFtueAnalyticsDataService>().Load());
            if (!game.First(game.Get<ILocalGameDataService>().OnChanged)!.Profiles.SequenceEqual([secret]))
                return $"start {start} has lost the account";
            if (told.Count > 0 && (start == 2 || told is not ["saved_data_restored"]))
                return $"start {start} says {string.Join(", ", told)}";
            // Has to come before the cards are read, since this is where a lost file can be
            // fetched anew.
            game.First(game.Get<IAssetDownloadService>().CheckForRequiredUpdates());
            if (game.First(game.Get<IBaseAssetLoaderService<AssetType>>().GetTextAsset("card-data.json", AssetType.DataFile)) != cards)
                return $"start {start} has other cards";
        }
        return null;
    }
}
