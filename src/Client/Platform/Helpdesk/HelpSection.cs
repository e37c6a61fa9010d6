namespace Fieldmark.Client.Platform.Helpdesk;

/// <summary>Questions and answers about one thing. Their words lie among the texts of the help, under the id.</summary>
public sealed record HelpSection(string Id, string Icon, int Questions)
{
    /// <summary>Screens open the last two by their ids.</summary>
    public static readonly HelpSection[] All =
    [
        new("1", "soccer-ball", 13),
        new("10", "hand-pointing", 8),
        new("11", "sword", 8),
        new("2", "cards", 3),
        new("3", "trophy", 3),
        new("4", "arrows-left-right", 5),
        new("5", "printer", 4),
        new("6", "user-circle", 5),
        new("7", "wifi-slash", 3),
        new("8", "package", 3),
        new("9", "ranking", 3),
    ];

    public LocalizedString Title => $"help.sections.{Id}.title";

    public LocalizedString Question(int index) => $"help.sections.{Id}.q{index + 1}";

    public LocalizedString Answer(int index) => $"help.sections.{Id}.a{index + 1}";

    /// <summary>What has most to do with what somebody wrote, best first.</summary>
    public static IReadOnlyList<(HelpSection Section, int Index)> Find(Texts texts, string question)
    {
        var entries = All.SelectMany(section => Enumerable.Range(0, section.Questions).Select(i => (
            Section: section,
            Index: i,
            Heading: Stems($"{texts.Get(section.Question(i))} {texts.Get(section.OtherWords(i))}"),
            Answer: Stems(texts.Get(section.Answer(i)))))).ToList();
        // A word says the more about what is meant, the fewer answers it stands in.
        var weights = Stems(question).Except(Stems(texts.Get("help.fillers"))).ToDictionary(stem => stem, stem =>
            1.0 / Math.Max(1, entries.Count(entry => entry.Heading.Contains(stem) || entry.Answer.Contains(stem))));
        var found = entries
            // One word that an answer happens to use doesn't make it the answer.
            .Where(entry => weights.Keys.Any(entry.Heading.Contains) || weights.Keys.Count(entry.Answer.Contains) > 1)
            .Select(entry =>
                (entry.Section, entry.Index, Score: weights.Sum(word =>
                    word.Value * (entry.Heading.Contains(word.Key) ? 3 : entry.Answer.Contains(word.Key) ? 1 : 0))))
            .OrderByDescending(entry => entry.Score)
            .ToList();
        return [.. found.TakeWhile(entry => entry.Score > found[0].Score / 2).Select(entry => (entry.Section, entry.Index))];
    }

    /// <summary>What players call it, where the question itself has other words.</summary>
    LocalizedString OtherWords(int index) => $"help.sections.{Id}.w{index + 1}";

    /// <summary>The beginnings of all words, so that "printed" finds "printing".</summary>
    static HashSet<string> Stems(string text) =>
        [.. new string([.. text.Select(letter => char.IsLetter(letter) ? char.ToLowerInvariant(letter) : ' ')])
            .Split(' ').Where(word => word.Length > 1).Select(word => word[..Math.Min(5, word.Length)])];
}
