using Fieldmark.Client.PlayerState.Releasing;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Collection.Releasing;

/// <summary>A card, its spare copies, and what one of them brings.</summary>
public sealed record CardCollectionReleaseCardModel(FullCardModel FullCardModel, string? CardBackId, ReleaseInfo Offer)
{
    public Action? OnReleasePressed { get; init; }
}
