using Fieldmark.Client.Core.Utilities;

namespace Fieldmark.Client.PlayerState.Services;

/// <summary>Asks players what they think of the game, now and then, after something went well.</summary>
public interface IReviewService
{
    ReviewConfig ReviewConfig { get; }

    /// <summary>How often the question has come up, but for matches won in a row.</summary>
    ReactiveProperty<int> TimesSeen { get; }

    /// <summary>The question waits for the player to come home.</summary>
    ReactiveProperty<bool> DisplayReview { get; }

    /// <summary>Set when the player has answered, or has seen the question often enough.</summary>
    ReactiveProperty<bool> HasReviewed { get; }

    /// <summary>When the question was last put off, in universal time.</summary>
    ReactiveProperty<DateTime> LastReviewDate { get; }

    /// <summary>Counts that something went well, and lets the question come up if it is time.</summary>
    void CheckDisplayReview(ReviewTrigger trigger);

    /// <summary>Asks, if the question has come up.</summary>
    void DisplayReviewApplicationPopup();

    /// <summary>The player wants to be asked later.</summary>
    void UpdateConfigSeen();

    void UpdateConfigResponded(ReviewRating rated);

    /// <summary>To be called after a match that was not won.</summary>
    void ResetWinStreak();

    /// <summary>What the help desk should know when a player who isn't happy comes from here.</summary>
    Dictionary<string, object> ConstructHelpshiftIssueFields();
}
