namespace Fieldmark.Game.Match.Prompts;

/// <summary>A card was dropped on another one of the same footballer, which it can replace or boost.</summary>
public sealed class PlayCardChoiceModel
{
    public string CardName { get; init; } = "";

    /// <summary>What it costs to replace the card on the pitch. A boost is free.</summary>
    public int Energy { get; init; }

    public Action? PlaceCard { get; set; }

    public Action? SkillBoost { get; set; }

    public Action? Cancel { get; set; }
}
