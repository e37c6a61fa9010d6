/*
 * Tests how the player's local record is saved, read back, repaired and shared between games. Each
 * test works on savedata.sav and its backup in a temporary folder: Start makes a game there, Load
 * also reads the record, and Play leaves a folder that has been played on. Disposing of a game
 * writes what it still owes, so the usual path is to change something, dispose, perhaps damage a
 * file, and load again. The last tests start this same program a second time and kill it while it
 * saves.
 */
using System.Diagnostics;
using System.Reactive.Linq;
using System.Text;
using Autofac;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.Core.Secrets;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Saved;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.App;

/// <summary>
/// xUnit makes a new instance for each test case, so the folder and the list of errors begin empty,
/// also for each row of a theory.
/// </summary>
public sealed class SavedDataTests : IDisposable
{
    readonly TemporaryFolder _folder = new();
    /// <summary>
    /// Collects the errors of all games that a test starts, one after another or side by side. A
    /// test that asks about a later game alone has to clear it first.
    /// </summary>
    readonly List<ErrorDisplay> _told = [];

    /// <summary>
    /// Hides the class File of System.IO inside this class, which is why that one is written out in
    /// full below.
    /// </summary>
    string File => _folder["savedata.sav"];

    string Backup => File + ".backup";

    public void Dispose() => _folder.Dispose();

    TestGame Start(Action<ContainerBuilder>? replace = null)
    {
        // The second cluster gives the tests something to switch to from "local". Nothing is
        // loaded yet, so the subscription below also hears what goes wrong in loading.
        var game = new TestGame(_folder.Path, replace: replace, configuration: """{"clusters":{"other":{"host":"127.0.0.1","port":1}}}""");
        game.Get<IErrorService>().ReportedError.Subscribe(_told.Add);
        return game;
    }

    (TestGame Game, ILocalGameDataService Data) Load(Action<ContainerBuilder>? replace = null)
    {
        var game = Start(replace);
        game.First(game.Get<ILocalGameDataService>().Load());
        return (game, game.Get<ILocalGameDataService>());
    }

    /// <summary>
    /// Takes the current record, the first thing OnChanged gives to a new subscriber. Before
    /// loading that is null, so this is for loaded games.
    /// </summary>
    static LocalGameData Record(TestGame game) => game.First(game.Get<ILocalGameDataService>().OnChanged)!;

    /// <summary>A device that has been played on.</summary>
    void Play(string secret = "secret")
    {
        // There is no call of Save: disposing writes both changes. The preferred user also puts
        // "PreferredUserId" into the file, which the test of changed letters looks for.
        var (game, data) = Load();
        data.AddSecret(secret);
        data.PreferUserId("player");
        game.Dispose();
    }

    [Fact]
    public void A_first_start_writes_a_new_record_a_second_later()
    {
        using var game = Start();
        // The second begins with the record. The end of loading comes from another thread, any number of frames later.
        LocalGameData? record = null;
        using var records = game.Get<ILocalGameDataService>().OnChanged.Subscribe(now => record = now);
        using var loading = game.Get<ILocalGameDataService>().Load().Subscribe();
        game.StepUntil(() => record != null);
        // 0.8 seconds is short of the delay and 1.1 in all is past it. Writing then goes on
        // outside the frames, so the files are waited for, and the file must be whole once its
        // backup is there.
        game.Step(0.8);
        Assert.False(System.IO.File.Exists(File));
        game.Step(0.3);
        game.StepUntil(() => System.IO.File.Exists(Backup));
        var saved = JObject.Parse(System.IO.File.ReadAllText(File));
        // Compares names and order, so a member that is added, renamed or moved in the record has
        // to be changed here too.
        Assert.Equal(
            ["Profiles", "UserIds", "SeasonDecks", "Seasons", "Decks", "MusicVolume", "MusicEnabled", "SfxVolume", "SfxEnabled", "TimesSeen", "HasReviewed",
                "LastSeenReviewDate", "PowerSavingMode", "AutoLoginToPlatform", "PlatformLoginsShown", "Cluster", "DeliveryOptions",
                "NewCosmetics", "ReadNewsItems",
                "PlayedCompetition", "PlayedFriendly", "LastPlayedGameMode"],
            saved.Properties().Select(member => member.Name));
        Assert.Equal("""{"UseShippingForBilling":true}""", saved["DeliveryOptions"]!.ToString(Newtonsoft.Json.Formatting.None));
        // The game mode is written as a number, 4. The older file in the next test has its name
        // instead, and both must stay readable.
        Assert.Equal(
            (100f, 1, 4), (saved.Value<float>("MusicVolume"), saved.Value<int>("PowerSavingMode"), saved.Value<int>("LastPlayedGameMode")));
        Assert.Empty(_told);
    }

