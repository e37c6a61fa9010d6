using System.Collections.Immutable;
using System.Text.Json.Serialization;
using Fieldmark.Backend.Printed;
using Fieldmark.Backend.Trading;
using Google.Protobuf;

namespace Fieldmark.Backend.Players;

/// <summary>
/// Everything that is kept of one player. It is never changed in place: a call makes a new state from the old one, so
/// a refused call leaves nothing behind, and comparing two states part by part tells what to send to the clients.
/// </summary>
public sealed record PlayerState
{
    // A client repeats a call within seconds, or after a restart; by then it has made far fewer other calls than this.
    const int RememberedAnswers = 100;

    public required string Id { get; init; }
    public required DateTimeOffset CreatedAt { get; init; }

    /// <summary>When the player's game last came; null as long as it never has. One that is left open comes again and again.</summary>
    public DateTimeOffset? PlayedAt { get; init; }

    /// <summary>
    /// When the player last changed something himself; null until then. Older saves don't tell it, and nobody loses anything for that.
    /// </summary>
    public DateTimeOffset? ActedAt { get; init; }

    public string Name { get; init; } = "";

    public ImmutableList<AccountLink> Links { get; init; } = [];
    public ImmutableDictionary<string, int> Wallet { get; init; } = ImmutableDictionary<string, int>.Empty;

    /// <summary>The owned copies, oldest first. They are many and change seldom, so they are kept apart from the rest.</summary>
    [JsonIgnore]
    public ImmutableList<OwnedCard> Cards { get; init; } = [];

    public ImmutableList<OwnedDeck> Decks { get; init; } = [];
    public ImmutableList<OwnedCosmetic> Cosmetics { get; init; } = [];

    /// <summary>Copies that the player has set aside for the market, by instance id.</summary>
    public ImmutableList<string> TransferList { get; init; } = [];

    /// <summary>Copies that are on the market, and so not among the cards. A save from before the market reads as null.</summary>
    public ImmutableList<SellOrder> SellOrders { get; init => field = value ?? []; } = [];

    /// <summary>Orders of printed cards, oldest first.</summary>
    public ImmutableList<PrintOrder> PrintOrders { get; init => field = value ?? []; } = [];

    public DateTimeOffset FreePackFrom { get; init; }
    public DateTimeOffset AdPackFrom { get; init; }
    public ChallengeBoard Challenges { get; init; } = new();
    public PassProgress Pass { get; init; } = new();
    public CompetitionStanding Competition { get; init; } = new();

    /// <summary>
    /// The last passes that were used at other times, for machines whose clock is wrong for a while. The present one isn't among them.
    /// </summary>
    public ImmutableList<PassProgress> OtherPasses { get; init => field = value ?? []; } = [];

    /// <summary>Older saves have only one of them.</summary>
    public PassProgress? LastPass { init => OtherPasses = value is null ? OtherPasses : [value]; }

    /// <summary>What came before the present week, likewise.</summary>
    public CompetitionStanding? LastCompetition { get; init; }

    /// <summary>Matches that count towards opening competitive play.</summary>
    public int MatchesPlayed { get; init; }

    /// <summary>Friendlies won against the computer, less those lost, as far as they make its next opponents better or worse.</summary>
    public int FriendlyForm { get; init; }

    public ImmutableHashSet<string> AcademyStagesDone { get; init; } = [];

    /// <summary>Commands for the player's screen that no client has acknowledged yet, oldest first.</summary>
    public ImmutableList<PendingCommand> Commands { get; init; } = [];

    /// <summary>Codes, receipts and offers that count once for a player.</summary>
    public ImmutableHashSet<string> UsedOnce { get; init; } = [];

    /// <summary>The latest answers to calls that changed something, for clients that ask again because an answer was lost.</summary>
    public ImmutableList<GivenAnswer> Answers { get; init; } = [];

    public GivenAnswer? AnswerTo(string? request) =>
        request is not null && GivenAnswer.KeyOf(request) is var key ? Answers.Find(given => given.Key == key) : null;

    public PlayerState Answered(string? request, IMessage answer)
    {
        if (request is null)
            return this;
        var answers = Answers.Add(new GivenAnswer(GivenAnswer.KeyOf(request), answer.ToByteArray()));
        return this with { Answers = answers.Count > RememberedAnswers ? answers.RemoveAt(0) : answers };
    }
}
