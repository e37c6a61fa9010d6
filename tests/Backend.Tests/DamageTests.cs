/*
 * Damages the players' database or its copy between two runs of a backend and checks what the next
 * run finds, says and keeps. Play is one such run: it starts a backend on the test's folder,
 * compares the reported damage, lets a client act and ends the backend in good order, which also
 * brings the copy up to date. Other tests keep a backend running and move its clock until a copy
 * appears, or make starting and copying hard by taking ports, names or locks. The folder and the
 * log belong to one test and are shared by its runs.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Fieldmark.Backend.Storage;
using Microsoft.Data.Sqlite;
using Xunit;

namespace Fieldmark.Backend.Tests;

/// <summary>What becomes of the players when their file is damaged.</summary>
public sealed class DamageTests : IDisposable
{
    static readonly string Secret = new('s', 40);

    readonly TemporaryFolder _folder = new();
    readonly List<string> _log = [];

    /// <summary>
    /// This name hides System.IO.File within the class, hence the full names elsewhere.
    /// </summary>
    string File => _folder["players.db"];

    public void Dispose() => _folder.Dispose();

    [Theory]
    [InlineData("half")]
    [InlineData("empty")]
    [InlineData("gone")]
    [InlineData("brace")]
    [InlineData("letter")]
    [InlineData("page")]
    public async Task A_damaged_file_gives_way_to_its_copy(string damage)
    {
        await Play(Damage.None, client => client.Auth.CreateAccountAsync(new() { AuthSecret = Secret }).ResponseAsync);
        var bytes = await System.IO.File.ReadAllBytesAsync(File);
        // The state lies in the database as readable JSON, so its bytes can be found without
        // opening it.
        var wallet = bytes.AsSpan().IndexOf("\"Wallet\":{"u8);
        switch (damage)
        {
            case "half": bytes = bytes[..(bytes.Length / 2)]; break;
            // The ten bytes found end with the brace, at offset 9. Without it the text is no
            // longer JSON, though the database around it is still sound.
            case "brace": bytes[wallet + 9] = (byte)'?'; break;
            // Offset 1 is the W, so the name becomes Mallet. That is still valid JSON in a valid
            // database, so damage must be noticed even where everything can be read.
            case "letter": bytes[wallet + 1] = (byte)'M'; break;
            // This overwrites bytes 4096 to 8191 and leaves the header at the start of the file as
            // it was.
            case "page": Array.Fill(bytes, (byte)7, 4096, 4096); break;
            // Both "empty" and "gone" come here; the latter is deleted after it has been written.
            default: bytes = []; break;
        }
        await System.IO.File.WriteAllBytesAsync(File, bytes);
        if (damage == "gone")
            System.IO.File.Delete(File);

        // It has been copied at the end, so nothing is missing.
        await Play(Damage.None, LogIn);
        // The log covers both runs so far: the first was silent, and the second wrote one line,
        // for a missing file too.
        Assert.Contains("was damaged", Assert.Single(_log));
        // A damaged file is put aside under another name, not thrown away. One that is gone leaves
        // nothing to put aside.
        Assert.Equal(damage != "gone", System.IO.File.Exists(File + ".damaged"));
        await Play(Damage.None, LogIn);
    }

    [Fact]
    public async Task Without_a_sound_copy_the_backend_begins_anew_and_says_so()
    {
        await Play(Damage.None, client => client.Auth.CreateAccountAsync(new() { AuthSecret = Secret }).ResponseAsync);
        foreach (var file in (string[])[File, File + ".backup"])
            await System.IO.File.WriteAllTextAsync(file, new string('?', 5000), Encoding.ASCII);
        // With both files unreadable the loss is reported and the account is unknown. The run
        // after it reports nothing, as the new file is sound.
        await Play(Damage.Lost, client => Refused.With("connection_not_found", () => LogIn(client)));
        await Play(Damage.None, _ => Task.CompletedTask);
    }

    [Fact]
    public async Task A_new_account_is_in_the_copy_while_the_backend_still_runs()
    {
        await using var backend = await TestBackend.Start();
        using var client = await backend.NewPlayer();
        await PassTimeUntil(backend, () => IsInCopy(backend, client));
    }

    [Fact]
    public async Task A_copy_for_which_there_was_no_room_is_made_later_though_nothing_has_changed_since()
    {
        // The backend logs from its own threads while the test looks on, so a plain list would not
        // do.
        var log = new ConcurrentQueue<string>();
        await using var backend = await TestBackend.Start(log: new LineLog(log.Enqueue));
        using var client = await backend.NewPlayer();
        // A folder with the name of the unfinished copy keeps that file from being written. The
        // first log line shows that the attempt has failed; after that only the folder goes and
        // time passes, so the backend must try again by itself.
        var inItsPlace = Directory.CreateDirectory(Path.Combine(backend.Folder, "players.db.backup.new"));
        await PassTimeUntil(backend, () => !log.IsEmpty);
        inItsPlace.Delete();
        await PassTimeUntil(backend, () => IsInCopy(backend, client));
    }

    /// <summary>A copy may fall due while the database closes, which for a moment has the file to itself.</summary>
    [Fact]
    public async Task A_copy_waits_for_whoever_has_the_file_to_himself()
    {
        // Without pooling, disposing the connection really closes the file and gives up the lock.
        var closing = new SqliteConnection($"Data Source={File};Pooling=False");
        closing.Open();
        // The exclusive mode is set before the first write, so the lock that creating the table
        // takes is held until the connection closes.
        new SqliteCommand("pragma locking_mode = exclusive; pragma journal_mode = wal; create table kept (x)", closing).ExecuteNonQuery();
        var safekeeping = new Safekeeping(File, _ => true, TimeProvider.System, new LineLog(_log.Add).CreateLogger(""));
        safekeeping.Changed(isUrgent: false);
        // Disposing makes the copy that is still due. It runs as a task of its own, since it has
        // to wait for a lock that this method gives up only later.
        var copying = Task.Run(async () => await safekeeping.DisposeAsync());
        // This gives the copying up to 300 ms to meet the lock. If it gave up in that time, the
        // log or the missing copy would show it.
        SpinWait.SpinUntil(() => copying.IsCompleted, 300);
        closing.Dispose();
        await copying;
        Assert.Empty(_log);
        Assert.True(System.IO.File.Exists(File + ".backup"));
    }

    static bool IsInCopy(TestBackend backend, TestClient client) =>
        Path.Combine(backend.Folder, "players.db.backup") is var copy
        && System.IO.File.Exists(copy) && System.IO.File.ReadAllText(copy).Contains(client.Id);

    /// <summary>
    /// The backend's clock moves a second at a time, with a short real pause in which its
    /// background work can run. The limit is 5000 such seconds, or some 83 minutes on that clock.
    /// </summary>
    static async Task PassTimeUntil(TestBackend backend, Func<bool> condition)
    {
        for (var seconds = 0; !condition(); seconds++)
        {
            Assert.True(seconds < 5000, "No copy was made.");
            backend.Time.Advance(TimeSpan.FromSeconds(1));
            await Task.Delay(5);
        }
    }

    [Fact]
    public async Task Programs_that_start_together_agree_on_new_ports_when_the_old_ones_are_taken()
    {
        // What is tested is a race, so one round proves little.
        for (var round = 0; round < 5; round++)
        {
            // Port 0 lets the system pick a free one, which stays taken until the end of the
            // round.
            using var squatter = new TcpListener(IPAddress.Loopback, 0);
            squatter.Start();
            var taken = ((IPEndPoint)squatter.LocalEndpoint).Port;
            await System.IO.File.WriteAllTextAsync(_folder["ports.json"], $$"""{"Grpc":{{taken}},"Files":{{taken}}}""");
            var backends = await Task.WhenAll(Enumerable.Range(0, 3).Select(_ => Task.Run(Start)));
            var ports = backends.Select(backend => backend.GrpcPort).Distinct().ToArray();
            // All are ended before the check, so the folder is free for the next round.
            await Task.WhenAll(backends.Select(backend => backend.DisposeAsync().AsTask()));
            Assert.NotEqual(taken, Assert.Single(ports));
        }
    }

    [Fact]
    public async Task A_start_that_fails_leaves_nothing_open()
    {
        // Nothing can be written in its place, as on a full disk.
        var ports = Directory.CreateDirectory(_folder["ports.json"]);
        // Anything that a failed start left open or locked could spoil the next try, or the sound
        // start below.
        for (var tries = 0; tries < 3; tries++)
            await Assert.ThrowsAsync<IOException>(Start);
        ports.Delete();
        await Play(Damage.None, _ => Task.CompletedTask);
        // On Linux each open file of the process is a link in /proc, so a forgotten one would show
        // the folder's path.
        if (OperatingSystem.IsLinux())
            Assert.DoesNotContain(_folder.Path, string.Join('\n', OpenFiles()));

        static IEnumerable<string?> OpenFiles() =>
            new DirectoryInfo("/proc/self/fd").GetFiles().Select(file => file.LinkTarget);
    }

    static Task LogIn(TestClient client) => client.Auth.LoginAsync(new() { AuthSecret = Secret }).ResponseAsync;

    Task<LocalBackend> Start() => LocalBackend.Start(new() { Folder = _folder.Path, DrawAhead = false, Log = new LineLog(_log.Add) });

    async Task Play(Damage expected, Func<TestClient, Task> act)
    {
        await using var backend = await Start();
        Assert.Equal(expected, backend.Damage);
        using var client = new TestClient(backend.GrpcPort);
        await act(client);
    }
}
