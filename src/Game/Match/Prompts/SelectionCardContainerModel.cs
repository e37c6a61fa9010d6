using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>The cards that are offered, in the server's order.</summary>
public sealed class SelectionCardContainerModel : BaseContainerModel<SelectionCardModel>
{
    public SelectionCardContainerModel(params IEnumerable<SelectionCardModel> cards) => Models = [.. cards];
}
