/*
 * Runs the built program as a process of its own and judges it by its exit code, its standard
 * error and the files it leaves. Run is for commands that end by themselves. For a game that stays
 * open, Start or StartOn begins it, ReadUntil waits for a line of its log, and End sends a signal
 * and waits. Each test has its own temporary folder, in which "home" is the data folder of the
 * usual player and "guest" that of a second one. KnowABackend plants the account folder of an
 * earlier backend there, and PortsOfHost reads where a running one listens.
 */
using System.Buffers.Text;
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Fieldmark.Engine.Drawing;
using Xunit;

namespace Fieldmark.Desktop.Tests;

/// <summary>Starts the program that players start, and looks at what they would see of it from outside.</summary>
public sealed class ProgramTests : IDisposable
{
    /// <summary>
    /// The path stands in the metadata of the test assembly. Single throws if the entry is missing
    /// or there twice.
    /// </summary>
    static readonly string Program = typeof(ProgramTests).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
        .Single(data => data.Key == "Program").Value!;

    /// <summary>
    /// xUnit makes a new instance for each test case, so no case sees the data of another.
    /// </summary>
    readonly string _folder = Directory.CreateTempSubdirectory("fieldmark-program-").FullName;
    /// <summary>
    /// Start adds every process here, and Dispose ends whatever still runs.
    /// </summary>
    readonly List<Process> _started = [];

    public void Dispose()
    {
        // A test that fails must not leave its game behind.
        foreach (var program in _started)
        {
            program.Kill();
            // Kill doesn't wait for the end, and the folder can't be relied on to be free before
            // that.
            program.WaitForExit();
            program.Dispose();
        }
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void A_picture_shows_the_stage_and_leaves_the_players_own_game_alone()
    {
        // The folder "new" doesn't exist yet, so the program has to make it.
        var file = Path.Combine(_folder, "new", "stage.png");
        var (code, said) = Run(["--picture", file, "--seconds", "0.5"]);
        // Without --log a picture that succeeds says nothing at all.
        Assert.Equal((0, ""), (code, said));
        using var picture = PictureReader.Decode(File.ReadAllBytes(file));
        using var pixels = picture.PeekPixels();
        Assert.Equal((1080, 1920), (picture.Width, picture.Height));
        // Samples every tenth pixel down the middle column. More than five colours mean that
        // something was drawn, and not just a plain background.
        Assert.True(Enumerable.Range(0, 192).Select(y => pixels.GetPixelColor(540, y * 10)).Distinct().Count() > 5);
        // The data folder that Start sets must not even have been made.
        Assert.False(Directory.Exists(Path.Combine(_folder, "home")));
    }

    [Fact]
    public void A_route_opens_for_somebody_rich_without_a_question()
    {
        var file = Path.Combine(_folder, "home.png");
        var (code, said) = Run(["--picture", file, "--seconds", "0", "--route", "/frontend", "--player", "rich", "--log"]);
        // The output is the message of the failure, since the code alone would not tell what went
        // wrong.
        Assert.True(code == 0, said);
        Assert.Contains("The home screen is there.", said);
    }

    [Fact]
    public void A_match_can_be_opened_by_its_address()
    {
        var file = Path.Combine(_folder, "match.png");
        var route = "/matchmaking/Training?seasonId=season-1&DeckId=deck-0";
        var (code, said) = Run(["--picture", file, "--seconds", "0", "--route", route, "--player", "rich", "--log"]);
        Assert.True(code == 0, said);
        Assert.Contains("The picture shows Match.", said);
    }

    [Fact]
    public async Task A_player_kicks_off_with_a_real_pointer_and_is_known_at_the_next_start_even_after_damage()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can have a screen of its own.");
        using var screen = new VirtualScreen();
        await Play(until: "The home screen is there.", press: (0.5, 0.88));
        // Play has ended the first game by now, so nothing writes to the database while it is
        // emptied. Single also makes sure that there is just one.
        await File.WriteAllTextAsync(Directory.GetFiles(_folder, "players.db", SearchOption.AllDirectories).Single(), "");
        // Nobody presses anything this time, so only the old account can lead home.
        Assert.Contains("its copy from", await Play(until: "The home screen is there.", press: null));

        // Starts a game on the screen, presses the given point until the wanted text is logged,
        // and ends the game. Both calls use the same home folder, so the second finds what the
        // first has left.
        async Task<string> Play(string until, (double X, double Y)? press)
        {
            var game = StartOn(screen);
            // ReadUntil blocks while it waits for a line, so it runs beside the clicks.
            var said = Task.Run(() => ReadUntil(game, until));
            try
            {
                // A press may come before the button is there, so it is repeated every 300
                // milliseconds. After 300 tries, about 90 seconds, the test gives up.
                for (var tries = 0; await Task.WhenAny(said, Task.Delay(300)) != said; tries++)
                {
                    Assert.True(tries < 300, $"The game never said \"{until}\".");
                    if (press is var (x, y))
                        screen.Click(x, y);
                }
                // If the game has ended too early, the exception of ReadUntil comes out here.
                return await said;
            }
            finally
            {
                End(game);
            }
        }
    }

