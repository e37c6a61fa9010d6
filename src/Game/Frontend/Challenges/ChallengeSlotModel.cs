using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Challenges;

/// <summary>One place for a challenge.</summary>
public sealed record ChallengeSlotModel(ChallengeInstance Challenge)
{
    /// <summary>It holds a challenge; otherwise it waits for the next one.</summary>
    public bool Active => Challenge.State is ChallengeState.Active or ChallengeState.Claimable;

    public bool CanRefresh { get; init; }

    /// <summary>Its replacement is on the way.</summary>
    public bool IsRefreshing { get; init; }

    public Action? OnRefreshPressed { get; init; }
}

/// <summary>The places in the backend's order.</summary>
public sealed class ChallengeSlotContainerModel : BaseContainerModel<ChallengeSlotModel>;
