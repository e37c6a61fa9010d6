namespace Fieldmark.Backend.Printed;

/// <summary>How far an order is. Its numbers stand in saved players.</summary>
public enum PrintOrderState
{
    Created = 1,
    Approved = 2,
    Completed = 4,
    Failed = 5,
}

/// <summary>An order of printed cards. It reserves nothing: its copies are looked at again when it is confirmed.</summary>
/// <param name="Failure">The error code of a failed one.</param>
public sealed record PrintOrder(string Id, DateTimeOffset CreatedAt, Quote Quote, PrintOrderState State, string? Failure = null)
{
    /// <summary>What the game spoke when the order was made. Its checkout page speaks the same, whatever the browser prefers.</summary>
    public string? Language { get; init; }

    /// <summary>
    /// Its checkout page has never been opened, as on a machine without a browser. The player was told that nothing was ordered, so it isn't
    /// listed.
    /// </summary>
    public bool IsUnseen { get; init; }

    /// <summary>A client never says that its player has given up, so an order that isn't confirmed by then fails.</summary>
    internal DateTimeOffset ExpiresAt => CreatedAt.AddMinutes(30);

    internal bool IsOpen => State is PrintOrderState.Created or PrintOrderState.Approved;

    internal PrintOrder Failed(string code) => this with { State = PrintOrderState.Failed, Failure = code };
}
