namespace Fieldmark.Client.PlayerState;

/// <summary>One of the matches in which new players learn the game.</summary>
public sealed record AcademyStage(string Id, bool Completed);
