/*
 * Tries what a stranger could do to a shared backend: read its files, send it odd packets, or load
 * it with streams and downloads. The load tests let one client open hundreds or thousands of
 * requests and check that another is still served promptly. They measure with the real clock,
 * while the backend's own time is a fake that moves only when told to. The two explicit ones share
 * AnswersWithinASecond, which pings for as long as the load lasts.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Runtime.Versioning;
using System.Text.Json;
using Fieldmark.Backend.Storage;
using Games.Corvane.TesselMobilePresentation.Inventory.V1;
using Games.Corvane.TesselMobilePresentation.Trading.V1;
using Microsoft.Extensions.DependencyInjection;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>What somebody may try who reaches a backend that friends share, or its machine.</summary>
public sealed class StrangerTests
{
    /// <summary>
    /// The folder belongs to the user and keeps its 755, while the files in it must end up as 600,
    /// even one that was there before with wider rights.
    /// </summary>
    [Fact, UnsupportedOSPlatform("windows")]
    public async Task A_folder_that_was_there_keeps_its_rights_and_what_the_backend_keeps_is_its_owners()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There the files of a user are his own.");
        const UnixFileMode shared = (UnixFileMode)0b111_101_101, own = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var temporary = new TemporaryFolder();
        var folder = temporary.Path;
        File.SetUnixFileMode(folder, shared);
        // An earlier backend has left it so.
        await File.WriteAllTextAsync(Path.Combine(folder, "ports.json"), "{}");
        // The backend is disposed of before the check, so that what it writes while closing is
        // checked too.
        await using (var backend = await LocalBackend.Start(new() { Folder = folder, DrawAhead = false }))
        {
            using var client = new TestClient(backend.GrpcPort);
            await client.Auth.CreateAccountAsync(new() { AuthSecret = new string('s', 40) });
        }
        Assert.Equal(shared, File.GetUnixFileMode(folder));
        // The file stands in both tuples so that a failure names it.
        Assert.All(Directory.GetFiles(folder), file => Assert.Equal((file, own), (file, File.GetUnixFileMode(file))));
    }

    /// <summary>
    /// The packets are NTP version 4. Mode 4 is a server's reply and mode 3 a client's question,
    /// which makes the first byte 36 or 35. The reply goes out first, so an answer to it would also
    /// be read first.
    /// </summary>
    [Fact]
    public async Task Only_questions_for_the_time_are_answered()
    {
        await using var backend = await TestBackend.Start();
        using var socket = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        socket.Connect(IPAddress.Loopback, backend.Running.FilePort);
        foreach (var (mode, mark) in new[] { (4, 1), (3, 2) })
        {
            // Byte 40 begins the sender's transmit time, which an answer repeats from byte 24. The
            // mark there tells which packet was answered.
            var packet = new byte[48];
            (packet[0], packet[40]) = ((byte)(4 << 3 | mode), (byte)mark);
            await socket.SendAsync(packet);
        }
        var answer = await socket.ReceiveAsync(TestContext.Current.CancellationToken);
        Assert.Equal(2, answer.Buffer[24]);
    }

    /// <summary>
    /// A thousand streams watch the count of one card while another player gains five copies of it.
    /// If every change waited for all the counts, the five would take far too long.
    /// </summary>
    [Fact]
    public async Task Thousands_who_count_cards_hold_nobody_up()
    {
        await using var backend = await TestBackend.Start();
        using var stranger = await backend.NewPlayer();
        using var player = await backend.NewPlayer();
        var card = (await stranger.Cards())[0].CardId;
        var counts = Enumerable.Range(0, 1000).Select(_ => new Watching<WatchGlobalCardCountResponse>(
            new InventoryService.InventoryServiceClient(stranger.Calls).WatchGlobalCardCount(new() { CardId = card }))).ToList();
        var first = await Task.WhenAll(counts.Select(count => count.Next()));
        // Whoever counts does so beside the player's own changes, and not after each of them.
        var since = Stopwatch.GetTimestamp();
        // The copies have different Ids but the CardId that is being watched, so the count must
        // rise by 5.
        for (var i = 0; i < 5; i++)
            await backend.Change(player, state => state with { Cards = state.Cards.Add(state.Cards[0] with { Id = $"copy {i}", CardId = card }) });
        Assert.InRange(Stopwatch.GetElapsedTime(since).TotalSeconds, 0, 5);
        // Moves the backend's clock on so that the new count goes out. Each stream then reads
        // until it is told the full number.
        backend.Time.Advance(TimeSpan.FromSeconds(5));
        await Task.WhenAll(counts.Select(count => count.Next(told => told.Digital == first[0].Digital + 5)));
        counts.ForEach(count => count.Dispose());
    }

    /// <summary>
    /// The database is kept busy by work that ends only once the count has arrived. If counting had
    /// to wait its turn, the wait would run out after 30 seconds and fail the test instead of
    /// hanging it.
    /// </summary>
    [Fact]
    public async Task Cards_are_counted_beside_what_is_being_saved()
    {
        await using var backend = await TestBackend.Start();
        using var player = await backend.NewPlayer();
        var card = (await player.Cards())[0].CardId;
        using var counted = new ManualResetEventSlim();
        var saving = backend.Running.Services.GetRequiredService<Database>().Do(_ => Assert.True(counted.Wait(TimeSpan.FromSeconds(30))));
        using var counts = new Watching<WatchGlobalCardCountResponse>(
            new InventoryService.InventoryServiceClient(player.Calls).WatchGlobalCardCount(new() { CardId = card }));
        Assert.True((await counts.Next()).Digital > 0);
        counted.Set();
        // Awaited last, since a failed assertion inside the work shows up only here.
        await saving;
    }

    /// <summary>Explicit, since on a busy machine anybody may have to wait for a second.</summary>
    [Fact(Explicit = true)]
    public async Task Whoever_wants_all_pictures_at_once_holds_nobody_up()
    {
        await using var backend = await TestBackend.Start();
        using var player = await backend.NewPlayer();
        using var http = new HttpClient { BaseAddress = new($"http://127.0.0.1:{backend.Running.FilePort}/LiveAssets/") };
        using var manifest = JsonDocument.Parse(await http.GetStringAsync("Manifest.json", TestContext.Current.CancellationToken));
        var names = manifest.RootElement.GetProperty("FileEntries").EnumerateObject().Select(file => file.Name)
            .Where(name => name.EndsWith(".png", StringComparison.Ordinal)).Take(1300).ToList();
        // With fewer pictures the load would be smaller than intended, so the number is checked
        // first.
        Assert.Equal(1300, names.Count);
        await AnswersWithinASecond(player, Task.WhenAll(names.Select(name => http.GetByteArrayAsync(name))));
    }

    /// <summary>
    /// Every search stays open after its first answer until the end, so the ping has to get through
    /// beside 3000 live streams.
    /// </summary>
    [Fact(Explicit = true)]
    public async Task Thousands_of_open_searches_hold_nobody_up()
    {
        await using var backend = await TestBackend.Start();
        using var stranger = await backend.NewPlayer();
        using var player = await backend.NewPlayer();
        var searches = Enumerable.Range(0, 3000)
            .Select(_ => new TradingService.TradingServiceClient(stranger.Calls).SearchSellOrders()).ToList();
        var answers = Task.WhenAll(searches.Select(async search =>
        {
            await search.RequestStream.WriteAsync(new());
            await search.ResponseStream.MoveNext(default);
        }));
        await AnswersWithinASecond(player, answers);
        searches.ForEach(search => search.Dispose());
    }

    /// <summary>
    /// Pings one after the other while the load runs and keeps the longest wait, so a single slow
    /// answer is enough to fail.
    /// </summary>
    static async Task AnswersWithinASecond(TestClient player, Task meanwhile)
    {
        var longest = TimeSpan.Zero;
        while (!meanwhile.IsCompleted)
        {
            var since = Stopwatch.GetTimestamp();
            await player.Auth.PingAsync(new());
            // The pattern always matches and just gives the elapsed time a name.
            longest = Stopwatch.GetElapsedTime(since) is var took && took > longest ? took : longest;
        }
        // Brings up any error of the load itself, which would otherwise pass for a quick finish.
        await meanwhile;
        Assert.InRange(longest.TotalSeconds, 0, 1);
    }
}