    [Fact]
    public void An_older_file_is_read_and_its_secrets_are_encrypted_with_the_next_save()
    {
        // Holds what older files may have: secrets in clear text, decks without a season, a null
        // list and options without members.
        System.IO.File.WriteAllText(File, """
            {"Profiles":["clear secret"],"Decks":{"Training":"deck-1","Friendly":"deck-2"},"SeasonDecks":{"Friendly":{"3":"deck-3"}},
             "LastPlayedGameMode":"Friendly","UserIds":null,"DeliveryOptions":{},"AppleSignInUserToken":"clear token"}
            """);
        var (game, data) = Load();
        var record = Record(game);
        // A deck without a season goes to season 0, but only where the match type has no decks by
        // season. Training gets "deck-1" there, while Friendly keeps "deck-3" alone and "deck-2"
        // is dropped.
        Assert.Equal("deck-1", record.SeasonDecks[MatchType.Training][0]);
        Assert.Equal("deck-3", Assert.Single(record.SeasonDecks[MatchType.Friendly]).Value);
        Assert.Empty(record.Decks);
        Assert.Equal(
            (GameMode.Friendly, 100, false), (data.LastPlayedGameMode, record.MusicVolume, record.DeliveryOptions.UseShippingForBilling));
        // Any change makes a save due, and disposing carries it out. Both clear texts contain
        // "clear", so one search in each file finds either of them.
        data.ReadNews("1");
        game.Dispose();
        foreach (var file in (string[])[File, Backup])
            Assert.DoesNotContain("clear", System.IO.File.ReadAllText(file));
        // Only the owner may read or write the key.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, System.IO.File.GetUnixFileMode(_folder["key"]));

        (game, data) = Load();
        Assert.Equal(("clear secret", "clear token"), (Record(game).Profiles.Single(), data.AppleSignInUserToken));
        game.Dispose();
    }

    [Fact]
    public void A_file_that_says_nothing_of_secrets_keeps_all_else()
    {
        // Missing secrets are no damage: the rest is taken as it is and the player is told
        // nothing.
        System.IO.File.WriteAllText(File, """{"UserIds":["player"],"ReadNewsItems":["1"],"MusicVolume":30}""");
        using var game = Load().Game;
        var record = Record(game);
        Assert.Equal(("player", "1", 30), (record.UserIds.Single(), record.ReadNewsItems.Single(), record.MusicVolume));
        Assert.Empty(_told);
    }

    [Fact]
    public void Every_secret_stays_with_the_cluster_that_gave_it()
    {
        // Secrets that an older game has saved are of the cluster that stands beside them.
        System.IO.File.WriteAllText(File, """{"Profiles":["old"],"Cluster":"other"}""");
        var (game, data) = Load();
        data.SetCluster("local");
        // Profiles holds the secrets of all clusters and OwnProfiles those of the chosen one, so
        // "old" is out of sight here but not gone.
        Assert.Empty(Record(game).OwnProfiles);
        data.AddSecret("new");
        game.Dispose();

        (game, data) = Load();
        // The newest secret comes first, whichever cluster it belongs to.
        Assert.Equal(["new", "old"], Record(game).Profiles);
        Assert.Equal(["new"], Record(game).OwnProfiles);
        data.SetCluster("other");
        Assert.Equal(["old"], Record(game).OwnProfiles);
        game.Dispose();
    }

    [Fact]
    public void An_old_secret_is_still_of_its_cluster_when_its_key_comes_back_after_a_move()
    {
        var keyring = new Keyring();
        string old;
        // This game is only needed to make the key in the keyring and to encrypt "old" with it.
        using (var game = Load(keyring.Register).Game)
            old = game.Get<SecretProtection>().Protect("old", staysInFolder: false);
        // Sets up a secret that names no cluster of its own, so it belongs to "other", the one
        // beside it. The backup gets the same text, so that neither file knows more than the
        // other.
        System.IO.File.WriteAllText(File, $$"""{"Profiles":["{{old}}"],"Cluster":"other"}""");
        System.IO.File.Copy(File, Backup, overwrite: true);

        // With the key refused, the secret can't be read while the cluster beside it changes to
        // "local". Its tie to "other" has to be kept at that moment, or it would later pass for a
        // secret of "local".
        keyring.Answers = Keyring.Answer.Refusal;
        using (var game = Load(keyring.Register).Game)
            game.Get<ILocalGameDataService>().SetCluster("local");
        // This game too is loaded without the key. The key only comes back afterwards, so it is
        // TakeInSecrets that has to find the secret.
        var (playing, data) = Load(keyring.Register);
        keyring.Answers = Keyring.Answer.Key;
        // A player who begins anew takes in what he finds in the file by then.
        var taken = data.TakeInSecrets();
        playing.StepUntil(() => taken.IsCompleted);
        Assert.Equal(("old", "other"), (Record(playing).Profiles.Single(), Record(playing).ClusterOf("old")));
        playing.Dispose();
        // Asks again after a restart, since the cluster must also have been written with the
        // secret.
        using var later = Load(keyring.Register).Game;
        Assert.Equal(("old", "other"), (Record(later).Profiles.Single(), Record(later).ClusterOf("old")));
    }

