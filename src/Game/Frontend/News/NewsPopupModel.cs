using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.News;

/// <summary>The headlines, the one that expires first at the top.</summary>
public sealed class NewsPopupModel : BaseContainerModel<NewsHeadlineItemModel>;

/// <summary>A headline, and the way to its item.</summary>
public sealed record NewsHeadlineItemModel(string Headline, Action OnPressed);
