using Fieldmark.Client.Core.Data;
using Fieldmark.Client.PlayerState.Services;

namespace Fieldmark.Client.Platform.Helpdesk;

/// <summary>Something that was said: by the player in their own words, or by the help desk in one of the game's texts.</summary>
/// <param name="Sections">Answers that the help desk points to.</param>
/// <param name="Question">What the text answers, if it is from the book.</param>
public sealed record ChatLine(
    string? Text, string? Key = null, string? Argument = null, string[]? Sections = null, string? Question = null);

/// <summary>
/// The conversations of this device's players with the help desk, in "helpdesk.sav". The help desk answers from its book; what players
/// think of the game it only notes.
/// </summary>
public sealed class HelpdeskChat : IPlayerMemory, IDisposable
{
    public const string FileName = "helpdesk.sav";

    const int Longest = 60, MostAnswers = 3;

    readonly DeviceRecord<Dictionary<string, List<ChatLine>>> _conversations = new(FileName, () => []);
    Runtime _runtime = null!;
    string _context = "";

    void Initialise(PersistentStore store, IFileIo fileIo, IGameLogger logger, Runtime runtime)
    {
        _runtime = runtime;
        _conversations.Attach(store, fileIo, logger, runtime);
        _conversations.Load();
    }

    /// <summary>Who asks; nobody in particular before the player is known.</summary>
    public HelpdeskUser User { get; set; } = new(null, null);

    public IReadOnlyList<ChatLine> Lines => _conversations.Value.GetValueOrDefault(User.Id ?? "") ?? [];

    /// <summary>Greets the player, with regard to where they come from.</summary>
    public void Begin(IReadOnlyDictionary<string, string> fields)
    {
        _context = fields.GetValueOrDefault("context") ?? "";
        var greeting = _context switch
        {
            "rating" => new ChatLine(null, "help.chat.rating"),
            "printing" => new ChatLine(null, "help.chat.printing", fields.GetValueOrDefault("printing_order_id")),
            _ when User.Name != null => new ChatLine(null, "help.chat.helloName", User.Name),
            _ => new ChatLine(null, "help.chat.hello"),
        };
        // Somebody who only looks something else up has been greeted already.
        if (_context.Length > 0 ? Lines.LastOrDefault() != greeting : Lines.Count == 0)
            Add(greeting);
    }

    public void Ask(string question)
    {
        Add(new ChatLine(question));
        if (_context == "rating")
        {
            Add(new ChatLine(null, "help.chat.noted"));
            return;
        }
        var found = HelpSection.Find(_runtime.Texts, question);
        if (found.Count == 0)
        {
            Add(new ChatLine(null, "help.chat.nothing"));
            return;
        }
        Add(new ChatLine(null, "help.chat.found"));
        foreach (var (section, index) in found.Take(MostAnswers))
            Add(new ChatLine(null, section.Answer(index).Key, Sections: [section.Id], Question: section.Question(index).Key));
    }

    /// <summary>Drops what this player has said, also while the help desk didn't know who he was.</summary>
    public void Forget(string playerId)
    {
        User = new(null, null);
        _conversations.Change(_conversations.Value.Where(chat => chat.Key != playerId && chat.Key != "").ToDictionary());
        _conversations.SavePending();
    }

    public void Dispose() => _conversations.Dispose();

    void Add(ChatLine line) =>
        _conversations.Change(new(_conversations.Value) { [User.Id ?? ""] = [.. Lines.Append(line).TakeLast(Longest)] });
}

/// <summary>A player as the help desk knows them.</summary>
public sealed record HelpdeskUser(string? Id, string? Name);
