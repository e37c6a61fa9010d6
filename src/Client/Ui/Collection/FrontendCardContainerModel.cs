using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Collection;

/// <summary>Cards side by side. In a deck the goalkeeper comes first.</summary>
public class FrontendCardContainerModel<TModel> : BaseContainerModel<TModel>
{
    public FrontendCardContainerModel(IReadOnlyList<TModel>? models = null, bool hasGoalkeeper = false) =>
        (Models, HasGoalkeeper) = (models, hasGoalkeeper);

    public bool HasGoalkeeper { get; init; }

    /// <summary>-1 for none.</summary>
    public int GoalkeeperIndex { get; init; } = -1;
}

public sealed class CardCollectionCardContainerModel(IReadOnlyList<CardCollectionCardModel>? models = null, bool hasGoalkeeper = false)
    : FrontendCardContainerModel<CardCollectionCardModel>(models, hasGoalkeeper);

/// <summary>A collection of any size, row by row.</summary>
public sealed class CardCollectionCardRowContainerModel : BaseLargeCapacityContainerModel<CardCollectionCardContainerModel>
{
    public CardCollectionCardRowContainerModel(IReadOnlyList<CardCollectionCardContainerModel> rows) => Models = rows;

    public CardCollectionCardRowContainerModel(IEnumerable<CardCollectionCardModel> cards, int numPerRow) =>
        Models = [.. cards.Chunk(numPerRow).Select(static row => new CardCollectionCardContainerModel(row))];
}

/// <summary>A collection of any size, card by card.</summary>
public sealed class LargeCapacityCardCollectionCardContainerModel : BaseLargeCapacityContainerModel<CardCollectionCardModel>
{
    public LargeCapacityCardCollectionCardContainerModel(IReadOnlyList<CardCollectionCardModel> cards) => Models = cards;
}
