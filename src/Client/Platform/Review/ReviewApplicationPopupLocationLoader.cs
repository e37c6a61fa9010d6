/*
 * Fills the review popup with its model and gives each of the three buttons its consequence. Each
 * answer is first recorded in the review service, then the popup closes, and only then does the
 * player go on to the rating page or the help desk.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState.Services;
using Fieldmark.Client.PlayerState.Store;

namespace Fieldmark.Client.Platform.Review;

/// <summary>Leads happy players to the page where the game is rated, and unhappy ones to the help desk.</summary>
public sealed class ReviewApplicationPopupLocationLoader
    : BaseScreenLocationLoader<ReviewApplicationPopupViewModel, ReviewApplicationPopupModel>
{
    IReviewService _reviewService = null!;
    IHelpdeskService _helpdeskService = null!;
    IStoreService _storeService = null!;

    void Initialise(IReviewService reviewService, IHelpdeskService helpdeskService, IStoreService storeService) =>
        (_reviewService, _helpdeskService, _storeService) = (reviewService, helpdeskService, storeService);

    /// <summary>
    /// Missing parameters count as an error even though nothing is read from them.
    /// </summary>
    protected override Task<IObservable<ReviewApplicationPopupModel>?> CreateModel(Parameters? parameters) => parameters == null
        ? throw new InvalidParamsClientException(this)
        : AtOnce(new ReviewApplicationPopupModel(
            _reviewService.TimesSeen.Value == _reviewService.ReviewConfig.ReviewConfigSettings.Length - 1,
            () =>
            {
                _reviewService.UpdateConfigResponded(ReviewRating.Positive);
                Close();
                // Without a page the good answer is still recorded, and the popup just closes.
                if (_storeService.GetMarketplaceUrl() is { } page)
                    Runtime.Device.OpenUrl(page);
            },
            () =>
            {
                _reviewService.UpdateConfigResponded(ReviewRating.Negative);
                Close();
                _helpdeskService.ShowConversation(_reviewService.ConstructHelpshiftIssueFields());
            },
            () =>
            {
                // Starts the waiting time before the next question, or ends the matter for good
                // once the limit of questions is reached.
                _reviewService.UpdateConfigSeen();
                Close();
            })
        { HasPage = _storeService.GetMarketplaceUrl() != null });
}