    [Theory]
    [InlineData("half")]
    [InlineData("empty")]
    [InlineData("garbage")]
    [InlineData("gone")]
    [InlineData("a link to nothing")]
    [InlineData("a link to itself")]
    public void A_damaged_file_is_replaced_by_its_backup_set_aside_and_the_player_is_told(string damage)
    {
        Assert.SkipWhen(
            OperatingSystem.IsWindows() && damage.StartsWith("a link", StringComparison.Ordinal), "There not everybody may make links.");
        Play();
        var text = System.IO.File.ReadAllText(File);
        switch (damage)
        {
            case "half": System.IO.File.WriteAllText(File, text[..(text.Length / 2)]); break;
            case "empty": System.IO.File.WriteAllText(File, ""); break;
            case "garbage": System.IO.File.WriteAllBytes(File, [0, 255, 17, 3, 0, 200]); break;
            case "gone": System.IO.File.Delete(File); break;
            // Both kinds of link stand in the folder under the right name but can't be read: one
            // leads to itself, the other into a folder that doesn't exist.
            default:
                System.IO.File.Delete(File);
                System.IO.File.CreateSymbolicLink(File, damage == "a link to itself" ? File : _folder["no folder/no file"]);
                break;
        }
        var (game, _) = Load();
        Assert.Equal("secret", Record(game).Profiles.Single());
        Assert.Equal("saved_data_restored", Assert.Single(_told).Code);
        // Where the file was deleted there is nothing to set aside.
        Assert.Equal(damage != "gone", System.IO.File.Exists(File + ".damaged"));
        game.Dispose();

        // The second start must find a whole file and be silent, which shows that the first one
        // wrote the repair to disk.
        _told.Clear();
        (game, _) = Load();
        Assert.Equal("secret", Record(game).Profiles.Single());
        Assert.Empty(_told);
        game.Dispose();
    }

    [Fact]
    public void Without_a_backup_either_the_game_still_starts()
    {
        System.IO.File.WriteAllText(File, "{");
        System.IO.File.WriteAllText(Backup, "");
        var (game, _) = Load();
        Assert.Empty(Record(game).Profiles);
        Assert.Equal("saved_data_lost", Assert.Single(_told).Code);
        // What can't be read is still kept letter for letter, even when there is no backup to take
        // its place.
        Assert.Equal("{", System.IO.File.ReadAllText(File + ".damaged"));
        game.Dispose();
    }

