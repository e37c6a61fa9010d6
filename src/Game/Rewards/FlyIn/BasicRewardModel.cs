namespace Fieldmark.Game.Rewards.FlyIn;

/// <summary>The flight of one item, between places of the stage.</summary>
/// <param name="Delay">Seconds until it leaves.</param>
public sealed record BasicRewardModel(BasicRewardConfig Config, Vector2 FromPosition, Vector2 ToPosition, float Delay);
