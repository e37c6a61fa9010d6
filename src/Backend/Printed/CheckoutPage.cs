using Fieldmark.Backend.Accounts;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.World;
using Microsoft.AspNetCore.Http;

namespace Fieldmark.Backend.Printed;

/// <summary>Stands in for the page of a payment provider. Looking at it changes nothing; the first answer that is posted decides.</summary>
sealed class CheckoutPage(Tokens tokens, PlayerStore players, PlayerClock clock, GameWorld world)
{
    public const string Path = "/checkoutnow";

    public async Task Serve(HttpContext call)
    {
        var (request, response) = (call.Request, call.Response);
        var claims = tokens.Read(request.Query["token"].ToString(), TokenUse.Checkout);
        var player = claims is null || tokens.IsExpired(claims) ? null : await players.Find(claims.Player);
        if (player is not null && HttpMethods.IsPost(request.Method))
        {
            if (await AnswerIn(request) is not { } isApproved)
            {
                response.StatusCode = StatusCodes.Status400BadRequest;
                return;
            }
            await players.Change(player, null, state => state.Decide(claims!.Item, isApproved));
        }

        var order = player?.State is { } now ? clock.Advance(now).PrintOrders.Find(order => order.Id == claims!.Item) : null;
        response.StatusCode = order is null ? StatusCodes.Status404NotFound : StatusCodes.Status200OK;
        response.ContentType = "text/html; charset=utf-8";
        // The address holds the token, so it goes nowhere else, and no other page can frame this one.
        response.Headers.CacheControl = "no-store";
        response.Headers["Referrer-Policy"] = "no-referrer";
        response.Headers.ContentSecurityPolicy =
            "default-src 'none'; style-src 'unsafe-inline'; img-src data:; font-src data:; form-action 'self'; frame-ancestors 'none'";
        await response.WriteAsync(new CheckoutHtml(world, request.Headers.AcceptLanguage).Of(order));
    }

    static async Task<bool?> AnswerIn(HttpRequest request)
    {
        if (request is not { ContentLength: < 100, ContentType: "application/x-www-form-urlencoded" })
            return null;
        return (await request.ReadFormAsync())["answer"].ToString() switch { "approve" => true, "decline" => false, _ => null };
    }
}
