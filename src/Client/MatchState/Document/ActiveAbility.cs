using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.MatchState.Document;

/// <summary>An ability that takes effect now. A new uid shows it once.</summary>
public sealed class ActiveAbility
{
    public string? Uid { get; set; }

    /// <summary>Negative for none.</summary>
    public int Team { get; set; }

    /// <summary>The card; negative for none.</summary>
    public int Character { get; set; }

    /// <summary>Read as an <see cref="Ability"/>, in any case, where one is treated specially.</summary>
    public string? AbilityId { get; set; }

    /// <summary>Where its texts stand in the card's definition.</summary>
    public string? LocalStateId { get; set; }

    public AbilityType AbilityType { get; set; }

    public JObject? Payload { get; set; }

    public bool ShowBanner { get; set; }
}

/// <summary>The abilities with a part of their own in attacks.</summary>
public enum Ability
{
    Invalid = 0,
    Revitalizer = 1,
    Shotblocker = 2,
}

/// <summary>Payload: how much a shotblocker adds.</summary>
public sealed class ShotblockerPayload
{
    public int Boost { get; set; }
}
