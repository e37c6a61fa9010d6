namespace Fieldmark.Client.Platform.Checkout;

/// <summary>Whether orders are really paid.</summary>
public enum Environment
{
    /// <summary>Orders are only tried out: nothing is charged, printed or sent.</summary>
    Sandbox = 0,
    Production = 1,
}
