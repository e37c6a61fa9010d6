namespace Fieldmark.Game.Rewards.Opening;

/// <summary>What a player is told who doesn't go on by himself.</summary>
/// <param name="After">Seconds of waiting. A card is looked at first; an empty stage has nothing to look at.</param>
public sealed record Prompt(string Text, float After)
{
    public static readonly Prompt OpenPack = new("rewards.opening.open", 0.6f);

    public static readonly Prompt FirstCard = new("rewards.opening.first", 0.15f);

    public static readonly Prompt Next = new("rewards.opening.next", 1.6f);
}
