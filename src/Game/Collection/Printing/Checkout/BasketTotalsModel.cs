namespace Fieldmark.Game.Collection.Printing.Checkout;

/// <summary>The sum below the basket. Amounts are the server's texts; what it hasn't said is left out.</summary>
public sealed record BasketTotalsModel(int Copies, bool HasCases, string? Items, string? Tax, string? Shipping, string? Total)
{
    /// <summary>What keeps the player from going on.</summary>
    public LocTextData? Problem { get; init; }

    /// <summary>Nothing will be charged, printed or sent.</summary>
    public bool IsTest { get; init; }
}
