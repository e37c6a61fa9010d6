/*
 * Names the error popup and builds its scene from a location loader with a new view model, for
 * ErrorsModule to register under the route. The test scene shows the same view with fixed words
 * and a button that does nothing.
 */
using Fieldmark.Client.Errors;

namespace Fieldmark.Client.Ui.Errors;

/// <summary>A popup with a sentence and a button.</summary>
static class GenericErrorPopup
{
    public const string Name = "GenericErrorPopup", Route = ErrorPopupMapping.Route;

    public static SceneObject Build() =>
        new GenericErrorPopupLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name);

    [TestScene("error-popup")]
    static SceneObject Show() => new("Scene", Page(Text("errors.fallback.title", Letters.Dela(84)).At(32, 40, 1000, 200)),
        new GenericErrorPopupViewModel
        {
            Model = new(
                new ErrorPopup("last_copy_in_deck", "errors.last_copy_in_deck.title", "errors.last_copy_in_deck.description", Route),
                static () => { }),
        });
}
