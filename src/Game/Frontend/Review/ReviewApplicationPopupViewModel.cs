/*
 * Passes clicks on the three buttons to the callbacks of the current model, and fits the third
 * button's text to whether the question will return.
 */
using Fieldmark.Game.Mvvm;

namespace Fieldmark.Game.Frontend.Review;

/// <summary>A question with three answers.</summary>
public sealed class ReviewApplicationPopupViewModel : ModelView<ReviewApplicationPopupModel>
{
    public required Button YesRateButton { get; init; }

    public required Button NoRateButton { get; init; }

    public required Button AskAgainButton { get; init; }

    protected override void Awake()
    {
        YesRateButton.Clicked += () => Model?.OnYesRatePressed();
        NoRateButton.Clicked += () => Model?.OnNoRatePressed();
        AskAgainButton.Clicked += () => Model?.OnAskLaterPressed();
    }

    /// <summary>
    /// Only the text changes: under either wording the button calls the same OnAskLaterPressed.
    /// </summary>
    protected override void Show(ReviewApplicationPopupModel model) => AskAgainButton.Label().LocText = model.NeverAskAgain ? "review.never" : "review.later";
}
