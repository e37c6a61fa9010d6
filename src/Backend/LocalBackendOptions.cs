using System.Net;
using System.Security.Cryptography;
using Fieldmark.Backend.World;
using Microsoft.Extensions.Logging;

namespace Fieldmark.Backend;

/// <summary>How a backend is started; the defaults are those of the game on a player's machine.</summary>
public sealed record LocalBackendOptions
{
    /// <summary>Everything the backend keeps lies in this folder: players, ports, drawn pictures.</summary>
    public required string Folder { get; init; }

    /// <summary>Only this machine can reach the backend unless somebody asks for more: nothing on the wire is encrypted.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>Its timestamps have to stand still while the machine sleeps.</summary>
    public TimeProvider Time { get; init; } = AwakeTime.Provider;

    public TimeSpan AccessTokenLifetime { get; init; } = TimeSpan.FromHours(12);

    /// <summary>Whether to draw the game's pictures before anybody asks for them.</summary>
    public bool DrawAhead { get; init; } = true;

    /// <summary>How many bytes are free where the folder lies.</summary>
    public Func<string, long> FreeSpace { get; init; } = Files.SpareRoom.FreeAt;

    /// <summary>Whoever begins here has the academy behind him and his starter pack opened.</summary>
    public bool PastAcademy { get; init; }

    /// <summary>
    /// Whoever begins here has every card, a full wallet and the academy behind him: to look at a screen that takes weeks to reach.
    /// </summary>
    public bool RichPlayers { get; init; }

    /// <summary>
    /// Whether matches leave the client time to show what happens, and let the computer think. Programs that play do without.
    /// </summary>
    public bool MatchPauses { get; init; } = true;

    /// <summary>The dice for a pack or a match, whose topic is named. Nobody can foresee them, unless somebody wants it so.</summary>
    public Func<string, Dice> Dice { get; init; } = static _ => new(BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(8)));

    public ILoggerProvider? Log { get; init; }
}
