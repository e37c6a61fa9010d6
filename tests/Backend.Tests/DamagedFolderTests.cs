/*
 * Prepares a backend's folder in two states, has its files damaged, and checks that a backend
 * started on the result still knows the account. Play makes the states: "killed" is copied while
 * the backend runs, "ended" after it has closed. DamagedFolder.Check gets both and calls Check
 * with a folder to try. Check starts a backend there twice, and judges the player's name together
 * with the damage that the backend reports. All backends here share one clock, which moves only
 * when Play moves it.
 */
using System.Text.Json;
using Fieldmark.Backend.Storage;
using Games.Corvane.TesselMobilePresentation.Matchmaking.V1;
using Games.Corvane.TesselMobilePresentation.Profile.V1;
using Games.Corvane.TesselMobilePresentation.Training.V1;
using Grpc.Core;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>
/// Every file of a backend's folder, damaged in every way, after a kill and after an orderly end: the account is there with all that was
/// confirmed, or its player is told; and the second start is as good as the first.
/// </summary>
public sealed class DamagedFolderTests : IDisposable
{
    static readonly string Secret = new('s', 40);

    readonly TemporaryFolder _folder = new();
    readonly FakeTimeProvider _time = new(JumpingClock.Midweek);

    public void Dispose() => _folder.Dispose();

    [Fact]
    public Task No_damaged_file_costs_an_account() => DamagedFolder.Run(nameof(Damages_every_file_of_a_backend));

    /// <summary>
    /// An explicit test is left out of an ordinary run and must be asked for.
    /// </summary>
    [Fact(Explicit = true)]
    public async Task Damages_every_file_of_a_backend()
    {
        var picture = await Play();
        await DamagedFolder.Check([FolderOf("killed"), FolderOf("ended")], (folder, end) => Check(folder, end, picture));
    }

    string FolderOf(string name) => _folder[name];

    /// <summary>Plays on a new folder, and keeps it as a kill would leave it, and as it is after an orderly end.</summary>
    async Task<(string Name, byte[] Content)> Play()
    {
        var folder = FolderOf("played");
        (string, byte[]) picture;
        await using (var backend = await Start(folder))
        {
            using var client = new TestClient(backend.GrpcPort);
            client.SignIn((await client.Auth.CreateAccountAsync(new() { AuthSecret = Secret })).AccessToken);
            await Rename(client, "Early");
            var copy = Path.Join(folder, "players.db.backup");
            // Copies fall due by the shared clock. Waiting until one holds "Early" makes sure that
            // there is an older copy to fall back on.
            for (var tries = 0; !File.Exists(copy) || !File.ReadAllText(copy).Contains("Early"); tries++)
            {
                Assert.True(tries < 5000, "No copy was made.");
                _time.Advance(TimeSpan.FromSeconds(1));
                await Task.Delay(5);
            }
            // Time stands still from here on, so no further copy falls due: the database has
            // "Late" while the copy still has "Early". The name thus tells later which of the two
            // was used.
            await Rename(client, "Late");
            await FindMatch(client);
            using var http = FilesOf(backend);
            using var manifest = JsonDocument.Parse(await http.GetStringAsync("Manifest.json"));
            var name = manifest.RootElement.GetProperty("FileEntries").EnumerateObject().First(file => file.Name.EndsWith(".png")).Name;
            // The bytes are kept so that Check can tell whether the same picture is still served
            // after the damage.
            picture = (name, await http.GetByteArrayAsync(name));
            // The backend still has its files open, so this is what a kill would leave. The other
            // copy must wait until the block has closed it.
            DamagedFolder.Copy(folder, FolderOf("killed"));
        }
        DamagedFolder.Copy(folder, FolderOf("ended"));
        return picture;
    }

    async Task<string?> Check(string folder, string end, (string Name, byte[] Content) picture)
    {
        var known = "";
        for (var start = 1; start <= 2; start++)
        {
            await using var backend = await Start(folder);
            using var client = new TestClient(backend.GrpcPort);
            client.SignIn((await client.Auth.LoginAsync(new() { AuthSecret = Secret })).RefreshTokens[0].AccessToken);
            var now = (await client.Auth.GetLinksForUserAsync(new())).DisplayName;
            // At the first start, no damage means "Late", as nothing confirmed may be missing
            // without a word. Restored is right only after a kill, with either name: the pattern
            // "Early" or "Late" is one condition, and the test for "killed" applies to both. After
            // an orderly end the copy is up to date, so falling back on it is no loss to report.
            // The second start must find the same name and no damage. For example, a killed folder
            // with a broken database may give Restored and "Early", then None and "Early". Lost
            // never passes.
            var isRight = start == 2 ? now == known && backend.Damage == Damage.None
                : backend.Damage == Damage.None ? now == "Late"
                : backend.Damage == Damage.Restored && now is "Early" or "Late" && end == "killed";
            // A text is the verdict that something is wrong; null at the end means that all is
            // well.
            if (!isRight)
                return $"start {start} says {backend.Damage}, and the player is {now}";
            known = now;
            // A name alone would not show that the rest works, so a match is found and a picture
            // fetched at each start.
            await FindMatch(client);
            using var http = FilesOf(backend);
            Assert.Equal(picture.Content, await http.GetByteArrayAsync(picture.Name));
        }
        return null;
    }

    Task<LocalBackend> Start(string folder) =>
        LocalBackend.Start(new() { Folder = folder, Time = _time, DrawAhead = false, PastAcademy = true, MatchPauses = false });

    /// <summary>
    /// The slash at the end matters: without it, a relative name would replace LiveAssets and not
    /// follow it.
    /// </summary>
    static HttpClient FilesOf(LocalBackend backend) => new() { BaseAddress = new($"http://127.0.0.1:{backend.FilePort}/LiveAssets/") };

    static async Task Rename(TestClient client, string name) =>
        await new ProfileService.ProfileServiceClient(client.Calls).SetDisplayNameAsync(new() { DisplayName = name });

    static async Task FindMatch(TestClient client)
    {
        using var watching = client.Watch();
        // Season and deck come from the player's own state, so the request names a deck that he
        // has.
        var (season, decks) = (await watching.Next(message => message.Decks is not null)).Decks.SeasonDecks.First();
        using var call = new TrainingModeService.TrainingModeServiceClient(client.Calls).FindMatch();
        await call.RequestStream.WriteAsync(new() { DeckId = decks.Decks.Keys.First(), Season = season });
        FindMatchResponse? last = null;
        // This reads until the server ends the stream, and only the last answer counts. If there
        // was none, last stays null and the check fails.
        await foreach (var response in call.ResponseStream.ReadAllAsync())
            last = response;
        Assert.NotNull(last?.MatchFound);
    }
}
