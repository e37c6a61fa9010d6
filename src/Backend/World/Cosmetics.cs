namespace Fieldmark.Backend.World;

/// <summary>Kinds of cosmetics, numbered as in the protocol.</summary>
public enum CosmeticKind { Avatar = 1, Ball, Banner, CardBack }

/// <summary>How a player shows himself. The id names the picture.</summary>
public sealed record Cosmetic(CosmeticKind Kind, string Id);

/// <summary>All cosmetics of the game.</summary>
public static class Cosmetics
{
    public static readonly IReadOnlyList<Cosmetic> All =
    [
        .. Make(CosmeticKind.Avatar, "avatar", 36),
        .. Make(CosmeticKind.Ball, "ball", 14),
        .. Make(CosmeticKind.Banner, "banner", 18),
        .. Make(CosmeticKind.CardBack, "back", 14),
    ];

    static readonly Dictionary<string, Cosmetic> ById = All.ToDictionary(cosmetic => cosmetic.Id);

    /// <summary>What every player owns from the start, the first of each kind equipped.</summary>
    public static readonly IReadOnlyList<Cosmetic> Starting =
    [
        .. Of(CosmeticKind.Avatar).Take(6),
        .. Of(CosmeticKind.Ball).Take(2),
        .. Of(CosmeticKind.Banner).Take(3),
        .. Of(CosmeticKind.CardBack).Take(2),
    ];

    /// <summary>What is left to win or to buy.</summary>
    public static readonly IReadOnlyList<Cosmetic> Earned = [.. All.Except(Starting)];

    public static Cosmetic? Find(string id) => ById.GetValueOrDefault(id);

    public static IEnumerable<Cosmetic> Of(CosmeticKind kind) => All.Where(cosmetic => cosmetic.Kind == kind);

    static IEnumerable<Cosmetic> Make(CosmeticKind kind, string name, int count) =>
        Enumerable.Range(1, count).Select(number => new Cosmetic(kind, $"{name}-{number:00}"));
}
