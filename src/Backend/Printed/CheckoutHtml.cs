/*
 * Turns a print order, or the lack of one, into a complete HTML string that asks the player to
 * approve or decline, or tells how things stand. Of picks a title and content by the order's state
 * and hands both to Page; only a Created order goes through Question, which lists cards, prices
 * and the answer form. Say and Escape encode texts on their way into the markup. CheckoutPage
 * makes an instance for the page it shows and writes the string to the response.
 */
using System.Net;
using System.Text;
using Fieldmark.Art;
using Fieldmark.Backend.Files;
using Fieldmark.Backend.World;
using SkiaSharp;

namespace Fieldmark.Backend.Printed;

/// <summary>Writes the checkout page in one language, with its fonts and pictures inside it.</summary>
sealed class CheckoutHtml(GameWorld world, string? language)
{
    /// <summary>
    /// Halves the 454 × 564 units of Portrait, so an embedded picture has 227 × 282 pixels.
    /// </summary>
    const float PictureScale = 0.5f;

    /// <summary>The part of a card that is whole without the name and the numbers, which only the client draws.</summary>
    static readonly SKRect Portrait = new(152, 22, 606, 586);

    /// <summary>
    /// Built once and shared by all pages. Fonts and styles stand in the page itself because the
    /// content policy that CheckoutPage sends allows only inline styles and data fonts: a linked
    /// file would be blocked.
    /// </summary>
    static readonly string Style = $$"""
        @font-face { font-family: heavy; src: url(data:font/ttf;base64,{{Convert.ToBase64String(Resource("heavy.ttf"))}}); }
        @font-face { font-family: condensed; src: url(data:font/ttf;base64,{{Convert.ToBase64String(Resource("condensed.ttf"))}}); }
        {{Encoding.UTF8.GetString(Resource("checkout.css"))}}
        """;

    /// <summary>
    /// Null matches no state and ends in the last arm, as does a failure other than a declined
    /// payment, such as an expired order.
    /// </summary>
    public string Of(PrintOrder? order) => order?.State switch
    {
        PrintOrderState.Created => Page(Say("Your printed cards", "Deine gedruckten Karten"), Question(order)),
        PrintOrderState.Approved => Page(
            Say("Approved", "Freigegeben"),
            Say(
                "Now click Pay in the basket that is open in the game. If you have left it, nothing is ordered.",
                "Klick jetzt im Spiel auf „Bezahlen“, in dem Korb, der dort noch offen ist. Hast du ihn verlassen, wird nichts bestellt.") + Notice),
        PrintOrderState.Completed => Page(
            Say("Order complete", "Bestellung abgeschlossen"),
            Say("You can close this page.", "Du kannst diese Seite schließen.") + Notice),
        PrintOrderState.Failed when order.Failure == ErrorCodes.PaymentDeclined => Page(
            Say("Declined", "Abgelehnt"),
            Say("Nothing was ordered. You can close this page.", "Nichts wurde bestellt. Du kannst diese Seite schließen.")),
        _ => Page(
            Say("This page has run out", "Diese Seite ist abgelaufen"),
            Say("Go back to the game and check out again.", "Geh zurück ins Spiel und noch einmal zur Kasse.")),
    };

    string Notice => $"""<p class="notice">{Say(
        "This is a test order: nothing is charged, printed or sent.",
        "Das ist eine Testbestellung: Nichts wird berechnet, gedruckt oder verschickt.")}</p>""";

    /// <summary>
    /// Neither argument is encoded here: the title must have been through Say, and the content is
    /// finished markup.
    /// </summary>
    string Page(string title, string content) => $"""
        <!doctype html>
        <html lang="{Words.Spoken(language)}">
        <meta charset="utf-8">
        <meta name="viewport" content="width=device-width, initial-scale=1">
        <title>Fieldmark: {title}</title>
        <style>{Style}</style>
        <main><p class="quiet">Fieldmark</p><h1>{title}</h1>{content}</main>
        </html>
        """;

    string Question(PrintOrder order)
    {
        var quote = order.Quote;
        // Copies of one card share a figure: three with the same CardId become one picture with "3
        // ×" before the name.
        var cards = quote.Copies.CountBy(copy => copy.CardId).Select(copies => Figure(world.Cards[copies.Key], copies.Value));
        var items = quote.HasCases ? Say("Cards in magnetic cases", "Karten in Magnetrahmen") : Say("Cards", "Karten");
        // Single throws unless exactly one delivery has this id, so an id must stay in
        // Printing.Deliveries while an open order can still name it.
        var delivery = Printing.Deliveries.Single(delivery => delivery.Id == quote.Delivery).Description;
        // The form has no action, so the browser posts to the page's own address, with the token
        // in its query. CheckoutPage.AnswerIn expects exactly this field name and these two
        // values.
        return $"""
            <div class="cards">{string.Concat(cards)}</div>
            {Notice}
            {Line("quiet", items, quote.ItemPrice)}
            {Line("quiet", Say(delivery.English, delivery.German), quote.Postage)}
            {Line("total", Say("Total", "Summe"), quote.Total)}
            <form method="post">
            <button name="answer" value="decline">{Say("Decline", "Ablehnen")}</button>
            <button name="answer" value="approve" class="main">{Say("Approve", "Freigeben")}</button>
            </form>
            """;

        // Encodes only the price, since the callers pass a text that Say has encoded.
        string Line(string look, string what, int price) =>
            $"""<p class="line {look}"><span>{what}</span><span>{Escape(Printing.Text(price, quote.Currency, language))}</span></p>""";
    }

    static string Figure(Card card, int copies)
    {
        var caption = Escape(copies > 1 ? $"{copies} × {card.SecondName}" : card.SecondName);
        return $"""<figure><img alt="" src="data:image/png;base64,{Picture(card)}"><figcaption>{caption}</figcaption></figure>""";
    }

    static string Picture(Card card)
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)(Portrait.Width * PictureScale), (int)(Portrait.Height * PictureScale)));
        surface.Canvas.Scale(PictureScale);
        // The canvas applies the later call to a point first: (152, 22) moves to (0, 0) and is
        // then halved. With the two calls swapped it would land at (-76, -11).
        surface.Canvas.Translate(-Portrait.Left, -Portrait.Top);
        LivePictures.Draw(surface.Canvas, PictureKind.Character, card.Id, PictureFiles.FactsOf(card));
        using var picture = surface.Snapshot();
        using var png = picture.Encode();
        return Convert.ToBase64String(png.AsSpan());
    }

    /// <summary>
    /// The result is already encoded; a second Escape would make an ampersand show as its code.
    /// </summary>
    string Say(string english, string german) => Escape(new Words(english, german).In(language));

    static string Escape(string text) => WebUtility.HtmlEncode(text);

    static byte[] Resource(string name)
    {
        using var reader = new BinaryReader(typeof(CheckoutHtml).Assembly.GetManifestResourceStream(name)!);
        return reader.ReadBytes((int)reader.BaseStream.Length);
    }
}
