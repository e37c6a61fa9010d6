/*
 * Titles a tab with the deck's name as plain text, not as a key to be translated.
 */
using Fieldmark.Client.Ui.Tabs;

namespace Fieldmark.Client.Ui.Decks;

/// <summary>The tab of a deck.</summary>
public sealed class DeckTabViewModel : TabViewModel<DeckTabModel>
{
    protected override void ShowTitle(DeckTabModel model) => Title.Text = model.Name;
}

public sealed class DeckTabContainerViewModel : TabContainerViewModel<DeckTabViewModel, DeckTabContainerModel, DeckTabModel>;
