using System.Collections.Immutable;
using System.Security.Cryptography;
using System.Text;
using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Players;

/// <summary>One way into the account: a provider's id, a colon, and the provider's key.</summary>
public sealed record AccountLink(string Key, DateTimeOffset CreatedAt);

public sealed record OwnedCard(string Id, string CardId, bool Printable);

public sealed record OwnedDeck(int Season, string Id, string Name, ImmutableList<string> CardIds);

public sealed record OwnedCosmetic(string Id, bool Equipped);

/// <summary>A command as it goes over the wire.</summary>
/// <param name="EndedWeek">The week that it tells of, whose table can be looked at for as long as the command waits.</param>
public sealed record PendingCommand(string Id, byte[] Message, CompetitionStanding? EndedWeek = null);

/// <summary>What a call was answered with. The key stands for the call, however long the id is that the client gave it.</summary>
public sealed record GivenAnswer(string Key, byte[] Message)
{
    public static string KeyOf(string request) => Convert.ToBase64String(SHA256.HashData(Encoding.UTF8.GetBytes(request)).AsSpan(0, 12));
}

/// <summary>The challenges that a player works on, in the order of their places on the screen.</summary>
public sealed record ChallengeBoard
{
    public ImmutableList<OpenChallenge> Open { get; init; } = [];
    public int ReplacementsLeft { get; init; }
    public DateTimeOffset NextReplacementAt { get; init; }
}

/// <summary>One place on the board. A done challenge rests until <see cref="RestsUntil"/>, then another takes its place.</summary>
public sealed record OpenChallenge(string Id, string ChallengeId, int Value, DateTimeOffset? RestsUntil);

/// <summary>How far a player is in the season pass.</summary>
public sealed record PassProgress
{
    static readonly ImmutableDictionary<string, IReadOnlyList<Goods>> NoneGiven = ImmutableDictionary<string, IReadOnlyList<Goods>>.Empty;

    /// <summary>The number of the event period that the pass belongs to.</summary>
    public int Period { get; init; }

    public int Xp { get; init; }
    public bool HasPremium { get; init; }

    /// <summary>How often each reward has been paid; those of the repeating stretch can be paid once a round.</summary>
    public ImmutableDictionary<string, int> Paid { get; init; } = ImmutableDictionary<string, int>.Empty;

    /// <summary>What rewards with a look have really brought, since the player may have had that look. Older saves read as null.</summary>
    public ImmutableDictionary<string, IReadOnlyList<Goods>> Given { get; init => field = value ?? NoneGiven; } = NoneGiven;
}

/// <summary>A player's week in the cup, and the energy for it.</summary>
public sealed record CompetitionStanding
{
    static readonly ImmutableDictionary<string, CupRecord> NoRivals = ImmutableDictionary<string, CupRecord>.Empty;
    static readonly ImmutableDictionary<string, CupOpponent> NoOpponents = ImmutableDictionary<string, CupOpponent>.Empty;

    public string WeekId { get; init; } = "";
    public int League { get; init; }
    public CupRecord Record { get; init; } = CupRecord.None;

    /// <summary>The same matches as the rivals of the player's table count them, by name. Older saves read as null.</summary>
    public ImmutableDictionary<string, CupRecord> RivalRecords { get; init => field = value ?? NoRivals; } = NoRivals;

    /// <summary>The people of the same league whom the player has met this week, by their ids. Older saves read as null.</summary>
    public ImmutableDictionary<string, CupOpponent> Opponents { get; init => field = value ?? NoOpponents; } = NoOpponents;

    public int Energy { get; init; }

    /// <summary>The player's looks when the week ended, which its prizes went by; null until then.</summary>
    public ImmutableList<OwnedCosmetic>? LooksAtEnd { get; init; }

    /// <summary>When the next energy arrives; null while the player has all there is, and at the end of the week.</summary>
    public DateTimeOffset? NextEnergyAt { get; init; }

    /// <summary>Whether a moment lies in this week; none stands for the present one.</summary>
    public bool IsOfWeek(DateTimeOffset? moment) => moment is null || CupWeek.At(moment.Value).Id == WeekId;
}
