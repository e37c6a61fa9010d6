/*
 * Decides after each reported occasion whether the player should be asked for a review, and
 * records the answer. CheckDisplayReview only marks the question as due through DisplayReview;
 * DisplayReviewApplicationPopup, called separately, opens the popup. The popup's buttons then come
 * back through UpdateConfigSeen or UpdateConfigResponded, which clear that mark. Which occasions
 * still count follows from the value trackers, whose subscription refills the list of remaining
 * rows.
 */
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Kit.Cheats;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Tutorial;
using ImGuiNET;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Platform.Review;

/// <summary>Decides when the question comes up. What was seen and answered is kept with the saved data.</summary>
public sealed class ReviewService(ReviewConfig reviewConfig) : IReviewService, IDisposable
{
    public const string Route = "/frontend/review-application";

    /// <summary>
    /// Rows of the configuration whose occasion has not yet come often enough. CheckDisplayReview
    /// takes rows out, the subscription puts them back.
    /// </summary>
    readonly List<ReviewConfigSettings> _remainingReviewTriggers = [];
    IDisposable? _subscription;
    ReviewTrigger _reviewTrigger;
    /// <summary>
    /// Kept in memory only, and counted up by IsWinStreak.
    /// </summary>
    int _winStreak;
    IValueTrackerService _valueTrackerService = null!;
    IAnalyticsService _analyticsService = null!;
    INavigationService _navigationService = null!;
    Runtime _runtime = null!;

    void Initialise(
        IValueTrackerService valueTrackerService, IAnalyticsService analyticsService, INavigationService navigationService, Runtime runtime)
    {
        (_valueTrackerService, _analyticsService, _navigationService, _runtime) =
            (valueTrackerService, analyticsService, navigationService, runtime);
        _subscription = valueTrackerService.ValueTrackers.Subscribe(counts =>
        {
            // An occasion without a count yet counts as zero. With a TriggerAmount of 3, the row
            // is open at counts 0, 1 and 2 and no longer at 3.
            var open = ReviewConfig.ReviewConfigSettings.Where(row => counts.GetValueOrDefault($"{row.ReviewTrigger}") < row.TriggerAmount);
            // Adds only rows that are missing, so repeated counts make no duplicates. The new rows
            // are collected first because the query reads the list that is about to grow.
            _remainingReviewTriggers.AddRange([.. open.Except(_remainingReviewTriggers)]);
        });
    }

    public ReviewConfig ReviewConfig => reviewConfig;

    public ReactiveProperty<int> TimesSeen { get; } = new(0);

    public ReactiveProperty<bool> DisplayReview { get; } = new(false);

    public ReactiveProperty<bool> HasReviewed { get; } = new(false);

    public ReactiveProperty<DateTime> LastReviewDate { get; } = new(DateTime.MinValue);

    public void CheckDisplayReview(ReviewTrigger trigger)
    {
        // The row must go before the count is raised. Were it still in the list then, the
        // subscription would not add it again, and removing it afterwards would lose an occasion
        // that may still come.
        var row = _remainingReviewTriggers.Find(row => row.ReviewTrigger == trigger);
        if (row != null)
            _remainingReviewTriggers.Remove(row);
        // Brings the row back as long as its occasion may come again.
        _valueTrackerService.ChangeValue($"{trigger}", 1);
        // Occasions are counted above even when no question may follow.
        if (HasReviewed.Value || DisplayReview.Value || TimesSeen.Value >= ReviewConfig.MaxTimesSeen)
            return;
        // A clock that was ahead then says nothing.
        var since = Now - LastReviewDate.Value;
        // The wait only applies once a question has been counted, and it runs from the moment the
        // player last put the answer off.
        if (TimesSeen.Value > 0 && since >= TimeSpan.Zero && since < TimeSpan.FromHours(ReviewConfig.TimeHoursBetweenReviews))
            return;
        // A win streak is judged by IsWinStreak and not by whether its row is left.
        if (trigger == ReviewTrigger.WinStreak)
        {
            if (!IsWinStreak())
                return;
        }
        else if (row == null)
            return;
        else
            TimesSeen.Value++;
        // Must be set before Send, which reports it. It stays for the event that later carries the
        // answer.
        _reviewTrigger = trigger;
        DisplayReview.Value = true;
        Send("application_review_displayed");
    }

