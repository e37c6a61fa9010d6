using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Awards;

/// <summary>Awards in the order in which they are shown.</summary>
public sealed class AwardItemContainerModel : BaseContainerModel<AwardItemModel>
{
    /// <summary>Two new awards before four old ones.</summary>
    public static AwardItemContainerModel Example { get; } = new()
    {
        Models = [.. new[] { true, true, false, false, false, false }.Select(isNew => new AwardItemModel("", isNew))],
    };
}
