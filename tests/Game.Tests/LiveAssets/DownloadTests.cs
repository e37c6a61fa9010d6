/*
 * Tests how the client downloads, keeps and repairs live files, against a FileServer on this
 * machine that a test can make misbehave. Start builds a game on the temporary folder, loads the
 * saved data and, unless told not to, runs the check for required files; Follow then subscribes to
 * a file and collects its texts. These arrive as the game is stepped, so tests wait for them with
 * StepUntil. Timeouts, retries and repeated checks wait on the fake clock until a test advances
 * it. Games within one test share folder, server and clock, which is how a restart or a second
 * running game is played.
 */
using System.IO.Compression;
using System.Net;
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Errors;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Saved;
using Microsoft.Extensions.Time.Testing;
using Newtonsoft.Json;
using Xunit;

namespace Fieldmark.Game.Tests.LiveAssets;

/// <summary>
/// xUnit creates a new instance for each test case, so folder, server and clock are never shared
/// between cases.
/// </summary>
public sealed class DownloadTests : IDisposable
{
    /// <summary>
    /// Outlives the games of a test, so a second Start finds the cache that the first one left.
    /// </summary>
    readonly TemporaryFolder _folder = new();
    readonly FileServer _server = new();
    readonly FakeTimeProvider _clock = new(JumpingClock.Midweek);

    /// <summary>
    /// Where the client keeps its downloads and its own Manifest.json; a download in progress has
    /// ".half" after its name.
    /// </summary>
    string Cache => _folder["LiveUpdates"];

    /// <summary>
    /// Some tests have closed the server by now to play an outage; closing the listener again does
    /// nothing.
    /// </summary>
    public void Dispose()
    {
        _server.Dispose();
        _folder.Dispose();
    }

    [Fact]
    public void Fetches_what_is_required_smallest_first_and_starts_without_the_server_the_next_time()
    {
        // The list gives sizes of 300, 5 and 200 bytes, so the expected order is 5, 200, 300,
        // unlike the order of adding. The file that is not required must not be requested at all
        // by the check.
        _server.Add("large.json", new string('l', 300), required: true);
        _server.Add("small.json", "small", required: true);
        _server.Add("folder/middle.json", new string('m', 200), required: true);
        _server.Add("later.json", "later");
        using (var game = Start())
        {
            Assert.Equal(["small.json", "folder/middle.json", "large.json"], _server.Requests);
            Assert.Equal(1, game.Get<IAssetDownloadService>().Progress);
        }

        // From here on both the list and the text can come only from the folder, and Start still
        // has to get through its check.
        _server.Dispose();
        using (var game = Start())
        {
            var small = Follow(game, "small.json");
            game.StepUntil(() => small.Count == 1, "The text from last time");
        }
    }

    [Fact]
    public void Does_not_start_without_the_server_when_something_required_is_missing()
    {
        _server.Dispose();
        using var game = Start(check: false);

        Assert.ThrowsAny<Exception>(() => game.First(game.Get<IAssetDownloadService>().CheckForRequiredUpdates()));
    }

