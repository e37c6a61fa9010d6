/*
 * Supplies the review popup with one model, whose three callbacks carry out the player's answer.
 * Yes and no both go through Answer, which records the rating and closes the popup, before the
 * store page or a help conversation opens. Later records only that the question was seen, and
 * closes the popup.
 */
using System.Reactive.Linq;
using Fieldmark.Game.Navigation;
using Fieldmark.Game.Navigation.Loaders;
using Fieldmark.Game.Platform;
using Fieldmark.Game.Platform.Review;
using Fieldmark.Game.Store;

namespace Fieldmark.Game.Frontend.Review;

/// <summary>Leads happy players to the page of the game, and others to people who help.</summary>
public sealed class ReviewApplicationPopupLocationLoader : BaseScreenLocationLoader<ReviewApplicationPopupViewModel, ReviewApplicationPopupModel>
{
    IReviewService _review = null!;
    IHelpdeskService? _helpdesk;
    IStoreService? _store;

    void Initialise(IReviewService review, IHelpdeskService? helpdesk, IStoreService? store) => (_review, _helpdesk, _store) = (review, helpdesk, store);

    protected override Task<IObservable<ReviewApplicationPopupModel>?> CreateModel(Parameters? parameters)
    {
        if (parameters == null)
            throw new InvalidParamsClientException(this);
        // Worked out once, when the model is made. With three review settings it is true when
        // TimesSeen is 2, and the last button then reads as never instead of later.
        return Task.FromResult<IObservable<ReviewApplicationPopupModel>?>(Observable.Return(new ReviewApplicationPopupModel(
            _review.TimesSeen.Value == _review.ReviewConfig.ReviewConfigSettings.Length - 1,
            () =>
            {
                Answer(ReviewRating.Positive);
                // Without a store, or with a null or empty address, no page opens, but the answer
                // is already recorded.
                if (_store?.GetMarketplaceUrl(Runtime.Device.Platform) is { Length: > 0 } url)
                    Runtime.Device.OpenUrl(url);
            },
            () =>
            {
                Answer(ReviewRating.Negative);
                _helpdesk?.ShowConversation(_review.ConstructHelpshiftIssueFields());
            },
            () =>
            {
                _review.UpdateConfigSeen();
                NavigationService.Back();
            })));
    }

    /// <summary>
    /// Records first and then goes back, so the answer is stored before the popup is left.
    /// </summary>
    void Answer(ReviewRating rating)
    {
        _review.UpdateConfigResponded(rating);
        NavigationService.Back();
    }
}
