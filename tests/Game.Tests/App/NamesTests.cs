/*
 * Searches the source text with regular expressions and compares the names found there with what
 * the game really has: scenes, sounds, texts and icons. Sources.Find yields the captured part of
 * each match in the folders it is given. Each test then takes one list from the other and expects
 * nothing, or one known name, to remain. Only what stands in the source as text is seen, so a new
 * way of writing a name may need a wider pattern here.
 */
using System.Text.RegularExpressions;
using Fieldmark.Art;
using Fieldmark.Client.Kit.Audio;
using Fieldmark.Client.Navigation;
using Fieldmark.Engine;
using Fieldmark.Engine.Localisation;
using Newtonsoft.Json.Linq;
using Xunit;

namespace Fieldmark.Game.Tests.App;

/// <summary>What the code names is there, and what is there is named.</summary>
public class NamesTests
{
    [Fact]
    public void Every_address_leads_to_a_scene()
    {
        using var game = new TestGame();
        var scenes = game.Get<IEnumerable<GameScene>>().Select(scene => scene.Name).ToHashSet();
        var configuration = JObject.Parse(File.ReadAllText(Content.Path("config.json")));
        // Placeholders and an open end are filled with "id", so "/match/{x}" and "/match/" would
        // both be asked for as "/match/id". Paths of two or more parts that lead to a value in
        // config.json are dropped first.
        var addresses = Sources.Find("\"(/(?:init|frontend|match)[^\"]*)\"", "Client", "Game", "Desktop", "Backend")
            .Where(path => !IsConfiguration(path))
            .Select(path => new Uri("game://host" + Regex.Replace(path, @"\{.*?\}|(?<=/)$", "id")));

        Assert.All(addresses, address =>
        {
            var scene = game.Get<ISceneSelector>().GetRouteInfoForURL(address, out _, game.Log).Scene;
            Assert.NotEqual(SceneRouteMapping.FallBackScene, scene);
            Assert.Contains(scene, scenes);
        });

        // Paths into the configuration look like addresses.
        bool IsConfiguration(string path) => Regex.IsMatch(path, "^/frontend/(buttons|popups)/")
            || (path.LastIndexOf('/') > 0 && path[1..].Split('/').Aggregate((JToken?)configuration, (at, key) => at?[key]) != null);
    }

    [Fact]
    public void Every_sound_that_is_posted_by_its_name_is_in_the_set()
    {
        // Takes the rest of the line after a post, so a condition that chooses between two quoted
        // names yields both.
        var posts = Sources.Find(@"(?:PostSound\(|Sounds\.Post\(|SoundId\b|AudioEvent\w* =|Whistle\b)(.*)", "Client", "Game");
        var names = posts.SelectMany(post => Regex.Matches(post, "\"([A-Z][A-Z0-9_]+)\"")).Select(name => name.Groups[1].Value).ToArray();
        Assert.NotEmpty(names);
        // These are written in capitals on the same lines but are no events of the set.
        string[] parameters = ["CARDSPIN", "ITEMTIER"];
        Assert.Empty(names.Except(parameters).Except(SoundSet.Events.Select(sound => sound.Name)));
    }

    [Fact]
    public void Every_sound_of_the_set_is_posted()
    {
        // A name that only stands in these two files isn't posted by anything, so they don't
        // count.
        var code = Sources.Files("Client").Concat(Sources.Files("Game"))
            .Where(file => Path.GetFileNameWithoutExtension(file) is not (nameof(AudioIds) or nameof(SoundSet)));
        var named = code.SelectMany(file => Regex.Matches(File.ReadAllText(file), @"\b[A-Z][A-Z0-9_]+\b")).Select(name => name.Value);

        // It is for the sound board alone.
        Assert.Equal(["TESTGACHA"], SoundSet.Events.Select(sound => sound.Name).Except(named).Order());
    }

    /// <summary>A text is named whole, or by its topic: "matchInfo.{mode}", "trading.help.buying".</summary>
    [Fact]
    public void Every_text_is_named()
    {
        var named = Sources.Find(@"""([a-z]\w*\.[\w.-]*[""{])", "Client", "Game");
        // The closing quote becomes a dot and an opening brace goes: "trading.help.buying" covers
        // the key of that name and those below it, but not "trading.help.buyingMore".
        var topics = named.Select(name => name.Replace('"', '.').TrimEnd('{')).ToArray();
        var keys = Texts.ReadLanguage(Content.Path("texts", "en")).Keys;
        Assert.Empty(keys.Where(key => !topics.Any(topic => $"{key}.".StartsWith(topic, StringComparison.Ordinal))).ToArray());
    }

    [Fact]
    public void Every_icon_is_named()
    {
        // The closing quote is left for the next match. In "A"or"cart" the piece between the
        // literals would otherwise use up the quote that opens "cart".
        var named = Sources.Find("\"([a-z-]+)(?=\")", "Art", "Client", "Game", "Backend");
        Assert.Empty(Icons.Names.Except(named));
    }

    [Fact]
    public void Every_icon_that_is_named_exists() =>
        Assert.Empty(Sources.Find(@"(?:\bIcon\(|\bIcon = |\bicon: )""([a-z-]+)""", "Client", "Game").Except(Icons.Names));
}