    /// <summary>
    /// Each fault strikes once. The first two count as trouble on the line and must log no error,
    /// the other two as a wrong answer that does. In all four cases nothing is shown or left on
    /// disk before the retry brings the whole file.
    /// </summary>
    [Theory]
    [InlineData("cut off")]
    [InlineData("silent")]
    [InlineData("another version")]
    [InlineData("missing")]
    public void Whatever_happens_to_a_download_the_file_arrives_later(string fault)
    {
        _server.Add("pictures/later.json", "all of it");
        using var game = Start();
        _server.Fault = (_, response) =>
        {
            // Taking itself out first lets the retry reach the real file.
            _server.Fault = null;
            switch (fault)
            {
                case "cut off":
                    // Promises 1000 bytes, sends four and drops the connection, so the client can
                    // tell that the rest is missing.
                    response.ContentLength64 = 1000;
                    response.OutputStream.Write("half"u8);
                    response.OutputStream.Flush();
                    response.Abort();
                    return true;
                case "silent":
                    // True means the request is dealt with, yet the response stays open: the
                    // client hears nothing until its own timeout.
                    return true;
                case "another version":
                    // A complete answer, but its tag differs from the one in the list, so its
                    // content must not be accepted.
                    response.Headers["ETag"] = "\"another\"";
                    response.Close("something else"u8.ToArray(), false);
                    return true;
                case "missing":
                    response.StatusCode = (int)HttpStatusCode.NotFound;
                    response.Close();
                    return true;
                default:
                    throw new ArgumentOutOfRangeException(nameof(fault));
            }
        };

        var texts = Follow(game, "pictures/later.json");
        // The request has to be under way before the clock moves, or the 15 seconds could pass
        // before the timeout has begun to count.
        game.StepUntil(() => _server.Requests.Any(), "A request");
        if (fault == "silent")
            _clock.Advance(TimeSpan.FromSeconds(15));
        game.StepUntil(() => game.Log.All.Any(IsFailure), "A failure");
        Assert.Equal(fault is "cut off" or "silent", !game.Log.Errors.Any());
        Assert.Empty(texts);
        // The pattern also matches "later.json.half", so a partial download may not stay behind
        // either.
        Assert.Empty(Directory.GetFiles(Cache, "later*", SearchOption.AllDirectories));
        // Lets the pause before the retry run out; without this the fake clock would hold the
        // retry back.
        _clock.Advance(TimeSpan.FromSeconds(2));

        game.StepUntil(() => texts.Count > 0, "The file");
        Assert.Equal(["all of it"], texts);

        // Takes any line about the file that is not plain information, since the faults are logged
        // at different levels.
        static bool IsFailure(string line) =>
            !line.StartsWith("info", StringComparison.Ordinal) && line.Contains("later.json", StringComparison.Ordinal);
    }

    [Fact]
    public void What_another_game_clears_away_as_it_starts_is_downloaded_again()
    {
        _server.Add("later.json", "all of it");
        using var game = Start();
        var texts = Follow(game, "later.json");
        // The wait after this spins instead of stepping the game, which leaves the finished file
        // unlisted while the second game starts and takes it for a leftover.
        game.StepUntil(() => _server.Requests.Any(), "A request");
        // It is whole, and not on the list yet.
        SpinWait.SpinUntil(() => File.Exists(Path.Join(Cache, "later.json")));
        Start(check: false).Dispose();

        game.StepUntil(() => game.Log.All.Any(line => line.Contains("has not arrived", StringComparison.Ordinal)));
        // The loss is treated like a failed download: it is tried again after a pause, and without
        // logging an error.
        _clock.Advance(TimeSpan.FromSeconds(2));

        game.StepUntil(() => texts.Count > 0, "The file");
        Assert.Empty(game.Log.Errors);
    }

    /// <summary>A small answer that unpacks to more than any disk holds, and one that leads to another server.</summary>
    [Theory]
    [InlineData("bomb")]
    [InlineData("detour")]
    public void A_hostile_server_fills_no_disk_and_leads_nowhere(string attack)
    {
        // Stands where the redirect points; its request list shows whether the client followed.
        using var other = new FileServer();
        _server.Add("later.json", "later");
        using var game = Start();
        // Does not remove itself, so a retry would meet the same answer.
        _server.Fault = (_, response) =>
        {
            // The client may hang up before 100 MiB are written, and writing to the closed
            // connection then throws.
            try
            {
                if (attack == "detour")
                    response.Redirect(other.Url + "/LiveAssets/later.json");
                else
                {
                    response.Headers["Content-Encoding"] = "gzip";
                    using var packed = new GZipStream(response.OutputStream, CompressionLevel.Fastest);
                    // 100 blocks of 1 MiB of zeros pack into a small fraction of their size, so a
                    // limit on the bytes received would not notice them; the unpacked bytes have
                    // to be counted.
                    for (var megabyte = 0; megabyte < 100; megabyte++)
                        packed.Write(new byte[1 << 20]);
                }
                response.Close();
            }
            catch (Exception e) when (e is IOException or HttpListenerException)
            {
                // Nobody listens any more.
            }
            return true;
        };

        var texts = Follow(game, "later.json");
        game.StepUntil(() => game.Log.All.Any(line => line.Contains(attack == "bomb" ? "larger than any" : "ResponseCode=\"302\"")), "A failure");
        Assert.Empty(texts);
        Assert.Empty(other.Requests);
        // Covers partial files too: whatever was unpacked before the client gave up must not
        // remain on disk.
        Assert.All(Directory.GetFiles(Cache, "*", SearchOption.AllDirectories), file => Assert.InRange(new FileInfo(file).Length, 0, 1000));
    }

