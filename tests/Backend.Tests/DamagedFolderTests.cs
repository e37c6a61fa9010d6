using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json;
using Fieldmark.Backend.Match;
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
    static readonly string[] Ways = ["altered", "altered early", "halved", "emptied", "gone", "unreadable"];

    readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fieldmark-damages-");
    readonly FakeTimeProvider _time = new(new DateTimeOffset(2026, 11, 18, 12, 0, 0, TimeSpan.Zero));
    readonly ConcurrentBag<string> _faults = [];

    public void Dispose() => _folder.Delete(true);

    [Fact]
    public async Task No_damaged_file_costs_an_account()
    {
        // An administrator can read everything, unless he gives up the right to.
        var test = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true };
        if (OperatingSystem.IsLinux() && Environment.IsPrivilegedProcess)
            test = new("setpriv", ["--bounding-set=-dac_override,-dac_read_search", test.FileName]) { RedirectStandardOutput = true };
        foreach (var argument in (string[])["-noLogo", "-noColor", "-explicit", "only", "-method", $"*.{nameof(Damages_every_file)}"])
            test.ArgumentList.Add(argument);
        using var process = Process.Start(test)!;
        var said = await process.StandardOutput.ReadToEndAsync();
        await process.WaitForExitAsync();
        Assert.True(process.ExitCode == 0 && said.Contains("Total: 1", StringComparison.Ordinal), said);
    }

    [Fact(Explicit = true)]
    public async Task Damages_every_file()
    {
        var picture = await PlayAndKill();
        var rows =
            from end in (string[])["killed", "ended"]
            from file in Directory.GetFiles(FolderOf(end), "*", SearchOption.AllDirectories)
            from way in Ways
            // Some files only say by being there that a program runs.
            where way is "gone" or "unreadable" || new FileInfo(file).Length > 0
            select (end, file: Path.GetRelativePath(FolderOf(end), file), way);
        await Parallel.ForEachAsync(rows.ToList(), async (row, _) =>
        {
            var name = $"{row.end}, {row.file} {row.way}";
            try
            {
                await Try(row.end, row.file, row.way, name, picture);
            }
            catch (Exception failure)
            {
                _faults.Add($"{name}: {failure.GetType().Name}: {failure.Message.ReplaceLineEndings(" ")}");
            }
        });
        Assert.True(_faults.IsEmpty, string.Join('\n', _faults.Order()));
    }

    string FolderOf(string name) => Path.Join(_folder.FullName, name);

    /// <summary>Plays on a new folder, and keeps it as a kill would leave it, and as it is after an orderly end.</summary>
    async Task<(string Name, byte[] Content)> PlayAndKill()
    {
        var folder = FolderOf("played");
        (string, byte[]) picture;
        await using (var backend = await Start(folder))
        {
            using var client = new TestClient(backend.GrpcPort);
            client.SignIn((await client.Auth.CreateAccountAsync(new() { AuthSecret = Secret })).AccessToken);
            await Rename(client, "Early");
            var copy = Path.Join(folder, "players.db.backup");
            for (var tries = 0; !File.Exists(copy) || !File.ReadAllText(copy).Contains("Early"); tries++)
            {
                Assert.True(tries < 5000, "No copy was made.");
                _time.Advance(TimeSpan.FromSeconds(1));
                await Task.Delay(5);
            }
            await Rename(client, "Late");
            await FindMatch(client);
            using var http = FilesOf(backend);
            using var manifest = JsonDocument.Parse(await http.GetStringAsync("Manifest.json"));
            var name = manifest.RootElement.GetProperty("FileEntries").EnumerateObject().First(file => file.Name.EndsWith(".png")).Name;
            picture = (name, await http.GetByteArrayAsync(name));
            Copy(folder, FolderOf("killed"));
        }
        Copy(folder, FolderOf("ended"));
        return picture;
    }

    async Task Try(string end, string file, string way, string name, (string Name, byte[] Content) picture)
    {
        var folder = FolderOf(name.Replace('/', '-'));
        Copy(FolderOf(end), folder);
        Damage(Path.Join(folder, file), way);
        var known = "";
        for (var start = 1; start <= 2; start++)
        {
            await using var backend = await Start(folder);
            using var client = new TestClient(backend.GrpcPort);
            client.SignIn((await client.Auth.LoginAsync(new() { AuthSecret = Secret })).RefreshTokens[0].AccessToken);
            var now = (await client.Auth.GetLinksForUserAsync(new())).DisplayName;
            var isRight = start == 2 ? now == known && backend.Damage == Storage.Damage.None
                : backend.Damage == Storage.Damage.None ? now == "Late"
                : backend.Damage == Storage.Damage.Restored && now is "Early" or "Late" && end == "killed";
            if (!isRight)
                _faults.Add($"{name}: start {start} says {backend.Damage}, and the player is {now}");
            known = now;
            await FindMatch(client);
            using var http = FilesOf(backend);
            Assert.Equal(picture.Content, await http.GetByteArrayAsync(picture.Name));
        }
        Directory.Delete(folder, true);
    }

    static void Damage(string file, string way)
    {
        var bytes = File.ReadAllBytes(file);
        switch (way)
        {
            case "gone":
                File.Delete(file);
                return;
            case "unreadable" when OperatingSystem.IsWindows():
                return;
            case "unreadable":
                File.SetUnixFileMode(file, UnixFileMode.None);
                Assert.Throws<UnauthorizedAccessException>(() => File.ReadAllBytes(file));
                return;
            case "halved": bytes = bytes[..(bytes.Length / 2)]; break;
            case "emptied": bytes = []; break;
            default: bytes[way == "altered" ? bytes.Length / 2 : Math.Min(30, bytes.Length - 1)] ^= 0x15; break;
        }
        File.WriteAllBytes(file, bytes);
    }

    static void Copy(string from, string to)
    {
        foreach (var file in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Join(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            // Those that only one program can have open hold nothing.
            File.WriteAllBytes(copy, Path.GetFileName(file) is "running" or "starting" ? [] : File.ReadAllBytes(file));
        }
    }

    Task<LocalBackend> Start(string folder) =>
        LocalBackend.Start(new() { Folder = folder, Time = _time, DrawAhead = false, PastAcademy = true, MatchPauses = false });

    static HttpClient FilesOf(LocalBackend backend) => new() { BaseAddress = new($"http://127.0.0.1:{backend.FilePort}/LiveAssets/") };

    static async Task Rename(TestClient client, string name) =>
        await new ProfileService.ProfileServiceClient(client.Calls).SetDisplayNameAsync(new() { DisplayName = name });

    static async Task FindMatch(TestClient client)
    {
        using var watching = client.Watch();
        var (season, decks) = (await watching.Next(message => message.Decks is not null)).Decks.SeasonDecks.First();
        using var call = new TrainingModeService.TrainingModeServiceClient(client.Calls).FindMatch();
        await call.RequestStream.WriteAsync(new() { DeckId = decks.Decks.Keys.First(), Season = season });
        FindMatchResponse? last = null;
        await foreach (var response in call.ResponseStream.ReadAllAsync())
            last = response;
        Assert.NotNull(last?.MatchFound);
    }
}
