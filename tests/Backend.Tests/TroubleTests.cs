/*
 * Puts a backend through kills, garbage bytes, a full disk, a moved folder, a damaged file and the
 * end of the backend it shares a folder with. Most tests run it inside the test process through
 * TestBackend or LocalBackend; two start the built assembly as a program of its own. The usual
 * course is to break something, check what the client is told, then show that the same client or
 * folder goes on. The folder is what joins two backends: ports.json and the saved players lie in
 * it, so the order in which backends on it start and end matters. Tests that poll without a limit
 * of their own carry a Timeout.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Fieldmark.Backend.Storage;
using Games.Corvane.TesselMobilePresentation.Codes.V1;
using Games.Corvane.TesselMobilePresentation.Decks.V1;
using Games.Corvane.TesselMobilePresentation.Profile.V1;
using Grpc.Core;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>Crashes, broken clients and hostile ones.</summary>
public sealed partial class TroubleTests
{
    [Fact]
    public async Task What_was_answered_survives_a_kill()
    {
        using var folder = new TemporaryFolder();
        int port;
        // Counts only calls whose reply arrived. The name being sent is one ahead, so "Name 20"
        // has been answered once this is 20.
        var answered = 0;
        TestClient client;
        using (var first = Run(folder.Path))
        {
            port = first.Port;
            Assert.True(File.Exists(folder["ports.json"]));
            client = new TestClient(port);
            client.SignIn((await client.Auth.CreateAccountAsync(new() { AuthSecret = new string('s', 40) })).AccessToken);
            var profile = new ProfileService.ProfileServiceClient(client.Calls);
            // Starts out completed, so that a failure before the twentieth answer still reaches
            // the assertion below, which then prints the exception.
            var killing = Task.CompletedTask;
            var end = await Assert.ThrowsAsync<RpcException>(async () =>
            {
                while (true)
                {
                    await profile.SetDisplayNameAsync(new() { DisplayName = $"Name {answered + 1}" });
                    // The kill runs on another task while the loop keeps calling, so that it can
                    // hit a call half done. The loop has no exit but the RpcException of a lost
                    // connection.
                    if (++answered == 20)
                        killing = Task.Run(first.Process.Kill);
                }
            });
            await killing;
            Assert.True(answered >= 20, end.ToString());
        }

        // A restarted backend is found where it was, and the session goes on.
        using var again = Run(folder.Path);
        Assert.Equal(port, again.Port);
        using var later = client.On(port);
        client.Dispose();
        var name = (await later.Auth.GetLinksForUserAsync(new())).DisplayName;
        // Cuts off "Name " and reads the number. With 23 answers, 23 must have been kept; 24 is
        // right as well, since the last call may have been saved before its reply was lost. A
        // lower number would mean that an answered change is gone.
        Assert.InRange(int.Parse(name[5..]), answered, answered + 1);
    }

    /// <summary>
    /// Each row gives the exit code, the beginning of the output and the arguments. Help that was
    /// asked for ends with 0 and goes to standard output; a refusal ends with 2 and goes to
    /// standard error.
    /// </summary>
    [Theory]
    [InlineData(0, "Runs a backend", "--help")]
    [InlineData(2, "Runs a backend", "--port")]
    [InlineData(2, "::1 is no address", "club", "::1")]
    [InlineData(2, "192.0.2.200 is not this machine's", "club", "192.0.2.200")]
    public void What_the_program_cannot_do_is_said_before_anything_is_made(int code, string sentence, params string[] arguments)
    {
        var folder = Directory.CreateTempSubdirectory("fieldmark-arguments-");
        // The fresh folder is the working directory, so a file made under a relative path before
        // the arguments are checked would show up in it.
        using var process = Process.Start(new ProcessStartInfo("dotnet", [typeof(LocalBackend).Assembly.Location, .. arguments])
        {
            RedirectStandardOutput = true, RedirectStandardError = true, WorkingDirectory = folder.FullName,
        })!;
        // Reading to the end comes before waiting, because a program blocked on a full pipe would
        // not exit.
        Assert.StartsWith(sentence, (code == 0 ? process.StandardOutput : process.StandardError).ReadToEnd());
        process.WaitForExit();
        Assert.Equal(code, process.ExitCode);
        Assert.Empty(folder.GetFileSystemInfos());
        folder.Delete();
    }

    /// <summary>
    /// The signal goes to the test process itself, in which the backend runs as it would inside a
    /// game. The backend may not take it as an order to stop its host.
    /// </summary>
    [Fact]
    public async Task A_signal_stops_no_backend_under_a_game_that_goes_on()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can send the signal.");
        // One hears it before whatever the backend listens with, and one after that.
        TaskCompletionSource first = new(), last = new();
        // The two registrations enclose the start of the backend. Once both have heard the signal,
        // it has been handed out on either side of whatever the backend registered, and the
        // stopping token can be judged.
        using var before = PosixSignalRegistration.Create(PosixSignal.SIGTERM, signal => Hear(first, signal));
        await using var backend = await TestBackend.Start();
        using var after = PosixSignalRegistration.Create(PosixSignal.SIGTERM, signal => Hear(last, signal));
        Process.Start("kill", ["-TERM", $"{Environment.ProcessId}"]).WaitForExit();
        await Task.WhenAll(first.Task, last.Task);
        Assert.False(backend.Running.Services.GetRequiredService<IHostApplicationLifetime>().ApplicationStopping.IsCancellationRequested);

        static void Hear(TaskCompletionSource heard, PosixSignalContext signal)
        {
            // Without this the default handling of SIGTERM would end the test process.
            signal.Cancel = true;
            heard.TrySetResult();
        }
    }

    [Fact]
    public async Task Garbage_harms_nobody_else()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        using var watching = client.Watch();
        // Takes the opening message off the stream, so that the next one read at the end is the
        // change of name.
        await watching.Next();

        // A fixed seed makes a failing run repeatable.
        var random = new Random(1);
        foreach (var port in new[] { backend.Running.GrpcPort, backend.Running.FilePort })
        {
            for (var i = 0; i < 20; i++)
            {
                using var garbage = new TcpClient("127.0.0.1", port);
                var bytes = new byte[random.Next(1, 5000)];
                random.NextBytes(bytes);
                // Every other time it begins like a client that is one.
                if (i % 2 == 0)
                    "PRI * HTTP/2.0\r\n\r\nSM\r\n\r\n"u8.ToArray().CopyTo(bytes = new byte[24 + bytes.Length], 0);
                // In even rounds the 24 bytes of the HTTP/2 preface are followed by zeros, because
                // the new array has taken the place of the random one: a drawn length of 100 sends
                // 124 bytes. Odd rounds send the random bytes alone.
                await garbage.GetStream().WriteAsync(bytes);
            }
        }
        // Stops in the middle of the preface and stays open until the test ends, so the calls
        // below are served beside an unfinished connection.
        using var halfOpen = new TcpClient("127.0.0.1", backend.Running.GrpcPort);
        await halfOpen.GetStream().WriteAsync("PRI * HTTP/2.0\r\n"u8.ToArray());

        // Ten million characters take the message past the size that the receiver accepts, which
        // gRPC reports as ResourceExhausted.
        var huge = new UpsertDeckRequest { Deck = new() { Id = "deck-0", Name = new string('x', 10_000_000) } };
        var failure = await Assert.ThrowsAsync<RpcException>(async () =>
            await new DecksService.DecksServiceClient(client.Calls).UpsertDeckAsync(huge));
        Assert.Equal(StatusCode.ResourceExhausted, failure.StatusCode);

        // Bytes that are no message, sent as one.
        var method = new Method<byte[], byte[]>(
            MethodType.Unary, CodesService.Descriptor.FullName, "Redeem", Marshallers.Create(bytes => bytes, bytes => bytes),
            Marshallers.Create(bytes => bytes, bytes => bytes));
        // The marshallers pass the bytes on unchanged under the real service and method name. Each
        // byte has its high bit set, so the protobuf number they begin is never completed and the
        // request can't be parsed.
        await Assert.ThrowsAsync<RpcException>(async () => await client.Calls.AsyncUnaryCall(method, null, new(), [0xFF, 0xFF, 0xFF]));

        // Both the channel and the stream were opened before the garbage, and both have to work
        // still.
        await new ProfileService.ProfileServiceClient(client.Calls).SetDisplayNameAsync(new() { DisplayName = "Still here" });
        Assert.Equal("Still here", (await watching.Next()).Profile.DisplayName);
    }

    [Fact]
    public async Task What_a_full_disk_refuses_is_called_so_and_goes_well_once_there_is_room()
    {
        // The log often lies on the same disk.
        await using var backend = await TestBackend.Start(log: new LineLog(_ => throw new IOException("The disk is full.")));
        var database = backend.Running.Services.GetRequiredService<Database>();
        // SQLite doesn't lower this limit below the present size of the file. The pages already
        // there can still be filled, so some accounts may succeed before one is refused.
        await LimitPages(1);
        using var client = new TestClient(backend.Running.GrpcPort);
        var secret = new string('s', 40);
        var accounts = 0;
        // Whoever hears this asks again, and takes nothing for refused.
        await Refused.With("not_saved", async () =>
        {
            // Only Internal passes the filter and reaches the check for "not_saved". Another
            // status fails the test at once, since a client would take it for a final answer.
            try
            {
                for (; accounts < 1000; accounts++)
                    await client.Auth.CreateAccountAsync(new() { AuthSecret = secret });
            }
            catch (RpcException failure) when (failure.StatusCode != StatusCode.Internal)
            {
                Assert.Fail($"It was refused: {failure.Status}");
            }
        });
        await LimitPages(1_000_000);
        await client.Auth.CreateAccountAsync(new() { AuthSecret = secret });
        // All accounts share one secret, so the login lists them all. If 37 were answered before
        // the disk was full, 38 must be there now: the refused one has left nothing behind, and
        // the one made afterwards counts.
        Assert.Equal(accounts + 1, (await client.Auth.LoginAsync(new() { AuthSecret = secret })).RefreshTokens.Count);

        Task LimitPages(int count) => database.Do(file => { file.Query($"pragma max_page_count = {count}", row => row.GetInt64(0)); });
    }

    [Fact]
    public async Task What_is_kept_can_be_read_after_a_save_that_failed()
    {
        using var folder = new TemporaryFolder();
        using var database = await Database.Open(folder["kept.db"], file => file.Execute("create table kept (word text)"));
        await database.Do(file => file.Execute("insert into kept values ('here')"));
        // The insert below doesn't touch the table saves, so its failure comes from the update of
        // saves that goes with it. With raise(rollback), SQLite ends the transaction by itself,
        // and the database has to cope with one that is already gone.
        await database.Do(file => file.Execute("create trigger full before update on saves begin select raise(rollback, 'No room'); end"));

        await Assert.ThrowsAsync<SqliteException>(() => database.Do(file => file.Execute("insert into kept values ('lost')")));

        Assert.Equal(["here"], await database.Do(file => file.Query("select word from kept", row => row.GetString(0))));
    }

    [Fact]
    public async Task Nothing_is_sold_from_a_folder_that_was_moved_away_until_it_is_back()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        var profile = new ProfileService.ProfileServiceClient(client.Calls);
        // On Linux an open file stays writable through its handle after its folder has moved, so a
        // write need not fail by itself. The backend still has to refuse the change.
        Directory.Move(backend.Folder, backend.Folder + "-away");
        await Refused.With("not_saved", async () => await profile.SetDisplayNameAsync(new() { DisplayName = "Nobody" }));
        Directory.Move(backend.Folder + "-away", backend.Folder);
        // The same client and backend go on without a restart once the path exists again.
        await profile.SetDisplayNameAsync(new() { DisplayName = "Somebody" });
        Assert.Equal("Somebody", (await backend.StateOf(client)).Name);
    }

    [Fact]
    public async Task A_damaged_file_is_set_aside()
    {
        using var folder = new TemporaryFolder();
        var file = folder["players.db"];
        // Question marks are no SQLite header, so the file can't be opened as a database.
        await File.WriteAllTextAsync(file, new string('?', 5000));
        // The backend ends with this block, before the folder is checked. Creating an account
        // inside it shows that a usable database took the place of the damaged one.
        await using (var backend = await LocalBackend.Start(new() { Folder = folder.Path, DrawAhead = false }))
        {
            using var client = new TestClient(backend.GrpcPort);
            await client.Auth.CreateAccountAsync(new() { AuthSecret = new string('s', 40) });
        }
        Assert.True(File.Exists(file + ".damaged"));
    }

    [Fact]
    public async Task A_second_backend_leads_to_the_first()
    {
        await using var backend = await TestBackend.Start();
        await using var second = await LocalBackend.Start(new() { Folder = backend.Folder });
        Assert.Equal(backend.Running.GrpcPort, second.GrpcPort);
        Assert.Equal(backend.Running.FilePort, second.FilePort);
    }

    [Fact(Timeout = 60_000)]
    public async Task A_second_backend_goes_on_when_the_first_ends()
    {
        using var folder = new TemporaryFolder();
        // Both may be the very first to use the folder.
        var both = await Task.WhenAll(
            Enumerable.Range(0, 2).Select(_ => Task.Run(() => LocalBackend.Start(new() { Folder = folder.Path, DrawAhead = false }))));
        // Either start may win the race. The one with start-up lines is taken as the first, which
        // is the one that has to end below.
        var (first, second) = both[0].StartUp.Count > 0 ? (both[0], both[1]) : (both[1], both[0]);
        using var client = new TestClient(second.GrpcPort);
        var account = await client.Auth.CreateAccountAsync(new() { AuthSecret = new string('s', 40) });
        client.SignIn(account.AccessToken);

        await first.DisposeAsync();
        var links = 0;
        // Between the end of the first and the takeover by the second, calls fail and are
        // repeated. An answer with links also shows that the token given out by the first is still
        // good.
        while (links == 0)
        {
            try
            {
                links = (await client.Auth.GetLinksForUserAsync(new())).InfoLinks.Count;
            }
            catch (RpcException)
            {
                await Task.Delay(50, TestContext.Current.CancellationToken);
            }
        }
        await second.DisposeAsync();
    }

    [Fact(Timeout = 60_000)]
    public async Task A_backend_that_cannot_go_on_for_another_says_so_once_and_does_when_it_can()
    {
        using var folder = new TemporaryFolder();
        var (lines, time) = (new ConcurrentQueue<string>(), new AskedClock());
        var first = await LocalBackend.Start(new() { Folder = folder.Path, DrawAhead = false });
        await using var second = await LocalBackend.Start(
            new() { Folder = folder.Path, DrawAhead = false, Time = time, Log = new LineLog(lines.Enqueue) });
        var ports = folder["ports.json"];
        // A folder under the name of the file makes it impossible to write ports.json, which keeps
        // the second backend from taking over until the folder is gone.
        File.Delete(ports);
        Directory.CreateDirectory(ports);
        await first.DisposeAsync();
        // Each try looks at the date.
        while (time.Asked < 5)
            await Task.Delay(10, TestContext.Current.CancellationToken);
        // If every failed try wrote to the log, several lines would have gathered by now.
        Assert.Single(lines);
        Directory.Delete(ports);
        while (!second.IsOwn)
            await Task.Delay(10, TestContext.Current.CancellationToken);
    }

    /// <summary>Friends know a shared backend by the address of its machine, where nobody finds it at any other.</summary>
    [Fact(Timeout = 60_000)]
    public async Task A_game_joins_the_shared_backend_of_its_folder_and_goes_on_with_it_at_its_address()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there every machine has a second address.");
        using var folder = new TemporaryFolder();
        var address = IPAddress.Parse("127.0.0.2");
        var shared = await LocalBackend.Start(new() { Folder = folder.Path, DrawAhead = false, Address = address });
        await using var game = await LocalBackend.Start(new() { Folder = folder.Path, DrawAhead = false });
        // The game was given no address of its own; it has host and port from the backend already
        // using the folder.
        Assert.Equal(("127.0.0.2", shared.GrpcPort), (game.Host, game.GrpcPort));
        await shared.DisposeAsync();
        while (!game.IsOwn)
            await Task.Delay(10, TestContext.Current.CancellationToken);
        Assert.Equal(("127.0.0.2", shared.GrpcPort), (game.Host, game.GrpcPort));
        using var client = new HttpClient();
        // Throws unless the answer is a success, so the request is itself the check that files are
        // served at the old address.
        await client.GetStringAsync($"http://127.0.0.2:{game.FilePort}/LiveAssets/Manifest.json", TestContext.Current.CancellationToken);
    }

    /// <summary>
    /// Real time that counts how often it is read, by which a test can tell that a background loop
    /// is still trying. The count is raised atomically, as the readers are on other threads.
    /// </summary>
    sealed class AskedClock : TimeProvider
    {
        public int Asked;

        public override DateTimeOffset GetUtcNow()
        {
            Interlocked.Increment(ref Asked);
            return base.GetUtcNow();
        }
    }

    /// <summary>
    /// Passes the bare folder name and starts in its parent, so the program has to resolve it
    /// against the working directory. Reading the first line waits until the program has said where
    /// it listens; if it ends without a line, this throws.
    /// </summary>
    static BackendProcess Run(string folder)
    {
        var process = Process.Start(
            new ProcessStartInfo("dotnet", [typeof(LocalBackend).Assembly.Location, Path.GetFileName(folder)])
            {
                RedirectStandardOutput = true, WorkingDirectory = Path.GetDirectoryName(folder),
            })!;
        return new(process, int.Parse(Port().Match(process.StandardOutput.ReadLine()!).Value));
    }

    /// <summary>
    /// Finds the last number but one in a line that ends with two joined by a colon: "5001:5002" at
    /// the end gives 5001.
    /// </summary>
    [GeneratedRegex(@"\d+(?=:\d+$)")]
    private static partial Regex Port();

    /// <summary>A backend in a program of its own, which ends with the test whatever happens.</summary>
    sealed record BackendProcess(Process Process, int Port) : IDisposable
    {
        /// <summary>
        /// Waiting after the kill matters, because the folder is removed or used by the next
        /// backend right afterwards, and a process still ending could hold its files.
        /// </summary>
        public void Dispose()
        {
            Process.Kill();
            Process.WaitForExit();
            Process.Dispose();
        }
    }
}