    /// <summary>A game that is left running asks for the list a hundred times a day, and keeps none.</summary>
    [Fact]
    public void However_often_the_list_comes_there_is_room_for_files()
    {
        _server.Add("later.json", "later");
        using var game = Start();
        // The tag has to be the real one, because the server answers 412 to an If-Match that
        // differs.
        var files = new Dictionary<string, object> { ["later.json"] = new { Etag = _server.TagOf("later.json") } };
        // JSON allows spaces at the end, so the list stays valid while growing by 31 MiB. The 34
        // checks below receive 1054 MiB in all, just over 1 GiB; if lists counted towards the room
        // for files, the download at the end would be refused.
        _server.Manifest = JsonConvert.SerializeObject(new { FileEntries = files }) + new string(' ', 31 << 20);
        for (var check = 0; check < 34; check++)
            game.First(game.Get<IAssetDownloadService>().CheckForRequiredUpdates());

        var texts = Follow(game, "later.json");
        game.StepUntil(() => texts.Count > 0, "The file");
    }

    /// <summary>
    /// The cache is a convenience here: when a file that is not required cannot be stored, its text
    /// must still be shown, with no error logged.
    /// </summary>
    [Fact]
    public void Shows_also_what_the_disk_has_no_room_for()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux has a device that is always full.");
        _server.Add("pictures/later.json", "all of it");
        using var game = Start();
        Directory.CreateDirectory(Path.Join(Cache, "pictures"));
        // Writing to /dev/full fails as on a full disk, and the link sends the partial download
        // there. It is made after Start, because a starting game clears away such leftovers.
        File.CreateSymbolicLink(Path.Join(Cache, "pictures/later.json.half"), "/dev/full");

