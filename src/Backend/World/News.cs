/*
 * Makes the news afresh on each call from the cup week, the running season and the codes, and
 * stores none of it. At has each helper build its item, whether or not it is due, and then filters
 * and sorts them by their times. Ids are made of week, cup or season numbers, and random choices
 * use dice seeded with the week's id, so repeated calls within a week agree. That matters because
 * devices remember by the id what was read: a changed id makes old news unread again.
 */
namespace Fieldmark.Backend.World;

/// <summary>A piece of news; the device remembers by its id whether it was read.</summary>
public sealed record NewsItem(string Id, DateTimeOffset VisibleFrom, DateTimeOffset ExpiresAt, Words Heading, Words Body)
{
    /// <summary>The code that it tells, which is no news to whoever has used it.</summary>
    public string? Code { get; init; }
}

/// <summary>News, written from what happens in the world.</summary>
public static class News
{
    /// <summary>Clients get news so early, and show it when its time has come.</summary>
    static readonly TimeSpan Ahead = TimeSpan.FromDays(7);

    /// <summary>The news of a moment and of the days to come, the latest first.</summary>
    public static IReadOnlyList<NewsItem> At(GameWorld world, DateTimeOffset now)
    {
        // Only this week's star, derby and present are built, so those of the next week don't
        // appear before it begins, however far ahead clients may look.
        var week = CupWeek.At(now);
        NewsItem[] all =
        [
            FootballerOfTheWeek(world, week), CupStarts(week.Cup), CupComes(new EventPeriod(week.Cup.Number + 1)), DerbyWeekend(week),
            SeasonStarts(world.Running), SeasonEnds(world.Running), .. Present(week),
        ];
        // The look ahead includes its last moment, while an item is gone at the very moment it
        // expires. An item visible from four days before a cup is thus handed out from eleven days
        // before it. News still to come stands first, as its date is the latest. The id settles
        // ties, so the order doesn't depend on that of the array above.
        return [.. all
            .Where(item => item.VisibleFrom <= now + Ahead && now < item.ExpiresAt)
            .OrderByDescending(item => item.VisibleFrom).ThenBy(item => item.Id, StringComparer.Ordinal)];
    }

    static NewsItem FootballerOfTheWeek(GameWorld world, CupWeek week)
    {
        // The seed keeps the star the same all week. The draw also depends on the cards to pick
        // from, so another filter can change the star while the id stays.
        var dice = new Dice($"news {week.Id}");
        // Variants refer to a parent card and are left out, so that a card and its variant don't
        // both stand in the draw.
        var card =
            dice.Pick([.. world.Running.Cards.Where(card => card.Tier >= CardTier.Tier3 && card.IsPlayable && card.Variant is null)]);
        var name = $"{card.FirstName} {card.SecondName}";
        // The last case takes forwards and any position added later, which would then be praised
        // for goals.
        var (english, german) = card.Position switch
        {
            CardPosition.Goalkeeper => ("Four shots, four saves, and a kick that started the winning attack.",
                "Vier Schüsse, vier Paraden, und ein Abschlag, aus dem der Siegtreffer fiel."),
            CardPosition.Defender => ("Nobody got past on that side of the pitch, and the crowd sang until the lights went out.",
                "Auf dieser Seite kam niemand vorbei, und die Kurve sang, bis das Licht ausging."),
            CardPosition.Midfielder => ("Every attack went through the same pair of boots, and most of them ended in the box.",
                "Jeder Angriff lief über dieselben Füße, und die meisten endeten im Strafraum."),
            _ => ("Two goals before half-time, and a third that the keeper only heard.",
                "Zwei Tore vor der Pause, und ein drittes, das der Torwart nur gehört hat."),
        };
        return new NewsItem($"footballer-{week.Id}", week.StartsAt, week.EndsAt,
            new($"Star of the week: {name}", $"Star der Woche: {name}"),
            new($"{english} Week after week, {card.Club} can count on {name}. Card {card.Number} of this season shows why.",
                $"{german} Auf {name} kann sich {card.Club} Woche für Woche verlassen. Karte {card.Number} dieser Saison zeigt, warum."));
    }

    static NewsItem CupStarts(EventPeriod cup)
    {
        var name = cup.Named("Cup", "Pokal");
        // Shown for the first two weeks of the cup only. The figures in the text are typed by
        // hand, so a change to the rules of leagues or energy has to be repeated here in both
        // languages.
        return new NewsItem($"cup-{cup.Number}", cup.StartsAt, cup.StartsAt.AddDays(14),
            new($"The {name.English} has begun", $"Der {name.German} läuft"),
            new("Six weeks, and every Monday a new table. The first three in Leagues 2 to 8 go up, the last three in Leagues 1 to 7 go down. Every four hours you get one cup energy back.",
                "Sechs Wochen, und jeden Montag eine neue Tabelle. In den Ligen 2 bis 8 steigen die ersten drei auf, in den Ligen 1 bis 7 die letzten drei ab. Alle vier Stunden kommt eine Pokalenergie zurück."));
    }