    /// <summary>
    /// The exit code is 2 for a command line that makes no sense, 1 for a sound one that can't be
    /// carried out, and 0 for help. A comma must not pass as a decimal point, and NaN, though it
    /// can be read as a number, lies in no range. An unknown option is named as such even if its
    /// value is missing. As /dev/null is no folder, no picture can be saved below it.
    /// </summary>
    [Theory]
    [InlineData(0, "", "--log", "--help")]
    [InlineData(2, "--colour is unknown.", "--colour", "red")]
    [InlineData(2, "--colour is unknown.", "--colour")]
    [InlineData(2, "--seconds needs a value.", "--seconds")]
    [InlineData(2, "--picture needs a value.", "--picture", "")]
    [InlineData(2, "--seconds needs a number from 0 to 3600, not 1,5.", "--seconds", "1,5")]
    [InlineData(2, "--seconds needs a number from 0 to 3600, not NaN.", "--seconds", "NaN")]
    [InlineData(2, "--player is new or rich, not poor.", "--player", "poor")]
    [InlineData(2, "--backend needs HOST:PORT:PORT, not ../x:1:2.", "--backend", "../x:1:2")]
    [InlineData(1, "Fieldmark can't begin: No backend answers at 127.0.0.1:9:9.", "--picture", "stage.png", "--backend", "127.0.0.1:9:9")]
    [InlineData(1, "The picture could not be saved", "--picture", "/dev/null/stage.png", "--scene", "settings", "--seconds", "0")]
    public void A_wrong_command_says_what_is_wrong(int code, string sentence, params string[] arguments)
    {
        var (ended, said) = Run(arguments);
        // The sentence is compared before the code, so that a failure shows what the program said.
        Assert.StartsWith(sentence, said);
        Assert.Equal(code, ended);
    }

    [Fact]
    public void A_folder_that_can_not_be_made_is_one_sentence()
    {
        // A file stands where the data folder should be, so no folder can be made below it.
        var obstacle = Path.Combine(_folder, "obstacle");
        File.WriteAllText(obstacle, "");
        var (code, said) = Run([], ("XDG_DATA_HOME", obstacle));
        // The first 1 is the exit code, the second the number of lines: one sentence, and no stack
        // trace.
        Assert.Equal((1, 1), (code, said.Trim().Split('\n').Length));
        Assert.StartsWith("Fieldmark can't begin: ", said);
        (code, said) = Run(["--backend", "127.0.0.1:9:9"]);
        // This second run has its usual data folder again, so the silent backend is all that stops
        // it.
        Assert.Equal(1, code);
        Assert.StartsWith("Fieldmark can't begin: No backend answers at 127.0.0.1:9:9. Ask your friend", said);
    }

