using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.MatchState.Document;

/// <summary>The cue of a lesson: which hint to show, and what it points at.</summary>
public sealed class FtueState
{
    public string? Stage { get; set; }

    public JObject? Payload { get; set; }
}

/// <summary>Payload: a card to point at.</summary>
public sealed class FtueCardTargetPayload
{
    public int TeamIndex { get; set; }

    public int CardIndex { get; set; }
}

/// <summary>Payload: a slot to point at.</summary>
public sealed class FtueSlotTargetPayload
{
    public int TeamIndex { get; set; }

    public Position? Position { get; set; }
}
