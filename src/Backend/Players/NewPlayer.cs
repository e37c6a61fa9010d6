using Fieldmark.Backend.World;
using Google.Protobuf.WellKnownTypes;

namespace Fieldmark.Backend.Players;

/// <summary>Makes players and gives them what everybody begins with.</summary>
sealed class NewPlayer(GameWorld world, PlayerStore players, Rewards rewards, PlayerClock clock, LocalBackendOptions options)
{
    readonly Turns _turns = new();

    /// <summary>
    /// Makes a player whom the link opens. He remembers the call that made him, so that a repeated call finds him
    /// instead of making another.
    /// </summary>
    /// <param name="language">He is named in it until he chooses a name.</param>
    public async Task<PlayerState> Create(string link, string? request, string? language)
    {
        using var turn = await _turns.Next();
        if ((await players.OpenedBy(link)).Find(player => player.AnswerTo(request) is not null) is { } known)
            return known;
        var player = Make(link, language).Answered(request, new Empty());
        await players.Add(player);
        return player;
    }

    public PlayerState Make(string link, string? language)
    {
        var now = clock.Now;
        // Ids that begin with the time keep the accounts of a device in the order of their making.
        var id = Guid.CreateVersion7(now).ToString("N");
        var first = Cosmetics.Starting.DistinctBy(cosmetic => cosmetic.Kind).ToHashSet();
        var player = new PlayerState
        {
            Id = id,
            CreatedAt = now,
            Name = $"{new Words("Player", "Spieler").In(language)} {new Dice(id).Between(1000, 9999)}",
            Links = [new AccountLink(link, now)],
            Cosmetics = [.. Cosmetics.Starting.Select(cosmetic => new OwnedCosmetic(cosmetic.Id, first.Contains(cosmetic)))],
            FreePackFrom = now,
            AdPackFrom = now,
        }.WithStarterDeck(world);
        if (options.RichPlayers)
            player = Enrich(player);
        player = rewards.Award(clock.Advance(player.Earn(Currencies.Gold, Economy.StartingGold)), [Goods.Of(Packs.Starter)]);
        return options.PastAcademy || options.RichPlayers ? player with { AcademyStagesDone = [.. Academy.Stages], Commands = [] } : player;
    }

    PlayerState Enrich(PlayerState player) => player with
    {
        Cards = player.Cards.AddRange(world.Cards.Values.Where(card => !player.Owns(card.Id))
            .Select(card => new OwnedCard(Guid.NewGuid().ToString("N"), card.Id, false))),
        Decks = player.Decks.AddRange(world.Seasons.Where(season => season.Number < world.Running.Number)
            .Select(season => new OwnedDeck(season.Number, "deck-0", "", [.. Starter.Cards(season, player.Id).Select(card => card.Id)]))),
        Cosmetics = player.Cosmetics.AddRange(Cosmetics.Earned.Select(cosmetic => new OwnedCosmetic(cosmetic.Id, false))),
        Wallet = player.Wallet.SetItem(Currencies.Gold, 250_000).SetItem(Currencies.Ticket, 500),
        MatchesPlayed = Leagues.MatchesBeforeOpening,
    };
}