    [Fact]
    public void A_full_disk_is_told_once_keeps_the_old_file_and_the_save_follows_when_there_is_room()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Needs the device that is always full.");
        Play();
        var (game, data) = Load();
        // Lets the save that follows loading pass, so that the next one is the first to meet the
        // full disk.
        game.Step(2);
        // A save writes to a ".new" file first, and through the link that ends at a device without
        // room. An attempt clears the links away, so they are laid again for the second one. The
        // third finds none and succeeds.
        void Fill()
        {
            foreach (var file in (string[])[File, Backup])
                if (!System.IO.File.Exists(file + ".new"))
                    System.IO.File.CreateSymbolicLink(file + ".new", "/dev/full");
        }
        Fill();
        data.AddSecret("new secret");
        game.Get<IOptionsService>().MusicVolume.Value = 30;
        game.Step(1.1);
        game.StepUntil(() => _told.Count > 0);
        Fill();
        // A failed save is tried again after a longer wait than the usual second, and 11 seconds
        // are enough for it. The log has both failures, but the player is told of one.
        game.Step(11);
        game.StepUntil(() => game.Log.Errors.Count(line => line.StartsWith("Local game data save failed", StringComparison.Ordinal)) == 2);
        Assert.Equal("saved_data_not_written", Assert.Single(_told).Code);
        // The file on disk still has the one old secret, since a failed write doesn't touch it.
        Assert.Single(JObject.Parse(System.IO.File.ReadAllText(File))["Profiles"]!);
        game.Step(11);
        game.StepUntil(() => JObject.Parse(System.IO.File.ReadAllText(File))["Profiles"]!.Count() == 2, "The save after there was room");
        Assert.Equal(30, JObject.Parse(System.IO.File.ReadAllText(File)).Value<int>("MusicVolume"));
        game.Dispose();
    }

    [Fact]
    public void A_secret_that_can_not_be_written_outlasts_another_attempt_at_the_start()
    {
        Play();
        var (game, data) = Load();
        // Nothing can be written where a folder stands, whoever the user is.
        string[] obstacles = [File + ".new", Backup + ".new"];
        Array.ForEach(obstacles, obstacle => Directory.CreateDirectory(obstacle));
        data.AddSecret("second");
        Assert.ThrowsAny<Exception>(() => game.First(data.Save()));
        // Loading again reads a file that knows only "secret". What is in memory and still
        // unwritten has to be added to it, not replaced by it.
        game.First(data.Load());
        Assert.Equal(["second", "secret"], Record(game).Profiles);
        Assert.Equal("saved_data_not_written", Assert.Single(_told).Code);

        // Waits until no attempt is running, so that the folders aren't taken away in the middle
        // of one. The owed save then has to come by itself, with no further change.
        game.StepUntil(() => game.Runtime.Saves.AreDone);
        Array.ForEach(obstacles, Directory.Delete);
        game.StepUntil(() => JObject.Parse(System.IO.File.ReadAllText(File))["Profiles"]!.Count() == 2, "The save that was owed");
        game.Dispose();
    }

    [Theory]
    [InlineData(3)]
    [InlineData(11)]
    [InlineData(30)]
    public void One_changed_letter_in_a_secret_is_mended_from_the_backup(int letter)
    {
        Play();
        var text = System.IO.File.ReadAllText(File).ToCharArray();
        // Counts from the start of "protected:", which has 10 characters. 3 falls into that word,
        // 11 into the word after the colon that tells where the key is kept, and 30 into what
        // follows.
        var at = new string(text).IndexOf("protected:", StringComparison.Ordinal) + letter;
        // Puts in an A, or a B where an A stood, so the text surely differs.
        text[at] = text[at] == 'A' ? 'B' : 'A';
        System.IO.File.WriteAllText(File, new string(text));
        // The first start repairs and tells of it, the second has nothing to tell. The set-aside
        // file must still be the altered one after both.
        foreach (var told in (string[][])[["saved_data_restored"], []])
        {
            _told.Clear();
            using var game = Load().Game;
            Assert.Equal(["secret"], Record(game).Profiles);
            Assert.Equal(told, _told.Select(error => error.Code));
        }
        Assert.Equal(new string(text), System.IO.File.ReadAllText(File + ".damaged"));
    }

    [Fact]
    public void No_changed_letter_in_the_file_costs_an_account()
    {
        // Alters one byte at a time and leaves the backup whole. The files are read directly
        // through SavedDataFiles, since a new game for each byte would take far too long.
        Play();
        using var game = Load().Game;
        var whole = System.IO.File.ReadAllBytes(File);
        var lost = new List<string>();
        // What comes after the accounts is only of their choices.
        for (var at = 0; at < whole.AsSpan().IndexOf("PreferredUserId"u8); at++)
        {
            var altered = whole.ToArray();
            // Flips the lowest bit, which turns { into z and a quotation mark into #, so both the
            // structure and the content get hit.
            altered[at] ^= 1;
            System.IO.File.WriteAllBytes(File, altered);
            var files = new SavedDataFiles(File, null, game.Get<IFileIo>(), game.Get<SecretProtection>(), game.Log);
            // Exactly one secret must come back, and no record or an empty list counts as lost.
            // The text up to the altered byte is noted, so a failure shows the place.
            if (game.First(Observable.FromAsync(files.Read)).Record?.Profiles is not ["secret"])
                lost.Add(Encoding.UTF8.GetString(altered, 0, at + 1));
        }
        Assert.Empty(lost);
    }

    [Theory]
    [InlineData("key", 0)]
    [InlineData("key", 32)]
    [InlineData("key.backup", 64)]
    public void A_damaged_key_is_mended_from_its_copy(string file, int length)
    {
        Play();
        // The key and its copy are damaged in turn, by emptying the file or by filling it with
        // zeros. Afterwards the damaged one must have its old bytes again, and the player hears
        // nothing.
        var right = System.IO.File.ReadAllBytes(_folder[file]);
        System.IO.File.WriteAllBytes(_folder[file], new byte[length]);
        using var game = Load().Game;
        Assert.Equal(["secret"], Record(game).Profiles);
        Assert.Equal(right, System.IO.File.ReadAllBytes(_folder[file]));
        Assert.Empty(_told);
    }

    [Fact]
    public void A_key_that_was_lost_can_be_put_back_after_the_player_has_gone_on_without_it()
    {
        Play();
        // Both the key and its copy have to go, since either would restore the other.
        System.IO.File.Move(_folder["key"], _folder["elsewhere"]);
        System.IO.File.Delete(_folder["key.backup"]);
        Play("new");
        Assert.Equal("saved_key_lost", Assert.Single(_told).Code);
        // Move fails if the target exists. The game that went on must therefore have left the name
        // "key" free, and have kept what it needs for "new" elsewhere.
        System.IO.File.Move(_folder["elsewhere"], _folder["key"]);
        using var game = Load().Game;
        Assert.Equal(["new", "secret"], Record(game).Profiles);
    }

    [Fact]
    public void Two_games_on_one_folder_keep_each_others_secrets()
    {
        // Both games load before either saves, so neither record knows of the other's secrets.
        // Each save has to take in what the file has gained, or the last writer would wipe out the
        // first.
        var (one, other) = (Load(), Load());
        foreach (var ((game, data), secret) in new[] { (one, "one"), (other, "other"), (one, "gone") })
        {
            data.AddSecret(secret);
            game.First(data.Save());
        }
        // The removal is only written when this game ends. The other one ends after it and must
        // not bring "gone" back.
        one.Data.RemoveSecret("gone");
        one.Game.Dispose();
        other.Game.Dispose();
        using var next = Load().Game;
        Assert.Equal(["one", "other"], Record(next).Profiles);
    }

    [Fact]
    public void Two_games_on_one_folder_keep_each_others_settings()
    {
        Play();
        var ((first, firstData), (second, secondData)) = (Load(), Load());
        using (first)
        using (second)
        {
            firstData.SetLanguage("de");
            firstData.ReadNews("first");
            first.First(firstData.Save());
            // The second game still has the record from before the language was chosen. Its save
            // may only carry its own change, or "de" would be lost.
            secondData.ReadNews("second");
            second.First(secondData.Save());
            firstData.SetCurrencyCode("EUR");
            first.First(firstData.Save());
        }
        using var third = Load().Game;
        var record = Record(third);
        Assert.Equal(("de", "EUR"), (record.Locale, record.CurrencyCode));
        Assert.Equal(["first", "second"], record.ReadNewsItems.Order());
    }

    [Fact]
    public void A_game_that_hangs_in_its_turn_keeps_no_other_from_saving()
    {
        var (game, data) = Load();
        // Holds the lock of the folder as a stuck game would. The save has to stop waiting at some
        // point and write all the same.
        using (new FileStream(_folder["saves.lock"], FileMode.OpenOrCreate, FileAccess.Write, FileShare.None))
        {
            data.AddSecret("secret");
            game.First(data.Save());
        }
        game.Dispose();
        using var next = Load().Game;
        Assert.Equal(["secret"], Record(next).Profiles);
    }

    [Fact]
    public void A_file_that_can_not_be_read_just_now_is_left_alone()
    {
        Play();
        using var game = Start();
        // A file that another program holds is not a damaged one. Loading fails and sets nothing
        // aside, so that a second try finds the record as it was.
        using (new FileStream(File, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.Throws<IOException>(() => game.First(game.Get<ILocalGameDataService>().Load()));
        game.First(game.Get<ILocalGameDataService>().Load());
        Assert.Equal(["secret"], Record(game).Profiles);
        Assert.False(System.IO.File.Exists(File + ".damaged"));
        Assert.Empty(_told);
    }

    [Fact]
    public void Many_changes_are_one_save_and_minimising_or_closing_saves_at_once()
    {
        var (game, data) = Load();
        // Gets the save that follows loading out of the way before the file is compared.
        game.Step(2);
        game.StepUntil(() => game.Runtime.Saves.AreDone);
        var before = System.IO.File.ReadAllText(File);
        // The changes come half a second apart, and each begins the second of waiting anew. After
        // 5 seconds the file is therefore still the old one.
        for (var i = 0; i < 10; i++)
        {
            data.ReadNews($"{i}");
            game.Step(0.5);
        }
        game.StepUntil(() => game.Runtime.Saves.AreDone);
        Assert.Equal(before, System.IO.File.ReadAllText(File));
        game.Runtime.SetPaused(true);
        // Waits without stepping: a minimised game may get no frames, so the save must not depend
        // on one.
        SpinWait.SpinUntil(() => game.Runtime.Saves.AreDone);
        Assert.Contains("\"9\"", System.IO.File.ReadAllText(File));
        data.ReadNews("while minimised");
        SpinWait.SpinUntil(() => game.Runtime.Saves.AreDone);
        Assert.Contains("while minimised", System.IO.File.ReadAllText(File));
        // Loading right after a change must not lose it, although the file may not have it yet.
        data.AddSecret("just created");
        game.First(data.Load());
        Assert.Equal("just created", Record(game).Profiles.Single());
        data.PreferUserId("player");
        game.Dispose();
        (game, data) = Load();
        Assert.Equal("player", data.GetPreferredUserId());
        game.Dispose();
    }

    [Fact]
    public void Before_it_is_loaded_nothing_is_kept_and_saving_fails()
    {
        using var game = Start();
        var data = game.Get<ILocalGameDataService>();
        // There is no record to put these into, so they are dropped without an error, while saving
        // and deleting do fail.
        data.AddSecret("too early");
        data.SelectDeck(MatchType.Friendly, 1, "deck");
        Assert.Throws<InvalidOperationException>(() => game.First(data.Save()));
        Assert.Throws<InvalidOperationException>(() => game.First(data.DeleteLocalGameData()));
        Assert.Contains("Local game data save failed: Data has not been loaded yet.", game.Log.Errors);
        // Two seconds are longer than the delay of a save, so a file would be there by now if one
        // had been due.
        game.Step(2);
        // Before a choice is made, false gives the default and true gives null.
        Assert.Equal("USD", game.First(data.GetCurrencyCode(false)));
        Assert.Null(game.First(data.GetCurrencyCode(true)));
        Assert.False(System.IO.File.Exists(File));
    }

    [Fact]
    public void Forgetting_everything_outlasts_saves_that_were_still_under_way()
    {
        Play();
        var (game, data) = Load();
        // Nothing here waits for the saves. The deletion has to come after all of them, and the
        // next start must not take the lost record for damage and restore it from the backup.
        for (var i = 0; i < 20; i++)
            data.Save().Subscribe();
        data.DeleteLocalGameData().Subscribe();
        game.Dispose();
        (game, _) = Load();
        Assert.Empty(Record(game).Profiles);
        Assert.Empty(_told);
        game.Dispose();
    }

    [Fact]
    public void Choices_are_published_and_kept()
    {
        var (game, data) = Load();
        var clusters = new List<string?>();
        ((IClusterProvider)data).GetCluster().Subscribe(clusters.Add);
        // Choosing the same cluster again is not published, so the list ends up as "local" and
        // "other".
        data.SetCluster("other");
        data.SetCluster("other");
        data.SetCurrencyCode("CHF");
        data.SetCurrencyCode("EUR");
        data.SelectDeck(MatchType.Friendly, 2, "deck-2");
        data.LastPlayedGameMode = GameMode.Competitive;
        data.PreferUserId("a");
        data.PreferUserId("b");
        // Null takes away the preference but leaves the known users, the latest first: b, then a.
        data.PreferUserId(null);
        data.AddNewCosmetic(CosmeticType.Ball, "ball");
        data.AddNewCosmetic(CosmeticType.Ball, "ball");
        data.SetShippingCountry("AT");
        data.AddSecret("x");
        data.AddSecret("y");
        // Without this y would stand first, as the newer one.
        data.PreferSecret("x");
        game.Get<IOptionsService>().MusicVolume.Value = 30;
        game.Get<IOptionsService>().PowerSavingMode.Value = 2;
        Assert.Equal(30, game.Runtime.FrameRate.Target);
        game.Dispose();

        (game, data) = Load();
        var record = Record(game);
        Assert.Equal(["local", "other"], clusters);
        Assert.Equal(
            ("other", "EUR", "deck-2", 2),
            (record.Cluster, record.CurrencyCode, record.SeasonDecks[MatchType.Friendly][2], record.Seasons[MatchType.Friendly]));
        Assert.Equal((true, false, GameMode.Competitive), (data.PlayedCompetition, data.PlayedFriendly, data.LastPlayedGameMode));
        Assert.Equal(["b", "a"], data.GetUserIds());
        Assert.Null(data.GetPreferredUserId());
        Assert.Equal(["ball"], record.NewCosmetics[CosmeticType.Ball]);
        Assert.Equal(new DeliveryOptions(true, "AT", null), game.First(data.GetDeliveryOptions()));
        Assert.Equal(["x", "y"], record.Profiles);
        Assert.Equal((30, 30), (game.Get<IOptionsService>().MusicVolume.Value, game.Runtime.FrameRate.Target));
        game.Dispose();
    }

    [Theory]
    [InlineData(Keyring.Answer.Refusal)]
    [InlineData(Keyring.Answer.Nothing)]
    public void A_secret_whose_key_is_out_of_reach_is_kept_for_later(Keyring.Answer answer)
    {
        var keyring = new Keyring();
        var (game, data) = Load(keyring.Register);
        data.AddSecret("old");
        data.AppleSignInUserToken = "token";
        game.Dispose();

        keyring.Answers = answer;
        (game, data) = Load(keyring.Register);
        // The secret is out of sight but stays in the file in its encrypted form. The save at the
        // end of this game must carry it along, or nothing would be left when the key returns.
        Assert.Empty(Record(game).Profiles);
        // One message is enough, although both a secret and a token are locked.
        Assert.Equal("saved_account_locked", Assert.Single(_told).Code);
        data.AddSecret("new");
        game.Dispose();

        keyring.Answers = Keyring.Answer.Key;
        (game, data) = Load(keyring.Register);
        Assert.Equal(["new", "old"], Record(game).Profiles);
        Assert.Equal("token", data.AppleSignInUserToken);
        game.Dispose();
    }

    [Fact]
    public void The_secrets_of_the_folders_own_backend_move_with_it_and_those_of_others_stay_with_the_machine()
    {
        var keyring = new Keyring();
        // It was first played by a version that left everything to the keyring.
        Play(keyring, ownCluster: null, "local").Dispose();
        Assert.Contains("protected:keyring", System.IO.File.ReadAllText(File));
        Play(keyring, ownCluster: "local", "another").Dispose();
        // A new keyring is like another machine that has only the folder. Both secrets can be read
        // there, so the first must have been moved from the keyring to the folder's key by the
        // game before.
        using (var copied = Play(new Keyring(), ownCluster: "local"))
            Assert.Equal(["another", "local"], Record(copied).Profiles);
        using (var withoutKeyring = Play(null, ownCluster: "local"))
            Assert.Equal(["another", "local"], Record(withoutKeyring).Profiles);
        Assert.Empty(_told);

        using (var game = Play(keyring, ownCluster: "local"))
        {
            game.Get<ILocalGameDataService>().SetCluster("other");
            game.Get<ILocalGameDataService>().AddSecret("theirs");
        }
        // The word after the first colon tells where the key is kept. The newest comes first, so
        // "theirs", of the other cluster, is the one in the keyring.
        Assert.Equal(
            ["keyring", "file", "file"],
            JObject.Parse(System.IO.File.ReadAllText(File))["Profiles"]!.Select(text => text.ToString().Split(':')[1]));

        // Hides the method of the same name. This one returns a running game, takes the folder's
        // own cluster and can do without a keyring.
        TestGame Play(Keyring? keyring, string? ownCluster, string? secret = null)
        {
            var game = new TestGame(new GameOptions
            {
                DataFolder = _folder.Path, FirstUrl = null, OwnCluster = ownCluster,
                ConfigOverrides = ["""{"clusters":{"other":{"host":"127.0.0.1","port":1}}}"""],
            }, replace: keyring == null ? null : keyring.Register);
            game.Get<IErrorService>().ReportedError.Subscribe(_told.Add);
            game.First(game.Get<ILocalGameDataService>().Load());
            if (secret != null)
                game.Get<ILocalGameDataService>().AddSecret(secret);
            return game;
        }
    }

    /// <summary>
    /// Not a check but the work of the second program: StartSaving runs it by name, and it goes on
    /// until the process is killed. The folder comes through the environment.
    /// </summary>
    [Fact(Explicit = true)]
    public void Saves_until_it_is_killed()
    {
        var folder = Environment.GetEnvironmentVariable("FIELDMARK_SAVES")!;
        using var game = new TestGame(folder);
        var data = game.Get<ILocalGameDataService>();
        game.First(data.Load());
        data.AddSecret("secret");
        for (var i = 0; ; i++)
        {
            // Each item adds 20,000 letters, so the saves grow and a kill has more of a write to
            // fall into.
            data.ReadNews($"{i} {new string('x', 20_000)}");
            game.First(data.Save());
            // Players don't change something all the time, so another game gets its turn.
            Thread.Sleep(10);
        }
    }

    Process StartSaving()
    {
        // Starts the running test program again with the one explicit test above. Whoever calls
        // this has to kill the process.
        var start =
            new ProcessStartInfo(
                Environment.ProcessPath!,
                ["-explicit", "only", "-method", $"*.{nameof(Saves_until_it_is_killed)}"]) { RedirectStandardOutput = true };
        start.Environment["FIELDMARK_SAVES"] = _folder.Path;
        return Process.Start(start)!;
    }

    [Fact]
    public void Two_programs_that_save_all_the_time_lose_nothing_of_each_other()
    {
        Play();
        var (game, data) = Load();
        using var other = StartSaving();
        game.StepUntil(() => News(isMine: false).Count > 0, "The other one's first save");
        var mine = 0;
        // Counts how many were saved here, until the other one has 20 in the file. The two numbers
        // needn't be alike.
        for (; News(isMine: false).Count < 20; mine++)
        {
            data.ReadNews($"mine {mine}");
            game.First(data.Save());
        }
        other.Kill();
        other.WaitForExit();
        game.Dispose();
        // Both rows must run from 0 without a gap or a double: a missing number would be a save
        // that the other program overwrote.
        Assert.Equal(Enumerable.Range(0, mine), News(isMine: true));
        Assert.Equal(Enumerable.Range(0, News(isMine: false).Count), News(isMine: false));

        // Items of this game read "mine 3", those of the other "3 xxx", so the number is the
        // second word or the first. Sorting makes their order in the file irrelevant.
        List<int> News(bool isMine) => [.. JObject.Parse(System.IO.File.ReadAllText(File))["ReadNewsItems"]!
            .Select(item => item.ToString().Split(' ')).Where(words => words[0] == "mine" == isMine)
            .Select(words => int.Parse(words[isMine ? 1 : 0])).Order()];
    }

    [Fact]
    public async Task A_game_that_is_killed_while_it_saves_leaves_a_whole_record()
    {
        for (var round = 0; round < 3; round++)
        {
            using var process = StartSaving();
            // The rounds wait for 3, 8 and 13 items, since the folder is kept from one to the
            // next.
            var news = round * 5 + 3;
            // The backup is asked for first, because in the first round there may be no file to
            // read yet.
            while (!System.IO.File.Exists(Backup)
                || JObject.Parse(await System.IO.File.ReadAllTextAsync(File, TestContext.Current.CancellationToken))["ReadNewsItems"]!
                    .Count() < news)
                await Task.Delay(1, TestContext.Current.CancellationToken);
            process.Kill();
            await process.WaitForExitAsync(TestContext.Current.CancellationToken);

            var (game, _) = Load();
            Assert.Equal("secret", Record(game).Profiles.Single());
            // What was seen in the file before the kill must still be there, and without any
            // repair that the player would hear of.
            Assert.True(Record(game).ReadNewsItems.Count >= news);
            Assert.Empty(_told);
            game.Dispose();
        }
    }

    [Fact]
    public void Settings_hold_from_the_first_frame_and_outlast_the_account()
    {
        var (game, data) = Load();
        data.SetLanguage("de");
        var options = game.Get<IOptionsService>();
        (options.MusicEnabled.Value, options.SfxVolume.Value, options.PowerSavingMode.Value) = (false, 30, 2);
        data.AddSecret("secret");
        game.Dispose();

        // Only started, not loaded: the settings have to be there before the record is, since the
        // first frames need them.
        using var next = Start();
        var texts = next.Runtime.Texts.Initialise();
        next.StepUntil(() => texts.IsCompleted, "The texts");
        Assert.Equal("de", next.Runtime.Texts.Selected!.Code);
        // Settings reads this variable when it is called, so from here on it asks the new game.
        options = next.Get<IOptionsService>();
        data = next.Get<ILocalGameDataService>();
        Assert.Equal(("de", false, 30, 2), Settings());
        Assert.Null(next.First(data.OnChanged));
        next.First(data.Load());
        // Deleting the data takes the secrets away but must leave the settings, both in the
        // running game and for its options.
        next.First(data.DeleteLocalGameData());
        Assert.Equal(("de", false, 30, 2), Settings());
        Assert.Empty(Record(next).Profiles);

        (string?, bool, float, int) Settings() =>
            (options.Locale.Value, options.MusicEnabled.Value, options.SfxVolume.Value, options.PowerSavingMode.Value);
    }
}