        var texts = Follow(game, "pictures/later.json");
        game.StepUntil(() => texts.Count > 0, "The file");
        Assert.Equal("all of it", texts[0]);
        Assert.Empty(game.Log.Errors);
        // The link itself matches the pattern, so the client must have removed it as well.
        Assert.Empty(Directory.GetFiles(Cache, "later*", SearchOption.AllDirectories));
    }

    /// <summary>
    /// Unlike a file that is merely shown, a required one has to be stored, so here the full disk
    /// reaches the player under a code of its own.
    /// </summary>
    [Fact]
    public void Tells_a_full_disk_from_a_bad_line()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux has a device that is always full.");
        _server.Add("needed.json", "needed", required: true);
        using var game = Start(check: false);
        Directory.CreateDirectory(Cache);
        File.CreateSymbolicLink(Path.Join(Cache, "needed.json.half"), "/dev/full");
        var errors = new List<ErrorDisplay>();
        game.Get<IErrorService>().ReportedError.Subscribe(errors.Add);
        // Subscribes instead of using First, because an error is expected here and not a result.
        game.Get<IAssetDownloadService>().CheckForRequiredUpdates().Subscribe();
        game.StepUntil(() => errors.Count > 0, "An error");
        Assert.Equal("folder_not_writable", errors[0].Code);
    }

    /// <summary>It fetches the same file, or clears up what it takes for the remains of a crash.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Another_game_on_the_same_folder_is_no_full_disk(bool isFetching)
    {
        // Both cases disturb the partial file, which may look like a disk that cannot be written
        // to. The check must nevertheless complete and leave the whole file in place.
        _server.Add("needed.json", "needed", required: true);
        using var game = Start(check: false);
        var half = Path.Join(Directory.CreateDirectory(Cache).FullName, "needed.json.half");
        // File.Create shares the file with nobody, so while this handle is open the client cannot
        // open the same partial file.
        using var other = isFetching ? File.Create(half) : null;
        _server.Fault = (name, _) =>
        {
            if (isFetching || !name.EndsWith("needed.json", StringComparison.Ordinal))
                return false;
            _server.Fault = null;
            // Runs when the request arrives, so the partial file, if it exists already, vanishes
            // during the download. Returning false still sends the real content.
            File.Delete(half);
            return false;
        };
        game.First(game.Get<IAssetDownloadService>().CheckForRequiredUpdates());
        Assert.Equal("needed", File.ReadAllText(Path.Join(Cache, "needed.json")));
    }

    /// <summary>It tells of that with the same kind of exception.</summary>
    [Fact]
    public void A_secure_line_that_breaks_off_is_no_full_disk()
    {
        // The handler replaces the network altogether, so the server plays no part. An IOException
        // while reading must be reported as failed data and not as "folder_not_writable".
        using var game = Start(check: false, transport: new BreakingLine());
        var errors = new List<ErrorDisplay>();
        game.Get<IErrorService>().ReportedError.Subscribe(errors.Add);
        game.Get<IAssetDownloadService>().CheckForRequiredUpdates().Subscribe();
        game.StepUntil(() => errors.Count > 0, "An error");
        Assert.Equal("required_data_failed", errors[0].Code);
    }

    [Fact]
    public void Asks_the_player_before_trying_again_to_get_what_is_required()
    {
        _server.Add("needed.json", "needed", required: true);
        _server.Fault = (_, response) =>
        {
            _server.Fault = null;
            // The file changes between the attempts, so the tag from the first list is out of
            // date. The second attempt must read the list again to end with "new".
            _server.Add("needed.json", "new", required: true);
            response.StatusCode = 500;
            response.Close();
            return true;
        };
        using var game = Start(check: false);
        var errors = new List<ErrorDisplay>();
        var isDone = false;
        game.Get<IErrorService>().ReportedError.Subscribe(errors.Add);
        game.Get<IAssetDownloadService>().CheckForRequiredUpdates().Subscribe(_ => isDone = true);

        game.StepUntil(() => errors.Count > 0, "An error");
        Assert.Equal("required_data_failed", errors[0].Code);
        // The check stays open while the error is shown; dismissing it is what starts the second
        // attempt.
        Assert.False(isDone);
        game.Get<IErrorService>().DismissError(errors[0].Instance, 0);

        game.StepUntil(() => isDone, "The second attempt");
        Assert.Equal("new", File.ReadAllText(Path.Join(Cache, "needed.json")));
    }

    [Fact]
    public void A_later_look_that_fails_disturbs_nobody_and_is_repeated()
    {
        using var game = Start();
        var errors = new List<ErrorDisplay>();
        game.Get<IErrorService>().ReportedError.Subscribe(errors.Add);
        // Added after the first check, so only a later one can discover it.
        _server.Add("needed.json", "needed", required: true);
        _server.Fault = (_, response) =>
        {
            _server.Fault = null;
            response.StatusCode = 500;
            response.Close();
            return true;
        };

        // 15 minutes bring the next regular check. Its download fails once, and one more minute is
        // enough for the repetition; the failure goes to the log but not to the player.
        _clock.Advance(TimeSpan.FromMinutes(15));
        game.StepUntil(() => game.Log.Errors.Any(), "A failure");
        _clock.Advance(TimeSpan.FromMinutes(1));

        game.StepUntil(() => File.Exists(Path.Join(Cache, "needed.json")), "The file");
        Assert.Empty(errors);
    }

    [Fact]
    public void Replaces_what_is_shown_when_the_server_has_something_new()
    {
        _server.Add("news.json", "old");
        _server.Add("same.json", "same");
        using var game = Start();
        List<string> news = Follow(game, "news.json"), same = Follow(game, "same.json");
        game.StepUntil(() => news.Count == 1 && same.Count == 1, "Both files");

        _server.Add("news.json", "new");
        _clock.Advance(TimeSpan.FromMinutes(15));

        game.StepUntil(() => news.Count == 2, "The new one");
        // Steps on a little, so that a superfluous second delivery of either file would show up in
        // the lists.
        game.Step(0.2);
        Assert.Equal(["old", "new"], news);
        Assert.Equal(["same"], same);
    }

    [Fact]
    public void Looks_again_at_once_when_the_line_is_back()
    {
        _server.Add("news.json", "old");
        _server.Add("later.json", "later");
        using var game = Start();
        var news = Follow(game, "news.json");
        game.StepUntil(() => news.Count == 1, "The old one");
        // Faults apply to files and not to the list, which the server keeps answering.
        _server.Fault = (_, response) =>
        {
            response.StatusCode = 503;
            response.Close();
            return true;
        };
        var later = Follow(game, "later.json");
        var monitor = game.Get<NetworkErrorMonitor>();
        game.Inside(() =>
        {
            // Marks an action as waiting for an answer; with five seconds gone on the clock the
            // monitor regards the line as dead.
            monitor.TickLastActionTimestamp(this);
            return 0;
        });
        _clock.Advance(TimeSpan.FromSeconds(5));
        game.StepUntil(() => !monitor.IsAnswering && game.Log.Errors.Any(), "A failure");

        _server.Fault = null;
        _server.Add("news.json", "new");
        game.Inside(() =>
        {
            // The answer has come. The test moves the clock no further, so both the failed file
            // and the new version must be fetched because the line is back and not because a pause
            // has ended.
            monitor.ResetLastActionTimestamp();
            return 0;
        });
        game.StepUntil(() => later.Count == 1 && news.Count == 2, "Both files, without another minute");
        Assert.Equal(["old", "new"], news);
    }

    [Fact]
    public void What_was_scrolled_past_on_a_slow_line_keeps_nobody_waiting()
    {
        for (var i = 0; i < 40; i++)
            _server.Add($"{i}.json", "passed");
        _server.Add("seen.json", "seen");
        using var game = Start();
        using var slow = new ManualResetEventSlim();
        // Holds each answer until the event is set. Wait then returns true, the fault false, and
        // the file is sent; after 30 seconds without the event the request would stay unanswered.
        _server.Fault = (_, _) => !slow.Wait(TimeSpan.FromSeconds(30));
        var loader = game.Get<IBaseAssetLoaderService<AssetType>>();
        var passed = Enumerable.Range(0, 40).Select(i => loader.GetTextAsset($"{i}.json", AssetType.DataFile).Subscribe()).ToList();
        game.StepUntil(() => _server.Requests.Any(), "A request");
        // Gives the client time to send more requests, if it were to send several at once.
        game.Step(0.5);
        passed.ForEach(place => place.Dispose());
        var seen = Follow(game, "seen.json");
        game.Step(0.1);

        slow.Set();
        game.StepUntil(() => seen.Count > 0, "The file");
        // 0.json was already on its way when its place was disposed. The other 39 were still
        // queued and must be dropped, or seen.json would have to wait for them.
        Assert.Equal(["0.json", "seen.json"], _server.Requests);
    }

    /// <summary>
    /// The last list has an empty entry for a real file and one that points out of the cache, with
    /// the right size of 7 for "outside". Clearing up what the server does not list must not follow
    /// that path.
    /// </summary>
    [Theory]
    [InlineData("not json")]
    [InlineData("{}")]
    [InlineData("null")]
    [InlineData(
        """{"FileEntries": {"kept.json": null, "../outside.json": {"Etag": "x", "Size": 7, "DateModified": "2020-01-01T00:00:00Z"}}}""")]
    public void Repairs_a_damaged_cache(string manifest)
    {
        _server.Add("kept.json", "kept", required: true);
        Start().Dispose();
        File.WriteAllText(_folder["outside.json"], "outside");
        File.WriteAllText(Path.Join(Cache, "Manifest.json"), manifest);
        File.WriteAllText(Path.Join(Cache, "kept.json"), "tampered with");

        using var game = Start();

        Assert.Equal("kept", File.ReadAllText(Path.Join(Cache, "kept.json")));
        Assert.Equal("outside", File.ReadAllText(_folder["outside.json"]));
    }

    /// <summary>As a cache looks that another version of the game, or a tool, has filled.</summary>
    [Fact]
    public void A_file_counts_that_is_listed_without_a_checksum()
    {
        _server.Add("known.json", "known", required: true);
        Directory.CreateDirectory(Cache);
        var file = new FileInfo(Path.Join(Cache, "known.json"));
        File.WriteAllText(file.FullName, "known");
        // Tag, size and date all fit the file, and only the checksum is absent. That must suffice:
        // the check may not request the file again.
        File.WriteAllText(Path.Join(Cache, "Manifest.json"), JsonConvert.SerializeObject(new
        {
            FileEntries = new Dictionary<string, object>
            {
                ["known.json"] = new { Etag = _server.TagOf("known.json"), Size = file.Length, DateModified = file.LastWriteTime },
            },
        }));

        using var game = Start();

        Assert.Empty(_server.Requests);
        var texts = Follow(game, "known.json");
        game.StepUntil(() => texts.Count == 1, "The text");
    }

    [Fact]
    public void A_folder_of_ones_own_stands_before_the_server()
    {
        _server.Add("drawn.json", "the server's");
        _server.Add("other.json", "other");
        File.WriteAllText(Path.Join(Directory.CreateDirectory(_folder["drawn"]).FullName, "drawn.json"), "mine");
        using var game = Start(check: false);
        // The order of the caches is their rank: the folder comes first, and the downloads supply
        // what it lacks.
        Check(game, Open(game, new LocalAssetCache(_folder["drawn"])), game.Get<FileAssetCache>());

        List<string> drawn = Follow(game, "drawn.json"), other = Follow(game, "other.json");
        game.StepUntil(() => drawn.Count > 0 && other.Count > 0, "Both texts");
        Assert.Equal(["mine", "other"], [.. drawn, .. other]);
        Assert.Equal(["other.json"], _server.Requests);
    }

    [Fact]
    public void What_came_with_the_game_is_used_until_the_server_has_something_newer_and_kept_only_once()
    {
        _server.Add("known.json", "known", required: true);
        _server.Add("newer.json", "newer", required: true);
        // Fills the cache with both files, which accounts for both requests expected at the end;
        // the second game must not add any.
        Start().Dispose();
        var shipped = Directory.CreateDirectory(_folder["content/LiveAssets"]).FullName;
        File.WriteAllText(Path.Join(shipped, "known.json"), "known");
        File.WriteAllText(Path.Join(shipped, "newer.json"), "older");
        // One tag equals the server's and one does not, so the shipped copy may stand in for
        // known.json but not for newer.json.
        File.WriteAllText(Path.Join(shipped, "Manifest.json"), JsonConvert.SerializeObject(new
        {
            FileEntries = new Dictionary<string, object>
            {
                ["known.json"] = new { Etag = _server.TagOf("known.json") }, ["newer.json"] = new { Etag = "older" },
            },
        }));

        using var game = Start(check: false);
        Check(game, game.Get<FileAssetCache>(), Open(game, new WebRequestAssetCache(new(_folder.Path, _folder["content"]))));

        List<string> known = Follow(game, "known.json"), newer = Follow(game, "newer.json");
        game.StepUntil(() => known.Count > 0 && newer.Count > 0, "Both texts");
        Assert.Equal(["known", "newer"], [.. known, .. newer]);
        // Sorted, because both files have five bytes and their order of download is therefore not
        // settled by size.
        Assert.Equal(["known.json", "newer.json"], _server.Requests.Order());
        // The shipped copy is current, so the downloaded one is redundant and has to go.
        Assert.False(File.Exists(Path.Join(Cache, "known.json")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_wrong_byte_is_noticed_and_the_file_downloaded_again(bool isRequired)
    {
        _server.Add("data.json", "all of it", isRequired);
        using (var game = Start())
        {
            var texts = Follow(game, "data.json");
            game.StepUntil(() => texts.Count == 1, "The file");
        }
        var file = Path.Join(Cache, "data.json");
        var date = File.GetLastWriteTimeUtc(file);
        // Both texts have nine characters and the old date is put back, so size and date give
        // nothing away; only the content differs.
        File.WriteAllText(file, "all of is");
        File.SetLastWriteTimeUtc(file, date);
        using var again = Start();
        var seen = Follow(again, "data.json");
        again.StepUntil(() => seen.Count > 0, "The file");
        Assert.Equal(["all of it"], seen);
    }

    /// <summary>
    /// Besides paths that climb out, start at a root or name a drive, there are names that some
    /// file systems take for the client's own Manifest.json, ignoring case or a final dot, and
    /// names with an empty part.
    /// </summary>
    [Theory]
    [InlineData("../outside.json")]
    [InlineData("/tmp/outside.json")]
    [InlineData("folder/../../outside.json")]
    [InlineData("..\\outside.json")]
    [InlineData("C:outside.json")]
    [InlineData("manifest.JSON")]
    [InlineData("Manifest.json.")]
    [InlineData("folder//outside.json")]
    [InlineData("")]
    public void Never_writes_outside_the_folder(string name)
    {
        _server.Add(name, "outside", required: true);
        _server.Add("inside.json", "inside", required: true);

        // The refused names are marked as required, yet the check must finish without them.
        using var game = Start();

        Assert.Equal(["inside.json"], _server.Requests);
        // Searches from the parent of the cache, where "../outside.json" would land; the pattern
        // matches "inside" and "outside" alike.
        Assert.Equal([Path.Join(Cache, "inside.json")], Directory.GetFiles(_folder.Path, "*side*", SearchOption.AllDirectories));
    }

    /// <summary>
    /// Builds a game whose updates come from the test server. Pass check: false when something has
    /// to be prepared or subscribed to before the check, or when the check is expected to fail. A
    /// transport takes the place of the game's own HTTP handler.
    /// </summary>
    TestGame Start(bool check = true, HttpMessageHandler? transport = null)
    {
        var game = new TestGame(_folder.Path, _clock, configuration: JsonConvert.SerializeObject(new
        {
            @default = "test",
            clusters = new { test = new { host = "127.0.0.1", port = 1, updatesUrl = _server.Url } },
        }), replace: services =>
        {
            if (transport != null)
                services.RegisterInstance(transport);
        });
        game.First(game.Get<ILocalGameDataService>().Load());
        if (check)
            game.First(game.Get<IAssetDownloadService>().CheckForRequiredUpdates());
        return game;
    }

    /// <summary>
    /// Prepares a cache that the test has built itself: its dependencies are injected before
    /// Initialise runs.
    /// </summary>
    static T Open<T>(TestGame game, T cache) where T : IAssetCache
    {
        Injector.Initialise(cache, game.Get<IComponentContext>());
        cache.Initialise();
        return cache;
    }

    /// <summary>
    /// Sets the caches, highest rank first, and then runs the check that Start was told to skip.
    /// Inside expects a function with a result, hence the 0.
    /// </summary>
    static void Check(TestGame game, params IAssetCache[] caches)
    {
        game.Inside(() =>
        {
            game.Get<IAssetDownloadService>().Initialise(caches);
            return 0;
        });
        game.First(game.Get<IAssetDownloadService>().CheckForRequiredUpdates());
    }

    /// <summary>
    /// Returns at once with a list that fills while the game is stepped. A newer version is
    /// appended, so the list shows the order of what was delivered. The subscription lasts as long
    /// as the game.
    /// </summary>
    static List<string> Follow(TestGame game, string file)
    {
        var texts = new List<string>();
        game.Get<IBaseAssetLoaderService<AssetType>>().GetTextAsset(file, AssetType.DataFile).Subscribe(text => texts.Add(text!));
        return texts;
    }

    /// <summary>Has a file to offer, and breaks off in the middle of it.</summary>
    sealed class BreakingLine : HttpMessageHandler
    {
        /// <summary>
        /// Offers one required file of ten bytes in its list; any other address gets the stream
        /// that breaks.
        /// </summary>
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) =>
            Task.FromResult(new HttpResponseMessage
            {
                Content = request.RequestUri!.AbsolutePath.EndsWith("Manifest.json", StringComparison.Ordinal)
                    ? new StringContent("""{"FileEntries": {"needed.json": {"Required": true, "size": 10}}}""")
                    : new StreamContent(new Broken()),
            });

        sealed class Broken : MemoryStream
        {
            /// <summary>
            /// Fails on the first read, so none of the promised bytes arrive.
            /// </summary>
            public override ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default) =>
                throw new IOException("Received an unexpected EOF or 0 bytes from the transport stream.");
        }
    }
}
