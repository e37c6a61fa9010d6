/*
 * Feeds batches of changes to a DeltaStore and compares the document, its update index and the
 * log. Begin makes a store whose batch 0 replaces the whole document, so the tests go on with
 * index 1. Changes are written as JSON and go through the protobuf message before they become a
 * Delta. The Json state takes whatever members a document has, so one type serves all the tests.
 */
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Session;
using Google.Protobuf;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Xunit;
using Wire = Games.Corvane.Stonegate.V2;

namespace Fieldmark.Game.Tests.Match;

public sealed class DeltaStoreTests
{
    readonly RecordingLogger _log = new();

    /// <summary>
    /// A row holds the change, the document after it, or null if it stays as it was, and a part of
    /// the expected complaint. Removals run in the order given: [2, 0] takes "c" and then "a" and
    /// leaves "b", while [0, 2] takes "a" first, after which there is no place 2 in the two that
    /// are left. Inserts do too: "d" goes to the end at 3, 9 is passed over with a complaint, and
    /// "e", which names no place, goes to the front.
    /// </summary>
    [Theory]
    [InlineData("""{"replace": {"b": 2}}""", """{"b": 2}""")]
    [InlineData("""{"path": ["list", 1], "replace": "x"}""", """{"list": ["a", "x", "c"], "item": {"one": 1, "two": 2}}""")]
    [InlineData("""{"path": ["item", "three"], "replace": 3}""", """{"list": ["a", "b", "c"], "item": {"one": 1, "two": 2, "three": 3}}""")]
    [InlineData("""{"path": ["list", 3], "replace": "x"}""", null, "Unable to set [3] on ")]
    [InlineData("""{"path": ["list", 0, "x"], "replace": "x"}""", null, "Unable to set property.")]
    [InlineData("""{"path": ["item", "two"]}""", """{"list": ["a", "b", "c"], "item": {"one": 1, "two": null}}""")]
    [InlineData("""{"path": ["item"], "object": {"delete": ["two", "none"], "set": {"one": {"x": [1.5, true]}}}}""",
        """{"list": ["a", "b", "c"], "item": {"one": {"x": [1.5, true]}}}""")]
    [InlineData("""{"path": ["item"], "object": {"set": {"one": 7}}}""", """{"list": ["a", "b", "c"], "item": {"two": 2, "one": 7}}""")]
    [InlineData("""{"path": ["list"], "array": {"remove": [2, 0]}}""", """{"list": ["b"], "item": {"one": 1, "two": 2}}""")]
    [InlineData("""{"path": ["list"], "array": {"remove": [0, 2]}}""", """{"list": ["b", "c"], "item": {"one": 1, "two": 2}}""",
        "Failed to remove item at [2] from an array of [2] elements. Path: list")]
    [InlineData("""{"path": ["list"], "array": {"insert": [{"at": 3, "value": "d"}, {"at": 9, "value": "x"}, {"value": "e"}]}}""",
        """{"list": ["e", "a", "b", "c", "d"], "item": {"one": 1, "two": 2}}""",
        "Applying delta - array insert failed 9, index out of range")]
    [InlineData(
        """{"path": ["new"], "array": {"insert": [{"at": 0, "value": 1}]}}""",
        """{"list": ["a", "b", "c"], "item": {"one": 1, "two": 2}, "new": [1]}""")]
    public void Applies_every_kind_of_change(string delta, string? expected, string? complaint = null)
    {
        const string before = """{"list": ["a", "b", "c"], "item": {"one": 1, "two": 2}}""";
        var store = Begin(before);
        // As text: the order of members counts too.
        var after = JObject.Parse(expected ?? before).ToString();
        store.ApplyDelta(1, [Parse(delta)]);
        Assert.Equal(after, store.CurrentState.ToString());
        // A batch without changes must leave the document as it is, so a change that is applied
        // twice or lasts for only one batch shows here.
        store.ApplyDelta(2, []);
        Assert.Equal(after, store.CurrentState.ToString());
        Assert.Equal(complaint != null, _log.All.Any(line => complaint != null && line.Contains(complaint)));
    }

