namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The banner and the levels of the pass.</summary>
public sealed record SeasonPassScreenModel(
    SeasonPassInfoModel SeasonPassInfoModel, SeasonPassLevelContainerModel SeasonPassLevelContainerModel, Action OnChallengesPressed);
