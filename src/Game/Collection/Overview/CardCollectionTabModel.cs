using Fieldmark.Client.Core;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Tabs;

namespace Fieldmark.Game.Collection.Overview;

/// <summary>One of the five uses of the cards page.</summary>
public sealed record CardCollectionTabModel(CardCollectionTab Type) : TabModel;

public sealed class CardCollectionTabContainerModel : BaseContainerModel<CardCollectionTabModel>;
