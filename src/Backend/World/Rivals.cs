using System.Collections.Immutable;

namespace Fieldmark.Backend.World;

/// <summary>Somebody else who plays the game, as others see him.</summary>
public sealed record Rival(string Name, string AvatarId, string BannerId);

/// <summary>Results of a week in the cup.</summary>
public sealed record CupRecord(int Wins, int Draws, int Losses, int GoalDifference)
{
    public static readonly CupRecord None = new(0, 0, 0, 0);

    public int Points => 3 * Wins + Draws;
    public int Matches => Wins + Draws + Losses;

    public static CupRecord operator +(CupRecord one, CupRecord two) =>
        new(one.Wins + two.Wins, one.Draws + two.Draws, one.Losses + two.Losses, one.GoalDifference + two.GoalDifference);
}

/// <summary>Another person in the player's table, and how his week has gone.</summary>
/// <param name="RivalRecords">What his matches were for the simulated players, by name.</param>
public sealed record CupOpponent(Rival Rival, CupRecord Record, ImmutableDictionary<string, CupRecord> RivalRecords);

/// <summary>A row of a league's table.</summary>
/// <param name="IsPerson">The player himself, or another one.</param>
public sealed record TableRow(int Place, Rival Rival, CupRecord Record, bool IsPlayer, bool IsPerson);

/// <summary>The simulated players: opponents in the cup, buyers and sellers on the market.</summary>
public static class Rivals
{
    static readonly string[] Names =
    [
        "Juno_B", "tallwing", "Osric_77", "Pia.V", "nine_half", "KofiLane", "Edda", "Sweeper3", "Wren_O", "mato", "Hana_R", "quietfoot",
        "Bento", "LouLou_9", "offside_ann", "Tarek.M", "greenpost", "Ilka", "rainy_derby", "Moss_12", "Suvi_K", "leftback_leo", "Amaro",
        "panenka_pam",
        "Zora_Z", "crossbar", "Idris.W", "half_volley", "Nell", "coldboots", "Yoshi_to_me", "Rafa_el", "tiny_keeper", "Oona",
        "backheel_ben", "Sol_21",
        "Maren", "stoppage_time", "Dov_K", "kickandrush", "Paz", "corner_carl", "Ingo_B", "lastminute_lu", "Ayo_5", "near_post", "Vik",
        "sundayleague",
        "Cleo_T", "muddyknees", "Bram_Junior", "ottoline", "Fadi_X", "thirdkit", "Lumi", "nutmeg_nora", "Eze", "boxtobox", "Tilda_4",
        "whistle_wil",
    ];

    /// <summary>Everybody is known by his face, wherever he is met.</summary>
    static readonly Rival[] All = [.. Names.Select(static name =>
    {
        var dice = new Dice($"rival {name}");
        return new Rival(
            name, dice.Pick([.. Cosmetics.Of(CosmeticKind.Avatar)]).Id, dice.Pick([.. Cosmetics.Of(CosmeticKind.Banner)]).Id);
    })];

    /// <summary>Different rivals for one topic, such as the table of a league.</summary>
    public static IReadOnlyList<Rival> Pick(string topic, int count)
    {
        var rivals = All.ToList();
        new Dice($"rivals {topic}").Shuffle(rivals);
        return [.. rivals.Take(count)];
    }

    /// <summary>
    /// The table of a player's league in one week as it stands at a moment. The rivals play their matches through the
    /// week, more and better ones in higher leagues; nobody ever loses points again. People who stand in each other's tables have the same.
    /// </summary>
    /// <param name="player">How the player himself stands.</param>
    /// <param name="people">Each takes the place of a rival, if possible of one whom nobody has met.</param>
    public static IReadOnlyList<TableRow> Table(
        CupWeek week, int league, CupOpponent player, IReadOnlyCollection<CupOpponent> people, DateTimeOffset now)
    {
        var topic = $"{week.Id} league {league}";
        var met = people.Append(player).SelectMany(person => person.RivalRecords)
            .ToLookup(rival => rival.Key, rival => rival.Value);
        // Whoever was met stands there, also when an earlier version of the game has chosen others for this week.
        var rows = Pick(topic, Names.Length).Index()
            .OrderByDescending(rival => met.Contains(rival.Item.Name))
            .Take(Leagues.Places - 1 - people.Count)
            .Select(rival => (
                Rival: rival.Item,
                Record: met[rival.Item.Name]
                    .Aggregate(Play(week, league, new Dice($"{topic} {rival.Index}"), now), static (sum, one) => sum + one),
                IsPlayer: false, IsPerson: false))
            .Concat(people.Select(person => (person.Rival, person.Record, IsPlayer: false, IsPerson: true)))
            .Append((player.Rival, player.Record, IsPlayer: true, IsPerson: true));
        // Whoever hasn't played wins nothing, so his place promises nothing either.
        return [.. rows.OrderByDescending(row => row.Record.Matches > 0).ThenByDescending(row => row.Record.Points)
            .ThenByDescending(row => row.Record.GoalDifference).ThenByDescending(row => row.Record.Wins).ThenByDescending(row => row.IsPerson)
            .ThenBy(row => row.Rival.Name, StringComparer.Ordinal)
            .Select((row, index) => new TableRow(index + 1, row.Rival, row.Record, row.IsPlayer, row.IsPerson))];
    }

    static CupRecord Play(CupWeek week, int league, Dice dice, DateTimeOffset now)
    {
        var rank = Leagues.Lowest - league;
        var matches = dice.Between(2 + rank, 6 + 2 * rank);
        var winChance = dice.Between(20, 40) + 3 * rank;
        int wins = 0, draws = 0, losses = 0, difference = 0;
        for (var i = 0; i < matches; i++)
        {
            // Everybody sleeps at night.
            var kickOff = week.StartsAt.AddDays(dice.Below(7)).AddMinutes(dice.Between(7 * 60, 23 * 60));
            var result = dice.Below(100);
            var margin = dice.Between(1, 3);
            if (kickOff > now)
                continue;
            if (result < winChance)
                (wins, difference) = (wins + 1, difference + margin);
            else if (result < winChance + 14)
                draws++;
            else
                (losses, difference) = (losses + 1, difference - margin);
        }
        return new CupRecord(wins, draws, losses, difference);
    }
}