    /// <summary>Some web server, one that has copied the public key of the player's backend, and a backend of an earlier version.</summary>
    [Theory]
    [InlineData("<html></html>", "What answers at PLACE can't prove that it is a backend of this game.")]
    [InlineData("""{"Key": "KEY", "Signature": "AAAA"}""", "What answers at PLACE can't prove that it is a backend of this game.")]
    [InlineData(
        """{"Key": "KEY", "Signature": "SIGNED"}""",
        "The backend at PLACE is older than this game, and can't prove where it is. Ask your friend to update it.")]
    public void A_stranger_at_the_address_of_a_backend_gets_no_accounts(string answer, string sentence)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        // Port 0 lets the system choose a free one, which is read back after the start.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var port = ((IPEndPoint)listener.LocalEndpoint).Port;
        // Run blocks this thread until the program ends, so the stranger answers on another one.
        // He takes a single call.
        _ = Task.Run(() =>
        {
            using var stranger = listener.AcceptTcpClient();
            using var stream = stranger.GetStream();
            using var request = new StreamReader(stream);
            // The question is what follows "question=" in the request line, up to the next space.
            var question = Regex.Match(request.ReadLine()!, "question=([^ ]+)").Groups[1].Value;
            // The headers are read to the empty line, as closing a connection with unread data can
            // cost the caller the answer.
            while (request.ReadLine() is { Length: > 0 })
                continue;
            // This signature is valid for the key but covers only the question and no address. So
            // the third case proves who answers, but not where.
            var signature = key.SignData(Encoding.UTF8.GetBytes("identity:" + question), HashAlgorithmName.SHA256);
            // Replace heeds case, so the property name "Key" stays as it is and only the
            // placeholder KEY is filled in.
            var body = answer.Replace("KEY", Base64Url.EncodeToString(key.ExportSubjectPublicKeyInfo()))
                .Replace("SIGNED", Base64Url.EncodeToString(signature));
            // The body is plain ASCII, so its length in characters is also its length in bytes.
            stream.Write(Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {body.Length}\r\n\r\n{body}"));
        });
        // The player now has an account from this address, which the stranger must not get.
        KnowABackend();
        var (code, said) = Run(["--backend", $"127.0.0.1:{port}:{port}"]);
        Assert.Equal(1, code);
        // The whole output is compared, so nothing else may be said.
        Assert.Equal($"Fieldmark can't begin: {sentence.Replace("PLACE", $"127.0.0.1:{port}:{port}")}", said.Trim());
    }

