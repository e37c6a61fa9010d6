using Fieldmark.Backend.Accounts;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Microsoft.AspNetCore.Http;

namespace Fieldmark.Backend.Printed;

/// <summary>Stands in for the page of a payment provider. Who looks at it has ordered, and the first answer that is posted decides.</summary>
sealed class CheckoutPage(Tokens tokens, PlayerStore players, PlayerClock clock, GameWorld world)
{
    public const string Path = "/checkoutnow";

    public async Task Serve(HttpContext call)
    {
        var (request, response) = (call.Request, call.Response);
        var claims = tokens.Read(request.Query["token"].ToString(), TokenUse.Checkout);
        var player = claims is null ? null : await players.Find(claims.Player);
        var isValid = claims is not null && !tokens.IsExpired(claims);
        if (isValid && player is not null)
            await players.Change(player, null, state => state.SeeOrder(claims!.Item));
        if (HttpMethods.IsPost(request.Method))
        {
            if (await AnswerIn(request) is not { } isApproved)
            {
                response.StatusCode = StatusCodes.Status400BadRequest;
                return;
            }
            if (isValid && player is not null)
                await players.Change(player, null, state => state.Decide(claims!.Item, isApproved));
            // A browser can go back to a page that it has asked for, but not to the answer to a form.
            response.StatusCode = StatusCodes.Status303SeeOther;
            response.Headers.Location = $"{Path}{request.QueryString}";
            return;
        }

        var order = player?.State is { } now ? clock.Advance(now).PrintOrders.Find(order => order.Id == claims!.Item) : null;
        // A token that has run out shows nothing of its order, but is still answered in its language.
        var page = new CheckoutHtml(world, order?.Language ?? request.Headers.AcceptLanguage.ToString());
        var shown = isValid ? order : null;
        response.StatusCode = shown is null ? StatusCodes.Status404NotFound : StatusCodes.Status200OK;
        response.ContentType = "text/html; charset=utf-8";
        // The address holds the token, so it goes nowhere else, and no other page can frame this one.
        response.Headers.CacheControl = "no-store";
        response.Headers["Referrer-Policy"] = "no-referrer";
        response.Headers.ContentSecurityPolicy =
            "default-src 'none'; style-src 'unsafe-inline'; img-src data:; font-src data:; form-action 'self'; frame-ancestors 'none'";
        await response.WriteAsync(page.Of(shown));
    }

    static async Task<bool?> AnswerIn(HttpRequest request)
    {
        if (request is not { ContentLength: < 100, ContentType: "application/x-www-form-urlencoded" })
            return null;
        return (await request.ReadFormAsync())["answer"].ToString() switch { "approve" => true, "decline" => false, _ => null };
    }
}
