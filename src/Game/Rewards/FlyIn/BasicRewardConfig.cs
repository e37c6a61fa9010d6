using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Rewards.FlyIn;

/// <summary>How one kind of small reward flies.</summary>
/// <param name="Caption">Says the amount where the flight begins.</param>
/// <param name="Leaves">It flies away from where it counts.</param>
public sealed record BasicRewardConfig(
    BasicRewardType RewardType, string Icon, SKColor Colour, LocalizedString Caption, float ItemsPerAmount = 1, bool Leaves = false)
{
    const int MinItems = 1, MaxItems = 10;

    public static IReadOnlyList<BasicRewardConfig> All { get; } =
    [
        new(BasicRewardType.ChallengeClaimed, "star-four", Palette.Lamp, "flyIn.challenge", ItemsPerAmount: 0.2f),
        new(BasicRewardType.CompetitionScoreGained, "trophy", Palette.Lamp, "flyIn.pointsGained"),
        new(BasicRewardType.CompetitionScoreLost, "trophy", Palette.Error, "flyIn.pointsLost", Leaves: true),
    ];

    public int ItemsFor(int amount) => Math.Clamp((int)MathF.Ceiling(ItemsPerAmount * amount), MinItems, MaxItems);
}