    static NewsItem CupComes(EventPeriod cup)
    {
        var name = cup.Named("Cup", "Pokal");
        // It ends at the moment the cup starts, when the item without "-soon" takes over. The two
        // ids differ, so having read the one doesn't hide the other. Four days are few enough for
        // "on Monday" to mean the next one.
        return new NewsItem($"cup-{cup.Number}-soon", cup.StartsAt.AddDays(-4), cup.StartsAt,
            new($"The {name.English} starts on Monday", $"Am Montag beginnt der {name.German}"),
            new("A new cup, a new season pass, new rewards. What you leave on the old pass is given to you when it ends.",
                "Ein neuer Pokal, ein neuer Saisonpass, neue Belohnungen. Was du im alten Pass nicht abholst, bekommst du am Ende trotzdem."));
    }

    static NewsItem DerbyWeekend(CupWeek week)
    {
        // A copy, because shuffling reorders the list in place and the clubs are shared. The first
        // two after the shuffle are different entries, so no entry is drawn against itself.
        var clubs = Footballers.Clubs.ToList();
        new Dice($"derby {week.Id}").Shuffle(clubs);
        // Takes its id from the store's weekend offer, so the two go by the same one.
        return new NewsItem(Store.WeekendOfferId(week), week.WeekendStartsAt, week.EndsAt,
            new($"Derby: {clubs[0]} v {clubs[1]}", $"Derby: {clubs[0]} – {clubs[1]}"),
            new($"The stands are sold out, so the weekend comes to you: {clubs[0]} meets {clubs[1]}, and the store has a weekend offer until Monday.",
                $"Die Ränge sind ausverkauft, also kommt das Wochenende zu dir: {clubs[0]} trifft auf {clubs[1]}, und im Shop gibt es bis Montag ein Wochenendangebot."));
    }

    /// <summary>Two weeks of each cup bring a code, each in its turn.</summary>
    static NewsItem[] Present(CupWeek week)
    {
        // Of six weeks, those numbered 2 and 5 pass.
        if (week.Number % 3 != 2)
            return [];
        // Each cup uses up two places in the list: week 2 adds 0 and week 5 adds 1. Cup 4 gives 8
        // and 9, and cup 5 goes on with 10. With six codes these would be places 2, 3 and 4, as
        // the remainder starts the list again. Adding or removing a code shifts the turn of the
        // others, even in a running week.
        var code = PromotionalCodes.All[(2 * week.Cup.Number + week.Number / 3) % PromotionalCodes.All.Count];
        var often = PromotionalCodes.IsSeasonal(code)
            ? new Words("It works once a season for each player.", "Das geht für jeden einmal in jeder Saison.")
            : new Words("It works once for each player.", "Das geht für jeden einmal.");
        return
        [
            new NewsItem($"present-{week.Id}", week.StartsAt.AddDays(1), week.EndsAt,
                new("A present from the club shop", "Ein Geschenk aus dem Fanshop"),
                new($"The code {code} is good for a present. Type it in at “Redeem a code” in the settings. {often.English}",
                    $"Der Code {code} bringt dir ein Geschenk. Gib ihn in den Einstellungen unter „Code einlösen“ ein. {often.German}"))
            {
                // At knows no player and hands this out to everybody; the code is repeated here so
                // that it needn't be read out of the text.
                Code = code,
            },
        ];
    }

    static NewsItem SeasonStarts(Season season) => new($"season-{season.Number}", season.StartsAt, season.StartsAt.AddDays(30),
        new($"Season {season.Number} has begun", $"Saison {season.Number} hat begonnen"),
        new("New shirts, new faces, a whole new album. Cards of the last season stay yours, and you can still build decks with them.",
            "Neue Trikots, neue Gesichter, ein ganz neues Album. Karten der letzten Saison bleiben deine, und Decks kannst du weiter mit ihnen bauen."));

    /// <summary>
    /// The suffix keeps this apart from the item on the season's start, which would otherwise count
    /// as the same news. With the look ahead, clients get it three weeks before the end.
    /// </summary>
    static NewsItem SeasonEnds(Season season) => new($"season-{season.Number}-ends", season.EndsAt.AddDays(-14), season.EndsAt,
        new($"Season {season.Number} is ending", $"Saison {season.Number} geht zu Ende"),
        new("Packs hold this season’s cards until it ends. After that you will find them in archive packs and on the market.",
            "Bis zum Saisonende stecken Karten dieser Saison in den Packungen. Danach findest du sie in Archivpackungen und auf dem Markt."));
}
