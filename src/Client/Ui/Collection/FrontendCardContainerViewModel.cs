/*
 * Orders card views around an optional empty slot that stands for a missing goalkeeper. The slot
 * goes in first; each view is then placed behind it, the goalkeeper's directly and the others at
 * the end, and finally the slot is shown or hidden by the model. Without a slot these steps do
 * nothing. The closed classes at the end bind this to collection tiles, and put such rows or
 * single tiles into containers of large capacity.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Collection;

/// <summary>Shows cards side by side, with a place for a goalkeeper that is still missing.</summary>
public class FrontendCardContainerViewModel<TViewModelClass, TContainerModel, TModel>
    : BaseContainerViewModel<TViewModelClass, TContainerModel, TModel>
    where TViewModelClass : Component, IViewModel<TModel>
    where TContainerModel : FrontendCardContainerModel<TModel>
{
    public SceneObject? EmptyGoalkeeperSlot { get; init; }

    protected override void Awake()
    {
        if (EmptyGoalkeeperSlot != null)
            Container.Insert(0, EmptyGoalkeeperSlot);
    }

    protected override void OnAfterChildLayout(TViewModelClass view, TModel model)
    {
        if (EmptyGoalkeeperSlot == null)
            return;
        // The goalkeeper is found by reference, so an equal model elsewhere in the list doesn't
        // count. With the slot at 0 its view goes to 1; an index of -1 or past the end leaves it
        // among the others.
        if (Model is { HasGoalkeeper: true, GoalkeeperIndex: >= 0 and var index, Models: { } models }
            && index < models.Count && ReferenceEquals(models[index], model))
            Container.Insert(EmptyGoalkeeperSlot.Index + 1, view);
        else // It may have stood in front for the goalkeeper of the last deck.
            Container.Add(view);
    }

    /// <summary>
    /// A null model hides the slot as well.
    /// </summary>
    protected override void OnAfterProcessChildren() => EmptyGoalkeeperSlot?.Active = Model is { HasGoalkeeper: false };
}

public sealed class CardCollectionCardContainerViewModel
    : FrontendCardContainerViewModel<CardCollectionCardViewModel, CardCollectionCardContainerModel, CardCollectionCardModel>
{
    /// <summary>A row of tiles.</summary>
    public static CardCollectionCardContainerViewModel Row(float cardWidth = 324, float spacing = 22) =>
        new CardCollectionCardContainerViewModel { Template = () => new(cardWidth) }.And(new Row { Spacing = spacing });
}

public sealed class CardCollectionCardRowContainerViewModel
    : BaseLargeCapacityContainerViewModel<
        CardCollectionCardContainerViewModel, CardCollectionCardRowContainerModel, CardCollectionCardContainerModel>;

public sealed class LargeCapacityCardCollectionCardContainerViewModel
    : BaseLargeCapacityContainerViewModel<
        CardCollectionCardViewModel, LargeCapacityCardCollectionCardContainerModel, CardCollectionCardModel>;