    [Fact]
    public void A_value_that_a_later_change_of_its_batch_reaches_into_is_changed_once()
    {
        // The first change puts [1, 2] into the document and the second takes the 1 away, which
        // leaves [2]. A removal that ran again with the next batch would leave an empty list.
        var store = Begin("{}");
        store.ApplyDelta(
            1, [Parse("""{"path": ["list"], "replace": [1, 2]}"""), Parse("""{"path": ["list"], "array": {"remove": [0]}}""")]);
        store.ApplyDelta(2, []);
        Assert.Equal("""{"list":[2]}""", store.CurrentState.ToString(Formatting.None));
    }

    [Theory]
    [InlineData("""{"path": ["none"], "object": {"set": {"one": 1}}}""")]
    [InlineData("""{"path": ["list", 7, "x"], "replace": 1}""")]
    [InlineData("""{"path": ["item", "one", "x", "y"], "replace": 1}""")]
    [InlineData("""{"replace": [1]}""")]
    public void A_batch_that_fails_changes_nothing_and_can_come_again(string bad)
    {
        var store = Begin("""{"list": [1]}""");
        var good = Parse("""{"path": ["list", 0], "replace": 2}""");
        // The good change comes first, so a store that kept half a batch would show 2 in the list.
        // The index has to stay at 0 as well, or the batch could not come again as 1.
        Assert.ThrowsAny<Exception>(() => store.ApplyDelta(1, [good, Parse(bad)]));
        Assert.Equal((0, """{"list":[1]}"""), (store.CurrentState.UpdateIndex, store.CurrentState.ToString(Formatting.None)));

        store.ApplyDelta(1, [good]);
        Assert.Equal((1, """{"list":[2]}"""), (store.CurrentState.UpdateIndex, store.CurrentState.ToString(Formatting.None)));
    }

    [Fact]
    public void States_wait_for_an_observer_and_known_batches_are_passed_over()
    {
        var store = Begin("""{"n": 0}""");
        // The store stands at 0. The second 1, the 0 and the 3 after the 5 are known already and
        // are passed over. A -1 is taken as the next in line and becomes 2, and 5 may leap ahead.
        // The late observer still gets all the states in order, from the empty one at -1.
        foreach (var index in new[] { 1, 1, 0, -1, 5, 3 })
            store.ApplyDelta(index, [Parse($$"""{"path": ["n"], "replace": {{index}}}""")]);

        var seen = new List<string>();
        store.Subscribe(state => seen.Add($"{state.UpdateIndex} {state.Members.GetValueOrDefault("n")}"), () => seen.Add("end"));
        Assert.Equal(["-1 ", "0 0", "1 1", "2 -1", "5 5"], seen);

        // Cleanup ends the observers and lets the count begin anew, so a batch 0 is taken again.
        // The old observer hears nothing of it.
        store.Cleanup();
        store.ApplyDelta(0, [Parse("""{"replace": {"n": 9}}""")]);
        Assert.Equal("end", seen[^1]);
        Assert.Equal("""{"n":9}""", store.CurrentState.ToString(Formatting.None));
    }

    DeltaStore<Json> Begin(string document)
    {
        var store = new DeltaStore<Json>(_log);
        store.ApplyDelta(0, [Parse($$"""{"replace": {{document}}}""")]);
        return store;
    }

    static Delta Parse(string delta) => Delta.From(JsonParser.Default.Parse<Wire.Delta>(delta));

    /// <summary>Whatever the document holds.</summary>
    sealed class Json : IDeltaState
    {
        /// <summary>
        /// Keeps the index out of the JSON, where it would count as a member of the document.
        /// </summary>
        [JsonIgnore]
        public int UpdateIndex { get; set; }

        [JsonExtensionData]
        public Dictionary<string, JToken> Members { get; set; } = [];

        public string ToString(Formatting formatting) =>
            new JObject(Members.Select(member => new JProperty(member.Key, member.Value))).ToString(formatting);

        public override string ToString() => ToString(Formatting.Indented);
    }
}
