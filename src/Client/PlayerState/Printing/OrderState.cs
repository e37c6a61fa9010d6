namespace Fieldmark.Client.PlayerState.Printing;

/// <summary>How far an order has come. The numbers are those of the protocol.</summary>
public enum OrderState
{
    /// <summary>A priced basket that is no order yet.</summary>
    Estimate = 0,
    Created = 1,
    Approved = 2,
    Confirmed = 3,
    Completed = 4,
    Failed = 5,
}
