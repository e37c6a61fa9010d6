/*
 * Gives each tab of the cards page its title key and icon, chosen by the tab's type whenever
 * ShowTitle runs, and closes the generic tab container over these types.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.Ui.Tabs;

namespace Fieldmark.Game.Collection.Overview;

/// <summary>A tab of the cards page: its icon above its name.</summary>
public sealed class CardCollectionTabViewModel() : TabViewModel<CardCollectionTabModel>(Axis.Vertical)
{
    protected override void ShowTitle(CardCollectionTabModel model)
    {
        // View has no arm of its own: it takes the default, as would a tab type added without an
        // arm here.
        var (title, icon) = model.Type switch
        {
            CardCollectionTab.Printing => ("collection.tabs.printing", "printer"),
            CardCollectionTab.Releasing => ("collection.tabs.releasing", "recycle"),
            CardCollectionTab.Transfers => ("collection.tabs.transfers", "swap"),
            CardCollectionTab.Decks => ("collection.tabs.decks", "stack"),
            _ => ("collection.tabs.view", "eye"),
        };
        Title.LocText = title;
        IconName = icon;
    }
}

public sealed class CardCollectionTabContainerViewModel
    : TabContainerViewModel<CardCollectionTabViewModel, CardCollectionTabContainerModel, CardCollectionTabModel>;
