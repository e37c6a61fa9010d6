using System.Globalization;

namespace Fieldmark.Backend.World;

/// <summary>Says what a pack holds. All of it follows from the odds, so the store can't promise anything else.</summary>
public static class PackTexts
{
    /// <summary>With markup: a first paragraph that can stand alone, then one for each kind of card with its odds, a line each.</summary>
    public static Words ContentsOf(Pack pack)
    {
        var german = CultureInfo.GetCultureInfo("de");
        var paragraphs = pack.Slots.GroupBy(slot => slot).Select(slots =>
        {
            var (slot, count) = (slots.Key, slots.Count());
            var isKeeper = slot.Position == CardPosition.Goalkeeper;
            var english = $"{count} {(isKeeper ? "goalkeeper" : "card")}{(count > 1 ? "s, each with these odds" : " with these odds")}";
            var inGerman = $"{count} {(isKeeper ? "Torwart" : count > 1 ? "Karten, jede" : "Karte")} mit diesen Chancen";
            return new Words(
                Paragraph(english, slot, tier => tier.Text(), percent => string.Create(CultureInfo.InvariantCulture, $"{percent:0.##}%")),
                Paragraph(inGerman, slot, GermanText, percent => string.Create(german, $"{percent:0.##} %")));
        }).Prepend(Promise(pack)).ToList();
        return new Words(
            string.Join("\n\n", paragraphs.Select(paragraph => paragraph.English)),
            string.Join("\n\n", paragraphs.Select(paragraph => paragraph.German)));
    }

    /// <summary>What is certain: how many cards of which season, and what the best places of the pack hold at least.</summary>
    static Words Promise(Pack pack)
    {
        var count = pack.Slots.Length;
        var cards = pack.FromLastSeason
            ? new Words($"{count} cards of last season.", $"{count} Karten der letzten Saison.")
            : new Words($"{count} cards of this season.", $"{count} Karten dieser Saison.");
        var tier = pack.Slots.Max(LowestTier);
        var sure = pack.Slots.Count(slot => LowestTier(slot) == tier);
        // No line ends between a number and its word.
        var (english, german) = (tier.Text().Replace(' ', '\u00a0'), GermanText(tier).Replace(' ', '\u00a0'));
        var more = pack switch
        {
            _ when pack.Slots.Any(slot => slot.Position == CardPosition.Goalkeeper) =>
                new Words(" One of them is a goalkeeper.", " Eine davon ist ein Torwart."),
            _ when tier == CardTier.Base => new Words("", ""),
            _ when sure == 1 => new Words($" One of them is {english} or better.", $" Eine davon hat mindestens {german}."),
            _ => new Words($" {sure}\u00a0of them are {english} or better.", $" {sure}\u00a0davon haben mindestens {german}."),
        };
        return new Words(cards.English + more.English, cards.German + more.German);
    }

    static CardTier LowestTier(PackSlot slot) => (CardTier)(1 + Array.FindIndex(slot.Odds, odds => odds > 0));

    static string Paragraph(string heading, PackSlot slot, Func<CardTier, string> name, Func<double, string> share)
    {
        var odds = Enum.GetValues<CardTier>().Where(tier => slot.PercentOf(tier) > 0)
            .Select(tier => $"{name(tier)}: {share(slot.PercentOf(tier))}");
        return $"<b>{heading}</b>\n{string.Join('\n', odds)}";
    }

    static string GermanText(CardTier tier) => tier switch
    {
        CardTier.Base => "Basis",
        <= CardTier.Tier9 => "Stufe " + (int)tier,
        CardTier.Collector => "Sammler",
        _ => tier.Text(),
    };
}
