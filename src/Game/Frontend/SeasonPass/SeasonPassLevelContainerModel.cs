/*
 * Turns a season pass into a flat list of rows for the list view. The constructor runs
 * CreateLevelList twice, for the levels that come once and for those that repeat, whose thresholds
 * are moved up by the round's offset. Each row gets the thresholds before and after it, and its
 * free and paid tiles with their state. The order matters, as _hasNext is shared by both runs and
 * marks the first claimable tile of the whole pass.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>
/// The rows of a pass: the levels that come once, then the present round of those that repeat. Each stretch begins with a bare row.
/// </summary>
public sealed class SeasonPassLevelContainerModel : BaseLargeCapacityContainerModel<SeasonPassLevelModel>
{
    readonly ChallengeEventData _pass;
    readonly string? _claiming;
    readonly Action<string, string> _claim;
    /// <summary>
    /// Set once a tile has been marked as next, so that no later one is.
    /// </summary>
    bool _hasNext;

    /// <param name="claiming">The reward whose claim is under way.</param>
    /// <param name="claim">Takes a track and a reward.</param>
    public SeasonPassLevelContainerModel(ChallengeEventData pass, string? claiming, Action<string, string> claim)
    {
        (_pass, _claiming, _claim) = (pass, claiming, claim);
        // What the present round adds to each repeating threshold. With a start of 1000 and an
        // offset of 500, the round's bare row stands at 1500, and a level at 1200 moves to 1700.
        var offset = pass.RepeatOffset;
        Models =
        [
            .. CreateLevelList([.. pass.Levels.Where(level => !pass.Repeats(level))], 0, 0),
            .. CreateLevelList([.. pass.Levels.Where(pass.Repeats)], (pass.RepeatableReward?.StartXp ?? 0) + offset, offset),
        ];
    }

    /// <summary>The index of the last row that the player has reached.</summary>
    public int HighestReached => Math.Max(0, Models.Count(row => row.Highlighted) - 1);

    /// <summary>
    /// Runs lazily, but the spread in the constructor goes through it there and then, first stretch
    /// first. Without levels it gives no rows at all, not even the bare one.
    /// </summary>
    IEnumerable<SeasonPassLevelModel> CreateLevelList(ChallengeEventLevelData[] levels, int start, int offset)
    {
        if (levels.Length == 0)
            yield break;
        // The bare row takes the first place, so level i stands at steps[i + 1], with its
        // neighbours at i and i + 2. Thresholds of 100 and 250 from 0 give 0, 100, 250: the first
        // level gets 0 and 250, the last gets 100 and null. The elements are nullable so that a
        // missing neighbour comes out as null, not 0.
        int?[] steps = [start, .. levels.Select(level => level.XpThreshold + offset)];
        yield return new(start, null, steps[1], _pass.CurrentXp, !_pass.PremiumTrackAccessible) { BeginsRepeating = _pass.Repeats(levels[0]) };
        foreach (var (index, level) in levels.Index())
        {
            var xp = level.XpThreshold + offset;
            yield return new(xp, steps[index], steps.ElementAtOrDefault(index + 2), _pass.CurrentXp, !_pass.PremiumTrackAccessible)
            {
                FreeRewards = Tiles(
                    level.FreeReward,
                    _pass.FreeRewardTrackId,
                    SeasonPassScreenLocationLoader.CalculateFreeRewardState(_pass.CurrentXp, xp, level.FreeReward.Claimed, offset > 0)),
                PaidRewards = Tiles(
                    level.PremiumReward,
                    _pass.PremiumRewardTrackId,
                    SeasonPassScreenLocationLoader.CalculatePremiumRewardState(
                        _pass.CurrentXp, xp, level.PremiumReward.Claimed, _pass.PremiumTrackAccessible, offset > 0)),
            };

            SeasonPassRewardContainerModel Tiles(ChallengeEventRewardData reward, string track, SeasonPassRewardState state)
            {
                // The null check keeps a reward without an ID from counting as waiting while no
                // claim is under way.
                var isWaiting = _claiming != null && _claiming == reward.Id;
                // ToArray makes the tiles at once. Left lazy, they would be made when read,
                // perhaps out of order or twice, and the mark for the next one could move or
                // vanish. Null items give null Models.
                return new() { Models = reward.Items?.Select(Tile).ToArray() };

                SeasonPassRewardModel Tile(BundleRewardItem item)
                {
                    // Goes to the first claimable item only: lower levels come before higher ones,
                    // and free before paid within a level. A reward with two items has the mark on
                    // the first alone.
                    var isNext = state == SeasonPassRewardState.Claimable && !_hasNext;
                    _hasNext |= isNext;
                    return new(item, state, isWaiting, Claim) { IsNext = isNext };
                }

                // Claims the whole reward, so each of its tiles does the same when pressed.
                void Claim() => _claim(track, reward.Id ?? "");
            }
        }
    }
}
