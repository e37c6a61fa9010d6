using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.MatchState.Document;

/// <summary>The answer that the server waits for. Its payload lists everything that will be accepted.</summary>
public sealed class InputRequired
{
    public const string ChooseAction = "chooseAction", DiscardCard = "discardCard", PickActiveCards = "pickActiveCards",
        PickCardsFromSelection = "pickCardsFromSelection";

    /// <summary>Whatever the player has prepared for another request is void.</summary>
    public string? Id { get; set; }

    public int TeamIndex { get; set; }

    public string? Type { get; set; }

    public JObject? Payload { get; set; }

    /// <summary>Unix seconds of network time.</summary>
    public int? Deadline { get; set; }

    /// <summary>All the time there was, in seconds.</summary>
    public int? Duration { get; set; }
}

/// <summary>Payload: every legal move of a normal turn. Maps are keyed by the card that moves.</summary>
public sealed class ChooseActionInputPayload
{
    public Dictionary<int, string[]> PossibleAbilities { get; set; } = [];

    public Dictionary<int, Position[]> PossibleMoves { get; set; } = [];

    public int[] ValidReceivers { get; set; } = [];

    public Dictionary<int, DeploymentOption[]> PossibleDeployment { get; set; } = [];

    public int[] GoalkeepersToPlace { get; set; } = [];

    /// <summary>For a card of the hand, the footballers on the pitch that it can boost.</summary>
    public Dictionary<int, int[]> PossibleSkillBoosts { get; set; } = [];

    public bool CanYield { get; set; }
}

/// <summary>A slot where a card may be placed, and the cards that would have to leave.</summary>
public sealed class DeploymentOption
{
    public Position Slot { get; set; }

    public int[] RemovedCards { get; set; } = [];
}

/// <summary>Payload: the cards that may be discarded.</summary>
public sealed class DiscardCardInputPayload
{
    public int[] Cards { get; set; } = [];
}

/// <summary>The same payload, as the prompt reads it.</summary>
public sealed class DiscardCardsPayload
{
    /// <summary>The player may decline.</summary>
    public bool Optional { get; set; }

    public int Remaining { get; set; }
}

/// <summary>Payload: pick cards on the pitch.</summary>
public class PickActiveCardsPayload
{
    public int Num { get; set; }

    public CardReference[] Cards { get; set; } = [];

    /// <summary>Fewer will do.</summary>
    public bool Optional { get; set; }
}

/// <summary>Payload: pick cards that are offered beside the pitch.</summary>
public sealed class PickCardsFromSelectionPayload : PickActiveCardsPayload;
