using Fieldmark.Client.PlayerState;
using Fieldmark.Game.Frontend.SeasonPass;

namespace Fieldmark.Game.Frontend.Challenges;

/// <summary>The banner of the pass and the player's challenges.</summary>
public sealed record ChallengesScreenModel
{
    /// <param name="challenges">Null while they have not arrived.</param>
    /// <param name="replacing">The challenge whose replacement is under way.</param>
    public ChallengesScreenModel(ChallengeEventData pass, ChallengeData? challenges, string? replacing, Action<string> replace)
    {
        BattlePassInfoModel = new(pass) { CtaModel = new(pass.HasUnclaimedRewards) };
        ReplacementsRemaining = challenges?.ReplacementsRemaining ?? 0;
        ChallengeSlotContainerModel = new() { Models = [.. (challenges?.ChallengeInstances ?? []).Select(Slot)] };

        ChallengeSlotModel Slot(ChallengeInstance challenge) => new(challenge)
        {
            CanRefresh = ReplacementsRemaining > 0 && challenge.State == ChallengeState.Active,
            IsRefreshing = challenge.Id == replacing,
            OnRefreshPressed = () => replace(challenge.Id),
        };
    }

    public SeasonPassInfoModel BattlePassInfoModel { get; }

    public int ReplacementsRemaining { get; }

    public ChallengeSlotContainerModel ChallengeSlotContainerModel { get; }
}
