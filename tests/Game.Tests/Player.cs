namespace Fieldmark.Game.Tests;

/// <summary>Who a journey begins as.</summary>
public enum Player
{
    New,

    /// <summary>Has the starter deck and pack, has read every explanation, and has played no match yet.</summary>
    PastAcademy,

    /// <summary>As that, with every card, a full wallet, and the cup open.</summary>
    Rich,
}
