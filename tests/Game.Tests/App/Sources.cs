using System.Text.RegularExpressions;
using Fieldmark.Engine;

namespace Fieldmark.Game.Tests.App;

/// <summary>The game's code as text, for what it names by a string, where the compiler can't follow.</summary>
static class Sources
{
    public static string[] Files(params string[] folder) =>
        [.. Directory.GetFiles(Path.Join([Content.Folder, "../src", .. folder]), "*.cs", SearchOption.AllDirectories)
            .Where(IsWrittenByHand)];

    /// <summary>The first group of every match of the pattern in these projects.</summary>
    public static HashSet<string> Find(string pattern, params string[] projects)
    {
        var regex = new Regex(pattern);
        var texts = projects.SelectMany(project => Files(project)).Select(File.ReadAllText);
        HashSet<string> found = [.. texts.SelectMany(text => regex.Matches(text)).Select(match => match.Groups[1].Value)];
        return found.Count > 0 ? found : throw new InvalidOperationException($"Nothing in the code fits {pattern}.");
    }

    static bool IsWrittenByHand(string file) => !file.Split(Path.DirectorySeparatorChar).Contains("obj");
}
