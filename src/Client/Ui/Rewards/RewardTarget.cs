using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Ui.Rewards;

/// <summary>Marks where small rewards of these kinds count. They fly there, and it jumps when one arrives.</summary>
public sealed class RewardTarget : Component
{
    readonly BasicRewardType[] _kinds;
    readonly Glide _jump;

    RewardTarget(params BasicRewardType[] kinds)
    {
        _kinds = kinds;
        _jump = new Glide(this, jump => Object.Scale = new Vector3(1 + jump * Jump));
    }

    /// <summary>By what part of its size it grows for a moment.</summary>
    float Jump => Math.Min(0.15f, 16 / Object.Width);

    public static RewardTarget ForExperience() => new(BasicRewardType.ChallengeClaimed);

    public static RewardTarget ForPoints() => new(BasicRewardType.CompetitionScoreGained, BasicRewardType.CompetitionScoreLost);

    /// <summary>The foremost one for this kind that is on the stage.</summary>
    public static RewardTarget? Find(Runtime runtime, BasicRewardType kind) => runtime.Scenes.FindAll<RewardTarget>()
        .LastOrDefault(target => target.IsLive && target._kinds.Contains(kind) && target.Object.StageRect.MidX is > 0 and < Stage.Width);

    public void Receive()
    {
        _jump.Set(1);
        _jump.To(0, 0.18f).RunOn();
    }
}
