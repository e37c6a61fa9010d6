/*
 * Builds the popup that asks for a review, with buttons for yes, no and later. BuildView lays it
 * out and hands the three buttons to the view model, which hooks up their clicks. Build adds the
 * loader that supplies the answers' actions, while the test scene shows the view without it.
 */
using Fieldmark.Game.Platform.Review;
using Fieldmark.Game.Ui;

namespace Fieldmark.Game.Frontend.Review;

/// <summary>Asks players what they think of the game.</summary>
static class ReviewApplicationPopup
{
    public const string Name = "ReviewApplicationPopup", Route = ReviewService.Route;

    public static SceneObject Build()
    {
        var view = BuildView();
        // The loader must get the very view that stands in the scene, or its model would go to one
        // that nobody sees.
        return new SceneObject(Name, view).And(new ReviewApplicationPopupLocationLoader { ViewModel = view });
    }

    static ReviewApplicationPopupViewModel BuildView()
    {
        var popup = Popup("review.title",
            Text("review.text", Letters.Condensed(44, Palette.Quiet)),
            Gap(),
            Button("review.yes").Tall(124).Out(out var yes),
            new Row { Spacing = 16 }.Tall(112).Children(
                Button("review.no", ButtonLook.RaisedOnPanel, 38).Wide(412).Out(out var no),
                Button("review.later", ButtonLook.RaisedOnPanel, 38).Wide(412).Out(out var later)));
        // One of the three is the answer.
        popup.CloseButton.Hidden();
        return popup.With(new ReviewApplicationPopupViewModel { YesRateButton = yes, NoRateButton = no, AskAgainButton = later });
    }

    [TestScene("review-popup")]
    static SceneObject Try() => new("Scene", App.Start.StartFrame.Try(), new BlurBehind(), BuildView());
}
