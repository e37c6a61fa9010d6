using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Frontend.Seasons;

/// <summary>A season, and the time that it has left if it has an end.</summary>
/// <param name="IsOver">Its cards are no longer those that count.</param>
public sealed record SeasonInfoModel(string SeasonName, TimeRemainingModel? SeasonTimeRemainingModel, bool IsOver);
