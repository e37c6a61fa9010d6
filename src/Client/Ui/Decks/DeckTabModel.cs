using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Tabs;

namespace Fieldmark.Client.Ui.Decks;

/// <summary>One of a season's decks, to be chosen.</summary>
public sealed record DeckTabModel(string Name) : TabModel;

public sealed class DeckTabContainerModel : BaseContainerModel<DeckTabModel>;
