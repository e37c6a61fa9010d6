using Fieldmark.Client.Errors;

namespace Fieldmark.Game.Collection.Printing;

/// <summary>Failures of the basket are told in the basket, by their codes.</summary>
static class PrintingErrors
{
    public const string TooSmall = "must_meet_minimum_order_price", Outdated = "estimate_outdated";

    public static string CodeOf(Exception failure) => failure switch
    {
        _ when failure.IsUnanswered() => ErrorCodes.NetworkError,
        RequestException { ErrorCode: { Length: > 0 } code } => code,
        ClientException client => client.ErrorCode,
        _ => "fallback",
    };
}