    public void DisplayReviewApplicationPopup()
    {
        if (DisplayReview.Value && !HasReviewed.Value)
            _navigationService.PushState(Route);
    }

    /// <summary>
    /// Putting the answer off leaves the question open for another time, unless the limit is
    /// reached. Then it is closed as answered with Neither, so that it never counts as due again by
    /// itself.
    /// </summary>
    public void UpdateConfigSeen()
    {
        DisplayReview.Value = false;
        LastReviewDate.Value = Now;
        if (TimesSeen.Value >= ReviewConfig.MaxTimesSeen)
            UpdateConfigResponded(ReviewRating.Neither);
    }

    /// <summary>
    /// HasReviewed stops CheckDisplayReview from then on, whatever the rating was.
    /// </summary>
    public void UpdateConfigResponded(ReviewRating rated)
    {
        DisplayReview.Value = false;
        HasReviewed.Value = true;
        Send("application_reviewed", new JProperty("review_response", $"{rated}"));
    }

    public void ResetWinStreak() => _winStreak = 0;

    /// <summary>
    /// Marks the help desk conversation as one that began with a rating.
    /// </summary>
    public Dictionary<string, object> ConstructHelpshiftIssueFields() =>
        new() { ["context"] = new Dictionary<string, object> { ["type"] = "singleline", ["value"] = "rating" } };

    public void Dispose() => _subscription?.Dispose();

    [CheatGUI("Review")]
    static void CheatGUI(IReviewService reviewService, IValueTrackerService valueTrackerService)
    {
        if (ImGui.Button("Reset review progress"))
        {
            reviewService.TimesSeen.Value = 0;
            reviewService.HasReviewed.Value = reviewService.DisplayReview.Value = false;
            reviewService.LastReviewDate.Value = DateTime.MinValue;
            valueTrackerService.DeleteValueTrackers().Subscribe();
        }
        if (ImGui.Button("Trigger review process"))
            Trigger();
        if (ImGui.Button("Trigger last review process"))
        {
            // At the limit, putting the answer off ends the questions, which is what this button
            // lets one try.
            reviewService.TimesSeen.Value = reviewService.ReviewConfig.MaxTimesSeen;
            Trigger();
        }

        void Trigger()
        {
            // Both flags have to be set first, since the popup refuses to open without them.
            reviewService.DisplayReview.Value = true;
            reviewService.HasReviewed.Value = false;
            reviewService.DisplayReviewApplicationPopup();
        }
    }

    DateTime Now => _runtime.TimeProvider.GetUtcNow().UtcDateTime;

    /// <summary>
    /// Calling this counts a win, but only while few enough rows remain; before that the streak
    /// doesn't grow. With a WinStreak of 3, the first two counted calls give false, the third gives
    /// true and starts again from zero.
    /// </summary>
    bool IsWinStreak()
    {
        if (_remainingReviewTriggers.Count > ReviewConfig.ReviewTriggerAllowance || ++_winStreak < ReviewConfig.WinStreak)
            return false;
        _winStreak = 0;
        return true;
    }

    /// <summary>
    /// Puts the number of questions and the last occasion into each event, followed by whatever the
    /// caller adds.
    /// </summary>
    void Send(string eventName, params JProperty[] more) => _analyticsService.SendEvent(eventName, new JObject(
        [new JProperty("review_viewed_amount", TimesSeen.Value), new JProperty("review_trigger", $"{_reviewTrigger}"), .. more]));
}
