namespace Fieldmark.Game.Match.Hud;

/// <summary>One of the goals that win the match.</summary>
public sealed record GoalMarkerModel(bool Scored);
