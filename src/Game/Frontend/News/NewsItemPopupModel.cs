using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Frontend.News;

/// <summary>One item of the news.</summary>
/// <param name="ItemId">Its picture follows from it.</param>
public sealed record NewsItemPopupModel(string ItemId, string Heading, string Body, TimeRemainingModel? TimeRemainingModel)
{
    /// <summary>None when it announces nothing that can be bought now.</summary>
    public Action? OnOfferPressed { get; init; }
}
