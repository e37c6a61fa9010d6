/*
 * Checks how records get to the device's files and back through IFileIo: their written form, the
 * reading of foreign or broken texts, failing saves and the merging of changes by two games. Each
 * test gets its own temporary folder and TestGame. Save writes the record as it is, while
 * SaveShared also weighs what was last loaded and what the file holds now, so the tests of it load
 * first.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core.Data;
using Fieldmark.Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.App;

public sealed class DeviceFileTests : IDisposable
{
    /// <summary>
    /// A name or value that can't be read as a Wave becomes Invalid instead of failing the whole
    /// file.
    /// </summary>
    [JsonConverter(typeof(DefaultingStringEnumConverter), Invalid)]
    enum Wave { Invalid, Wave1, Wave2 }

    /// <summary>
    /// Without a converter it is written as a number, but as a dictionary key by its name.
    /// </summary>
    enum Mode { Academy, Friendly }

    sealed class Record
    {
        public float Volume = 100;
        public string? Name = "default";
        public List<int> Numbers = [];
        public Dictionary<Mode, string> Decks = [];
        public DateTime Day = new(2024, 5, 1, 12, 30, 0, 500, DateTimeKind.Utc);
        public Mode Last = Mode.Friendly;
        public Wave Wave = Wave.Wave2;
    }

    readonly TemporaryFolder _folder = new();
    readonly TestGame _game = new();
    readonly IFileIo _files;

    public DeviceFileTests() => _files = _game.Get<IFileIo>();

    public void Dispose()
    {
        // The game goes first, so that it no longer works with files when the folder is removed.
        _game.Dispose();
        _folder.Dispose();
    }

    [Fact]
    public void A_record_is_written_in_the_agreed_form_and_comes_back()
    {
        var file = _folder["record.json"];
        // A null member is left out of the file, which is why Name comes back as the initialiser's
        // default and not as null.
        _game.First(_files.Save(new Record { Name = null, Decks = { [Mode.Friendly] = "deck-1" } }, file));
        Assert.Equal("""
            {
              "Volume": 100.0,
              "Numbers": [],
              "Decks": {
                "Friendly": "deck-1"
              },
              "Day": "2024-05-01T12:30:00.5Z",
              "Last": 1,
              "Wave": "Wave2"
            }
            """, File.ReadAllText(file));
        var loaded = _game.First(_files.Load<Record>(file))!;
        Assert.Equal(("default", "deck-1", Mode.Friendly), (loaded.Name, loaded.Decks[Mode.Friendly], loaded.Last));
        Assert.Equal([file], Directory.GetFiles(_folder.Path));
    }

    /// <summary>
    /// Blank files give null. Names are matched without regard to case, unknown members are skipped
    /// and missing ones keep their initial value, such as the Volume of 100 in the fourth row. A
    /// text that is cut off or has a second document after the first fails, and only then is the
    /// error logged.
    /// </summary>
    [Theory]
    [InlineData("", null)]
    [InlineData(" \n", null)]
    [InlineData("""{"VOLUME":5,"unknown":1,"last":"academy","wave":"wave1"}""", "5 Academy Wave1")]
    [InlineData("""{"Last":0,"Wave":"Wave77"}""", "100 Academy Invalid")]
    [InlineData("""{"Wave":{"a":[1]},"Volume":7}""", "7 Friendly Invalid")]
    [InlineData("""{"Wave":2}""", "100 Friendly Wave2")]
    [InlineData("""{"Volume":5""", "fails")]
    [InlineData("""{} {}""", "fails")]
    public void Files_of_other_versions_are_read_alike(string text, string? expected)
    {
        File.WriteAllText(_folder["record.json"], text);
        var read = _game.First(_files.Load<Record>(_folder["record.json"]).Select(r => r == null ? null : $"{r.Volume} {r.Last} {r.Wave}")
            .Catch((JsonException _) => Observable.Return<string?>("fails")));
        Assert.Equal(expected, read);
        Assert.Equal(expected == "fails", _game.Log.Errors.Any(line =>
            line.StartsWith($"Unable to deserialize '{_folder["record.json"]}' - Message: '", StringComparison.Ordinal)));
    }

    [Fact]
    public void Of_many_saves_the_last_one_stays_and_each_is_a_picture_of_its_moment()
    {
        var record = new Record();
        // The saves aren't awaited, and the same record changes under them. The loop leaves Volume
        // at 50, so 49 shows that the last save took the value of its own moment.
        for (record.Volume = 0; record.Volume < 50; record.Volume++)
            _files.Save(record, _folder["record.json"]).Subscribe();
        Assert.Equal(49, _game.First(_files.Load<Record>(_folder["record.json"]))!.Volume);
    }

    [Fact]
    public void A_save_that_fails_leaves_the_old_file()
    {
        var file = _folder["record.json"];
        _game.First(_files.Save(new Record { Volume = 1 }, file));
        Directory.CreateDirectory(file + ".new"); // Nothing can be written beside it now.
        Assert.ThrowsAny<Exception>(() => _game.First(_files.Save(new Record { Volume = 2 }, file)));
        Assert.Contains(_game.Log.Errors, line => line.StartsWith($"Unable to save '{file}' - Message: '", StringComparison.Ordinal));
        Assert.Equal(1, _game.First(_files.Load<Record>(file))!.Volume);
    }

    [Fact]
    public void What_the_disk_did_not_take_is_written_before_the_game_ends()
    {
        var file = _folder["record.sav"];
        using (var record = new DeviceRecord<List<int>>("record.sav", () => []))
        {
            record.Attach(new PersistentStore(_folder.Path, ""), _files, _game.Get<IGameLogger>(), _game.Runtime);
            record.Load();
            record.Change([1]);
            Directory.CreateDirectory(file + ".new"); // Nothing can be written beside it now.
            // The change stays pending after this failure, and disposing the record at the end of
            // the block writes it once the obstacle is gone.
            Assert.ThrowsAny<Exception>(() => _game.First(record.Save()));
            Directory.Delete(file + ".new");
        }
        Assert.Equal([1], _game.First(_files.Load<List<int>>(file))!);
    }

    /// <summary>The other game may be of an earlier or a later version, so each lacks members that the other has.</summary>
    [Fact]
    public void What_only_another_version_of_the_game_writes_stays()
    {
        var file = _folder["record.json"];
        File.WriteAllText(file, """{"Numbers":[1],"OfLaterVersion":1}""");
        var record = _game.First(_files.Load<Record>(file))!;
        File.WriteAllText(file, """{"Numbers":[1],"OfLaterVersion":2,"Volume":30}""");
        record.Numbers.Add(2);
        // The record knows nothing of OfLaterVersion, which must not count as deleting it, and its
        // Volume is still the default 100, which must not beat the 30 in the file.
        _game.First(_files.SaveShared(record, [file]));
        Assert.Equal("""{"Numbers":[1,2],"OfLaterVersion":2,"Volume":30}""", JsonConvert.SerializeObject(
            JObject.Parse(File.ReadAllText(file)).Properties().Where(member => member.Name is "Numbers" or "OfLaterVersion" or "Volume")
                .OrderBy(member => member.Name).ToDictionary(member => member.Name, member => member.Value)));
    }

    /// <summary>
    /// The columns are the file as loaded, this game's document, the file as another game left it,
    /// and the result. Changes of both are kept: from [1,2], removing 1 here and adding 4 there
    /// gives [2,4]. Where both changed the same value, this game's wins, and where the other text
    /// is unusable, this game's is written whole.
    /// </summary>
    [Theory]
    [InlineData("[1,2]", "[1,2,3]", "[1,2,4]", "[1,2,3,4]")]
    [InlineData("[1,2]", "[2]", "[1,2,4]", "[2,4]")]
    [InlineData("[1,2]", "[1,2,3]", "[2]", "[2,3]")]
    [InlineData("[1,2]", "[2,1]", "[1,2]", "[2,1]")]
    [InlineData("[1]", "[1,5,5]", "[1,5]", "[1,5,5]")]
    [InlineData("""{"a":1,"b":1}""", """{"a":2,"b":1}""", """{"a":1,"b":3}""", """{"a":2,"b":3}""")]
    [InlineData("""{"a":1,"b":1}""", """{"a":1,"b":1,"c":1}""", """{"b":1}""", """{"b":1,"c":1}""")]
    [InlineData("""{"a":1}""", """{"a":2}""", """{"a":3}""", """{"a":2}""")]
    [InlineData("""{"a":[1]}""", "{}", """{"a":[1]}""", "{}")]
    [InlineData("""{"a":[1]}""", """{"a":[1,2]}""", """{"a":[1,3]}""", """{"a":[1,2,3]}""")]
    [InlineData("""{"a":"2024-05-01"}""", """{"a":"2024-05-01"}""", """{"a":"2024-05-02T00:00:00"}""", """{"a":"2024-05-02T00:00:00"}""")]
    [InlineData("", """{"a":1}""", """{"b":1}""", """{"a":1,"b":1}""")]
    [InlineData("""{"a":1}""", """{"a":1,"b":1}""", "", """{"a":1,"b":1}""")]
    [InlineData("""{"a":1}""", """{"a":1,"b":1}""", """{"a":""", """{"a":1,"b":1}""")]
    [InlineData("""{"a":1}""", """{"a":1,"b":1}""", "[1]", """{"a":1,"b":1}""")]
    public void What_another_game_has_changed_meanwhile_stays(string before, string own, string others, string expected)
    {
        var file = _folder["record.json"];
        File.WriteAllText(file, before);
        // The result isn't used, but SaveShared needs this load to know what the file held before.
        _game.First(_files.Load<JToken>(file));
        File.WriteAllText(file, others);
        // Saved again, it is still nobody else's change that gets lost.
        for (var round = 0; round < 2; round++)
        {
            // In the second round the file already holds the other game's addition, such as the 4
            // in the first row, which this document lacks; that must not be taken for a removal.
            _game.First(_files.SaveShared(JToken.Parse(own), [file]));
            Assert.Equal(JToken.Parse(expected).ToString(), JToken.Parse(File.ReadAllText(file)).ToString());
        }
    }
}
