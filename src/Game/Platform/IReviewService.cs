using Fieldmark.Game.App.Utilities;

namespace Fieldmark.Game.Platform;

/// <summary>Asks the player now and then what they think of the game.</summary>
public interface IReviewService
{
    ReactiveProperty<int> TimesSeen { get; }

    /// <summary>Set when the player has answered, or has seen the question often enough.</summary>
    ReactiveProperty<bool> HasReviewed { get; }

    /// <summary>When the question was last seen, in universal time.</summary>
    ReactiveProperty<DateTime> LastReviewDate { get; }
}
