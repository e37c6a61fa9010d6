/*
 * Builds an offer's popup as a scene whose loader supplies the model, and a test scene that sets a
 * sample pack's text directly.
 */
namespace Fieldmark.Game.Store.Details;

/// <summary>The popup behind the info button of an offer.</summary>
static class StoreItemPopup
{
    public const string Name = "StoreItemPopup";

    public static SceneObject Build() => new StoreItemPopupLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene(Name);

    [TestScene("store-details")]
    static SceneObject Try() =>
        StoreExamples.OverPage(new StoreItemPopupViewModel { Model = new(StoreExamples.Pack.Name, StoreExamples.Pack.AdditionalText) });
}
