using System.Collections.Immutable;
using System.Text.Json.Serialization;

namespace Fieldmark.Backend.Players;

/// <summary>
/// Everything that is kept of one player. It is never changed in place: a call makes a new state from the old one, so
/// a refused call leaves nothing behind, and comparing two states part by part tells what to send to the clients.
/// </summary>
public sealed record PlayerState
{
    public required string Id { get; init; }
    public required DateTimeOffset CreatedAt { get; init; }

    public string Name { get; init; } = "";

    /// <summary>The player has chosen a name; it stays.</summary>
    public bool NameLocked { get; init; }

    public ImmutableList<AccountLink> Links { get; init; } = [];
    public ImmutableDictionary<string, int> Wallet { get; init; } = ImmutableDictionary<string, int>.Empty;

    /// <summary>The owned copies, oldest first. They are many and change seldom, so they are kept apart from the rest.</summary>
    [JsonIgnore]
    public ImmutableList<OwnedCard> Cards { get; init; } = [];

    public ImmutableList<OwnedDeck> Decks { get; init; } = [];
    public ImmutableList<OwnedCosmetic> Cosmetics { get; init; } = [];

    /// <summary>Copies that the player has set aside for the market, by instance id.</summary>
    public ImmutableList<string> TransferList { get; init; } = [];

    public DateTimeOffset FreePackFrom { get; init; }
    public DateTimeOffset AdPackFrom { get; init; }
    public ChallengeBoard Challenges { get; init; } = new();
    public PassProgress Pass { get; init; } = new();
    public CompetitionStanding Competition { get; init; } = new();

    /// <summary>Matches that count towards opening competitive play.</summary>
    public int MatchesPlayed { get; init; }

    public ImmutableHashSet<string> AcademyStagesDone { get; init; } = [];

    /// <summary>Commands for the player's screen that no client has acknowledged yet, oldest first.</summary>
    public ImmutableList<PendingCommand> Commands { get; init; } = [];

    /// <summary>Codes, receipts and offers that count once for a player.</summary>
    public ImmutableHashSet<string> UsedOnce { get; init; } = [];

    /// <summary>The latest answers to calls that changed something, for clients that ask again because an answer was lost.</summary>
    public ImmutableList<GivenAnswer> Answers { get; init; } = [];
}

/// <summary>One way into the account: a provider's id, a colon, and the provider's key.</summary>
public sealed record AccountLink(string Key, DateTimeOffset CreatedAt);

public sealed record OwnedCard(string Id, string CardId, bool Printable);

public sealed record OwnedDeck(int Season, string Id, string Name, ImmutableList<string> CardIds);

public sealed record OwnedCosmetic(string Id, bool Equipped);

/// <summary>A command as it goes over the wire.</summary>
public sealed record PendingCommand(string Id, byte[] Message);

public sealed record GivenAnswer(string Request, byte[] Message);
