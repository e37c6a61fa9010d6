namespace Fieldmark.Game.Frontend.News;

/// <summary>All news there is.</summary>
public sealed record NewsPopupModel(NewsHeadlineItemContainerModel NewsHeadlineItemContainerModel);
