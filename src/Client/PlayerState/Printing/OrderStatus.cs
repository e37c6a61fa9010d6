namespace Fieldmark.Client.PlayerState.Printing;

/// <summary>An order of printed cards, or what one would cost. All amounts are the server's texts, ready to be shown.</summary>
public sealed record OrderStatus
{
    /// <summary>Null as long as it is only an estimate.</summary>
    public string? OrderID { get; init; }

    public DateTime CreatedAt { get; init; }

    public OrderState State { get; init; }

    /// <summary>What the payment provider calls the order, while it waits to be paid.</summary>
    public string? PayPalOrderID { get; init; }

    /// <summary>Binds an order to this estimate. Null from any change until the server has priced it.</summary>
    public string? VerificationToken { get; init; }

    public string CurrencyCode { get; init; } = "";

    public IReadOnlyList<string> CardInstanceIDs { get; init; } = [];

    /// <summary>Copies by card id.</summary>
    public SortedDictionary<string, int> CardIds { get; init; } = [];

    public SortedDictionary<CardPrintingAccessoryType, int> Accessories { get; init; } = [];

    /// <summary>By id.</summary>
    public IReadOnlyList<ShippingOption> ShippingOptions { get; init; } = [];

    /// <summary>The one that the server has priced.</summary>
    public ShippingOption? SelectedShippingOption { get; init; }

    public string? ShippingCountry { get; init; }

    public string? BillingCountry { get; init; }

    public bool UpgradeToMagneticCases { get; init; }

    public bool CanUpgradeToMagneticCases { get; init; } = true;

    /// <summary>Only an estimate tells it.</summary>
    public string? UpgradeCost { get; init; }

    public string? ItemTotal { get; init; }

    /// <summary>Only an order tells it.</summary>
    public string? TaxTotal { get; init; }

    public string? ShippingTotal => SelectedShippingOption?.Cost;

    public string? PayableTotal { get; init; }

    /// <summary>Codes of what keeps the basket from being ordered; null before it has been priced.</summary>
    public IReadOnlyList<string>? ValidationErrors { get; init; }

    /// <summary>The code of why the order, or the estimate, has failed.</summary>
    public string? FailureReason { get; init; }

    /// <summary>What the order is worth, in hundredths of the currency.</summary>
    public int TrackingTotal { get; init; }

    /// <summary>What the help desk should know in a conversation about this order.</summary>
    public Dictionary<string, object> ConstructHelpshiftIssueFields()
    {
        return new() { ["printing_order_id"] = Line(OrderID ?? ""), ["context"] = Line("printing") };

        static Dictionary<string, object> Line(string value) => new() { ["type"] = "singleline", ["value"] = value };
    }
}

/// <summary>A way in which an order can travel.</summary>
public sealed record ShippingOption(string Id, string Description, string Cost);
