namespace Fieldmark.Game.Frontend.MatchInfo;

/// <summary>The mode to explain.</summary>
public sealed record MatchTypeInfoPopupModel(MatchType MatchType);
