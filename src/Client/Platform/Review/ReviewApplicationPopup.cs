/*
 * Builds the review popup as a scene whose loader supplies the model, and two test scenes that
 * show it with a fixed model and buttons that do nothing.
 */
namespace Fieldmark.Client.Platform.Review;

/// <summary>The question what the player thinks of the game.</summary>
static class ReviewApplicationPopup
{
    public const string Name = "ReviewApplicationPopup";

    public static SceneObject Build() =>
        new ReviewApplicationPopupLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name);

    [TestScene("review")]
    static SceneObject Show() => Show(false);

    [TestScene("review-last")]
    static SceneObject ShowLast() => Show(true);

    /// <summary>
    /// One flag drives both choices, so the two test scenes together cover both sentences and both
    /// labels of the third button.
    /// </summary>
    static SceneObject Show(bool isLast) => new("Scene", new GroundRings(), new BlurBehind(), new ReviewApplicationPopupViewModel
    {
        Model = new(isLast, static () => { }, static () => { }, static () => { }) { HasPage = isLast },
    });
}