    /// <summary>He passes the question on to the backend that the player knows, and its answer back.</summary>
    [Fact]
    public void A_stranger_who_lets_another_backend_answer_gets_no_accounts()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can send the signal.");
        var host = Start(["--log"]);
        // Only after this line can PortsOfHost count on the file with the ports.
        ReadUntil(host, "The backend listens");
        var ports = PortsOfHost();
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var port = ((IPEndPoint)listener.LocalEndpoint).Port;
        _ = Task.Run(async () =>
        {
            using var caller = await listener.AcceptTcpClientAsync();
            using var friend = new TcpClient("127.0.0.1", ports.Files);
            // Bytes go both ways unchanged, so the guest gets an answer that is truly signed by
            // the host.
            await Task.WhenAll(caller.GetStream().CopyToAsync(friend.GetStream()), friend.GetStream().CopyToAsync(caller.GetStream()));
        });
        // The guest needs a data folder of his own, or he would share that of the host.
        var (code, said) = Run(["--backend", $"127.0.0.1:{port}:{port}"], ("XDG_DATA_HOME", Path.Combine(_folder, "guest")));
        Assert.Equal(1, code);
        // The answer names the ports of the host, while the guest has called that of the stranger.
        // That difference gives the relay away.
        Assert.Contains($"says that it is 127.0.0.1:{ports.Grpc}:{ports.Files}.", said);
        // The folder must exist and be empty: GetFileSystemEntries throws if it is missing.
        Assert.Empty(Directory.GetFileSystemEntries(Path.Combine(_folder, "guest/Fieldmark/elsewhere")));
        End(host);
    }

    /// <summary>His machine has the name of the folder of another backend. All folders once had such names.</summary>
    [Fact]
    public void A_backend_that_is_called_like_another_ones_folder_gets_no_accounts_of_it()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can send the signal.");
        // As 24 letters that each are one of an identity's, and that lead to this machine.
        const string Name = "000000000000017700000001";
        var stranger = Start(["--log"]);
        ReadUntil(stranger, "The backend listens");
        var (calls, files) = PortsOfHost();
        // The folder has the name that the guest is about to call, but the address in it is
        // another one.
        var friends = KnowABackend("192.0.2.7", "guest", Name);
        var guest = Start(["--log", "--backend", $"{Name}:{calls}:{files}"], ("XDG_DATA_HOME", Path.Combine(_folder, "guest")));
        ReadUntil(guest, "app_opened");
        End(guest);
        End(stranger);
        // Only the two planted files are there. A game that had opened this folder would have left
        // more.
        Assert.Equal(["address", "savedata.sav"], Directory.GetFiles(friends).Select(Path.GetFileName).Order());
        Assert.Equal("192.0.2.7", File.ReadAllText(Path.Combine(friends, "address")));
        // One is the friend's folder, the other was made for the stranger.
        Assert.Equal(2, Directory.GetDirectories(Path.Combine(_folder, "guest/Fieldmark/elsewhere")).Length);
    }

    /// <summary>A backend says how its live files are called, and they lie in its folder.</summary>
    [Fact]
    public void Live_files_that_look_like_a_players_folder_open_no_account()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can send the signal.");
        var friends = KnowABackend("127.0.0.1", "home", "friends");
        // The planted folder below has the same address and a newer file, so a choice by date
        // alone would fall on it.
        File.SetLastWriteTimeUtc(Path.Combine(friends, "address"), DateTime.UtcNow.AddDays(-1));
        // The slashes put this folder two levels deeper, inside that of another backend.
        var files = KnowABackend("127.0.0.1", "home", "strangers/LiveUpdates/friends");
        // Nobody answers there, so the game has only the saved addresses to choose a folder by.
        var game = Start(["--log", "--backend", "127.0.0.1:9:9"]);
        ReadUntil(game, "app_opened");
        End(game);
        // The two files are those that KnowABackend wrote, so the game has added nothing.
        Assert.Equal(2, Directory.GetFileSystemEntries(files).Length);
        Assert.True(Directory.GetFileSystemEntries(friends).Length > 2, "The friend's folder was not the one that opened.");
    }

    [Fact]
    public void Whoever_had_an_account_on_the_backend_before_is_told_once_that_the_new_one_lacks_it()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can send the signal.");
        var host = Start(["--log"]);
        ReadUntil(host, "The backend listens");
        var (calls, files) = PortsOfHost();
        // The guest has an account from this address, but the backend that now answers there is a
        // new one and doesn't know it.
        KnowABackend("127.0.0.1", "guest");
        Assert.Contains("account_missing", Play("account_missing"));
        // The text holds everything said from the start up to the home screen, so a second notice
        // before that would show.
        Assert.DoesNotContain("account_missing", Play("The home screen is there."));
        End(host);

        // Each call is a complete visit. The guest is ended before the next one begins, as both
        // use his folder.
        string Play(string until)
        {
            var guest = Start(
                ["--log", "--route", "/frontend", "--backend", $"127.0.0.1:{calls}:{files}"],
                ("XDG_DATA_HOME", Path.Combine(_folder, "guest")));
            var said = ReadUntil(guest, until);
            End(guest);
            return said;
        }
    }

    [Fact]
    public async Task Whoever_finds_another_backend_than_the_one_whose_account_is_open_is_told_to_start_again()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can have a screen of its own.");
        using var screen = new VirtualScreen();
        var host = Start(["--log"]);
        ReadUntil(host, "The backend listens");
        var (calls, files) = PortsOfHost();
        // The host ran only to settle its ports. Now it is gone, so the guest first meets silence
        // there.
        End(host);
        KnowABackend(player: "guest");
        var guest = StartOn(screen, ("XDG_DATA_HOME", Path.Combine(_folder, "guest")), "--backend", $"127.0.0.1:{calls}:{files}");
        ReadUntil(guest, "backend_silent");
        // The host comes back with the ports it had, but it isn't the backend whose account the
        // guest has open.
        host = Start(["--log"]);
        ReadUntil(host, "The backend listens");
        var told = Task.Run(() => ReadUntil(guest, "backend_changed"));
        // The click repeats until the text comes or the game ends. In the second case the await
        // below throws.
        while (await Task.WhenAny(told, Task.Delay(300)) != told)
            screen.Click(0.5, 0.907);
        await told;
        End(guest);
        End(host);
    }

    /// <summary>Signing in anew would show the second one what opens the account on the first.</summary>
    [Fact]
    public void A_backend_that_takes_the_place_of_another_during_the_game_gets_no_accounts_of_it()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can send the signal.");
        var host = Start(["--log"]);
        ReadUntil(host, "The backend listens");
        var (calls, files) = PortsOfHost();
        var guest = Start(
            ["--log", "--route", "/frontend", "--backend", $"127.0.0.1:{calls}:{files}"],
            ("XDG_DATA_HOME", Path.Combine(_folder, "guest")));
        ReadUntil(guest, "The home screen is there.");
        End(host);
        // Without its other files the next host is a new backend. The ports stay, so that it
        // appears at the very address the guest is using.
        foreach (var file in Directory.GetFiles(Path.Combine(_folder, "home/Fieldmark/backend")).Where(file => !file.EndsWith("ports.json")))
            File.Delete(file);
        host = Start(["--log"]);
        ReadUntil(host, "The backend listens");
        // If the ports had changed, the guest would meet silence instead of a stranger, and the
        // test would prove nothing.
        Assert.Equal((calls, files), PortsOfHost());
        Assert.Contains("backend_changed", ReadUntil(guest, "ShowException"));
        End(guest);
        End(host);
    }

    /// <summary>He ran the backend of his game alone, and joined it as friends do.</summary>
    [Fact]
    public void Whoever_has_played_on_his_own_backend_as_on_a_friends_has_lost_nothing()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can send the signal.");
        var host = Start(["--log"]);
        ReadUntil(host, "The backend listens");
        var (calls, files) = PortsOfHost();
        // No other data folder is given, so the same player is host and guest at once.
        var player = Start(["--log", "--route", "/frontend", "--backend", $"127.0.0.1:{calls}:{files}"]);
        ReadUntil(player, "The home screen is there.");
        End(player);
        End(host);
        // This removes the account of his own game, and leaves the one he made as a guest of his
        // own backend.
        foreach (var file in Directory.GetFiles(Path.Combine(_folder, "home/Fieldmark"), "savedata.sav*"))
            File.Delete(file);
        var game = Start(["--log"]);
        // Whatever he is told of a loss comes before that, and waits for his answer.
        ReadUntil(game, "Checking for required updates");
        End(game);
    }

    /// <summary>A program that is stopped still has its ports, and takes every call.</summary>
    [Fact]
    public async Task A_game_that_hangs_is_named_as_what_keeps_the_next_one_from_its_backend()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can have a screen of its own.");
        using var screen = new VirtualScreen();
        var first = Start(["--log"]);
        ReadUntil(first, "The backend listens");
        // STOP freezes the process without ending it: its ports stay open, but no call gets an
        // answer.
        Signal.Send(first, "STOP");
        var second = StartOn(screen, "--route", "/frontend");
        ReadUntil(second, "other_game_hangs");
        // End would wait for ever here, as a stopped process doesn't handle TERM. Kill works on it
        // all the same.
        first.Kill();
        var home = Task.Run(() => ReadUntil(second, "The home screen is there."));
        // Each press lets the second game try again, until it gets the ports that the first has
        // left.
        while (await Task.WhenAny(home, Task.Delay(300)) != home)
            screen.Click(0.5, 0.907);
        await home;
        End(second);
    }

    /// <summary>It was shared in another network, and whoever has that address in this one is a stranger.</summary>
    [Fact]
    public void A_shared_backend_whose_address_this_machine_has_lost_is_in_the_way_of_the_next_game()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can send the signal.");
        var first = Start(["--log"]);
        ReadUntil(first, "The backend listens");
        var ports = Path.Combine(_folder, "home/Fieldmark/backend/ports.json");
        // The address is added before the closing brace. It comes from a range reserved for
        // documentation, so this machine doesn't have it.
        File.WriteAllText(ports, File.ReadAllText(ports).Replace("}", ",\"Address\":\"192.0.2.7\"}"));
        var second = Start(["--log"]);
        Assert.Contains("other_game_hangs", ReadUntil(second, "ShowException"));
        End(second);
        End(first);
    }

    /// <summary>The player's folder opens, so that he sees what is missing, but nothing that is in it leaves the machine.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("HTTP/1.1 500 Internal Server Error\r\nContent-Length: 0\r\n\r\n")]
    [InlineData("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n")]
    public async Task Whoever_does_not_prove_himself_is_asked_again_and_told_nothing(string answer)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can have a screen of its own.");
        using var screen = new VirtualScreen();
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var port = ((IPEndPoint)listener.LocalEndpoint).Port;
        // The listener adds from its own thread while the test counts, so the collection has to
        // bear both.
        var asked = new BlockingCollection<string>();
        _ = Task.Run(() =>
        {
            // Takes one call after another, until the listener is disposed of at the end of the
            // test and the accept throws.
            while (true)
            {
                using var caller = listener.AcceptTcpClient();
                using var stream = caller.GetStream();
                using var request = new StreamReader(stream);
                // A caller who hangs up without a word is noted as an empty line, which the last
                // check would refuse.
                asked.Add(request.ReadLine() ?? "");
                while (request.ReadLine() is { Length: > 0 })
                    continue;
                stream.Write(Encoding.ASCII.GetBytes(answer));
            }
        });
        KnowABackend();
        var game = StartOn(screen, "--backend", $"127.0.0.1:{port}:{port}");
        ReadUntil(game, "backend_silent");
        // Once for the folder, once before anything is sent, and again for each press.
        for (var tries = 0; asked.Count < 3; tries++)
        {
            // With 300 milliseconds between the tries this allows about 90 seconds.
            Assert.True(tries < 300, "Nobody was asked again.");
            screen.Click(0.5, 0.907);
            await Task.Delay(300);
        }
        End(game);
        // Nothing but questions for the identity may have come: any other request could carry
        // something of the account.
        Assert.All(asked, line => Assert.StartsWith("GET /LiveAssets/Identity.json?question=", line));
    }

    /// <summary>The last backend at this address has left a folder, which opens accounts.</summary>
    string KnowABackend(string address = "127.0.0.1", string player = "home", string name = "known")
    {
        // A name with slashes makes every folder on the way, which the test on live files relies
        // on.
        var known = Directory.CreateDirectory(Path.Combine(_folder, player, "Fieldmark/elsewhere", name)).FullName;
        // Only the host is kept, without ports.
        File.WriteAllText(Path.Combine(known, "address"), address);
        File.WriteAllText(Path.Combine(known, "savedata.sav"), """{"Profiles":["a secret as long as they all are, for him"],"UserIds":["he"]}""");
        return known;
    }

    (int Grpc, int Files) PortsOfHost()
    {
        // The first two numbers in the file are taken for the ports of the calls and of the files,
        // in that order. Whatever is written before them would shift both.
        var ports = Regex.Matches(File.ReadAllText(Path.Combine(_folder, "home/Fieldmark/backend/ports.json")), @"\d+");
        return (int.Parse(ports[0].Value), int.Parse(ports[1].Value));
    }

    [Fact]
    public void A_backend_that_takes_the_call_and_says_nothing_holds_no_window_back()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can send the signal.");
        // Nobody accepts here. The system still completes the connection, so the game is connected
        // and waits for an answer that doesn't come.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var port = ((IPEndPoint)listener.LocalEndpoint).Port;
        var game = Start(["--log", "--backend", $"127.0.0.1:{port}:{port}"]);
        ReadUntil(game, "The window is open");
        End(game);
    }

    /// <summary>.NET shares memory through it, and whoever writes to memory that has no room is ended by the system.</summary>
    [Fact]
    public void A_full_temporary_folder_ends_no_game_and_is_one_sentence_for_a_picture()
    {
        // The whole system is made visible again below /mnt, then a /tmp of 64 KB is laid over the
        // old one and filled to the last byte. Program and data are reached through /mnt, as their
        // usual paths may lie in the /tmp that is now hidden. With exec the game takes the place
        // of the shell, so End sends its signal to the game.
        const string InFullFolder =
            """mount --rbind / /mnt && mount -t tmpfs -o size=64k full /tmp && cat /dev/zero >/tmp/full 2>/dev/null; """
            + """XDG_DATA_HOME="/mnt$XDG_DATA_HOME" TMPDIR=/tmp exec "/mnt$0" "$@" """;
        // In a user namespace of its own the process counts as root, and may mount without
        // touching the mounts of the system.
        string[] inOwnMounts = ["--user", "--map-root-user", "--mount"];
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can have a temporary folder of its own.");
        // Tries the namespaces with a command that does nothing, since some systems forbid them.
        // The test is then skipped and doesn't fail.
        var attempt = Start("unshare", [.. inOwnMounts, "true"]);
        attempt.WaitForExit();
        Assert.SkipUnless(attempt.ExitCode == 0, "This system or container lets no test mount anything.");
        Directory.CreateDirectory(Path.Combine(_folder, "home"));

        var game = StartThere("--log", "--route", "/frontend");
        ReadUntil(game, "The home screen is there.");
        End(game);
        Assert.Equal(0, game.ExitCode);

        var picture = StartThere("--picture", "/tmp/stage.png");
        // The output is read to its end before the wait, so the program can't get stuck on a full
        // pipe.
        var said = Assert.Single(picture.StandardError.ReadToEnd().Trim().Split('\n'));
        picture.WaitForExit();
        Assert.Equal(1, picture.ExitCode);
        Assert.StartsWith("Fieldmark can't begin: The backend can't use its folder", said);

        // The first argument after the script becomes its $0, which is the program, and the rest
        // its "$@".
        Process StartThere(params string[] arguments) => Start(
            "unshare", [.. inOwnMounts, "sh", "-c", InFullFolder, Program, .. arguments],
            ("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere"));
    }

    [Fact]
    public async Task A_disk_that_takes_nothing_is_told_and_tried_again()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can have a screen of its own.");
        using var screen = new VirtualScreen();
        var folder = Directory.CreateDirectory(Path.Combine(_folder, "home", "Fieldmark")).FullName;
        // Where a file stands no folder can be made, whoever the user is.
        await File.WriteAllTextAsync(Path.Combine(folder, "backend"), "");
        var game = StartOn(screen);
        ReadUntil(game, "can't use its folder");
        // The obstacle goes while the game is running, so the next press can succeed without a new
        // start.
        File.Delete(Path.Combine(folder, "backend"));
        var listens = Task.Run(() => ReadUntil(game, "The backend listens."));
        while (await Task.WhenAny(listens, Task.Delay(300)) != listens)
            screen.Click(0.5, 0.907);
        await listens;
        End(game);
    }

    [Fact]
    public void A_backend_elsewhere_is_known_again_at_another_address()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can send the signal.");
        var host = Start(["--log"]);
        ReadUntil(host, "The backend listens");
        var (calls, files) = PortsOfHost();
        var elsewhere = Path.Combine(_folder, "guest/Fieldmark/elsewhere");
        // So an earlier version filed it.
        Directory.CreateDirectory(Path.Combine(elsewhere, "127.0.0.1"));
        File.WriteAllText(Path.Combine(elsewhere, "127.0.0.1", "decks.sav"), "{}");
        // The second address is another name for the same backend, so it must lead to the same
        // folder.
        foreach (var address in (string[])["127.0.0.1", "localhost"])
        {
            var guest = Start(
                ["--log", "--backend", $"{address}:{calls}:{files}"], ("XDG_DATA_HOME", Path.Combine(_folder, "guest")));
            ReadUntil(guest, "app_opened");
            End(guest);
            // Single rules out a second folder beside the old one, and the file shows that the old
            // content is still in it.
            Assert.True(File.Exists(Path.Combine(Assert.Single(Directory.GetDirectories(elsewhere)), "decks.sav")));
        }
        End(host);
        // Without an answer the last address has to do.
        var alone = Start(
            ["--log", "--backend", $"localhost:{calls}:{files}"], ("XDG_DATA_HOME", Path.Combine(_folder, "guest")));
        ReadUntil(alone, "app_opened");
        End(alone);
        // The host is gone, so nobody can prove who he is. The folder last used with "localhost"
        // is taken, and no new one is made.
        Assert.Single(Directory.GetDirectories(elsewhere));
    }

    [Theory]
    [InlineData("SDL_EGL_LIBRARY=/nowhere", "SDL_OPENGL_LIBRARY=/nowhere")]
    [InlineData("DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1")]
    public void Without_graphics_or_languages_the_program_ends_with_one_sentence(params string[] settings)
    {
        // Each setting is split into a name and a value, which holds as long as the value has no
        // "=" itself.
        var (code, said) = Run([], [.. settings.Select(setting => setting.Split('=')).Select(pair => (pair[0], pair[1]))]);
        Assert.Equal(1, code);
        Assert.Single(said.Trim().Split('\n'));
        Assert.StartsWith("Fieldmark ", said);
    }

    /// <summary>So the desktop ends its session, a terminal is closed, and Ctrl+C is pressed.</summary>
    [Theory]
    [InlineData("TERM")]
    [InlineData("HUP")]
    [InlineData("INT")]
    public void The_end_of_the_session_ends_the_game_in_good_order(string signal)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a test can send the signal.");
        var process = Start(["--log"]);
        ReadUntil(process, "The window is open");
        // The signal may come before the game is whole.
        End(process, signal);
        // A process that TERM had simply cut off would report 143, which is 128 plus the number of
        // the signal.
        Assert.Equal(0, process.ExitCode);
    }

    /// <summary>
    /// Here the player is the usual one, with "home" as his data folder.
    /// </summary>
    Process StartOn(VirtualScreen screen, params string[] arguments) =>
        StartOn(screen, ("XDG_DATA_HOME", Path.Combine(_folder, "home")), arguments);

    /// <summary>The keyring of whoever runs the tests stays out of reach.</summary>
    Process StartOn(VirtualScreen screen, (string Name, string Value) data, params string[] arguments) => Start(
        ["--log", .. arguments],
        ("SDL_VIDEODRIVER", "x11"), ("DISPLAY", screen.Name), ("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere"), data);

    /// <summary>
    /// Asks the game to end and waits without a limit, so it suits a game that still handles
    /// signals. Afterwards nothing is left to read from its output.
    /// </summary>
    static void End(Process game, string signal = "TERM")
    {
        Signal.Send(game, signal);
        // Whoever is not listened to can't end while he still has something to say.
        game.StandardError.ReadToEnd();
        game.WaitForExit();
    }

    /// <summary>
    /// Returns everything read in this call, up to and with the line that has the wanted text.
    /// Lines are used up, so the next call begins after them, and waits must follow the order of
    /// the log. Two calls at once on the same process would take lines from each other.
    /// </summary>
    static string ReadUntil(Process process, string wanted)
    {
        var said = "";
        // A null line means that the output is closed. The exception then carries what was said so
        // far, as the wanted text can't come any more.
        while (!said.Contains(wanted, StringComparison.Ordinal))
            said += (process.StandardError.ReadLine() ?? throw new InvalidOperationException($"The game has ended: {said}")) + "\n";
        return said;
    }

    (int Code, string Said) Run(string[] arguments, params (string Name, string Value)[] environment)
    {
        var process = Start(arguments, environment);
        // Reading begins before the wait, or a program that says much would fill the pipe and
        // never end.
        var said = process.StandardError.ReadToEndAsync();
        if (!process.WaitForExit(TimeSpan.FromMinutes(5)))
        {
            process.Kill();
            Assert.Fail("The program did not end.");
        }
        // The process has ended here, so the result only waits for the last of the output.
        return (process.ExitCode, said.Result);
    }

    Process Start(string[] arguments, params (string Name, string Value)[] environment) => Start(Program, arguments, environment);

    Process Start(string program, string[] arguments, params (string Name, string Value)[] environment)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardError = true };
        // Later entries win, so a caller can replace a default: StartOn puts "x11" in the place of
        // "offscreen", and guests get another data folder.
        foreach (var (name, value) in (ReadOnlySpan<(string, string)>)
        [
            ("SDL_VIDEODRIVER", "offscreen"),
            ("SDL_AUDIODRIVER", "dummy"),
            ("XDG_DATA_HOME", Path.Combine(_folder, "home")),
            .. environment,
        ])
            start.Environment[name] = value;
        var process = Process.Start(start)!;
        // Noted at once, so that Dispose finds the process even if the test fails on its next
        // line.
        _started.Add(process);
        return process;
    }
}
