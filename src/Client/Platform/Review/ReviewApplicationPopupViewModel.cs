using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Platform.Review;

/// <summary>Asks what the player thinks of the game.</summary>
public sealed class ReviewApplicationPopupViewModel : ModelView<ReviewApplicationPopupModel>
{
    public required Label Sentence { get; init; }

    public required Button YesButton { get; init; }

    public required Button NoButton { get; init; }

    public required Button LaterButton { get; init; }

    protected override void Awake()
    {
        YesButton.Clicked += () => Model?.OnYesRatePressed();
        NoButton.Clicked += () => Model?.OnNoRatePressed();
        LaterButton.Clicked += () => Model?.OnAskLaterPressed();
    }

    protected override void Show(ReviewApplicationPopupModel model)
    {
        Sentence.LocText = model.HasPage ? "review.text" : "review.textWithoutPage";
        YesButton.Label().LocText = model.HasPage ? "review.yes" : "review.yesWithoutPage";
        LaterButton.Label().LocText = model.NeverAskAgain ? "review.never" : "review.later";
    }
}
