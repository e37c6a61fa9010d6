namespace Fieldmark.Game.Match.Moments;

/// <summary>Why a match has ended as it has.</summary>
public enum WinReason { Goals, Penalties, Concede, Strikes }
