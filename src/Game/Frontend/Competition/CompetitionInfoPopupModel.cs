namespace Fieldmark.Game.Frontend.Competition;

/// <summary>The cup that is on, and its week.</summary>
public sealed record CompetitionInfoPopupModel(string SeasonName, int CurrentWeek, int NumWeeks);
