using Fieldmark.Client.Ui;

namespace Fieldmark.Game.Store.Details;

/// <summary>The popup behind the info button of an offer.</summary>
static class StoreItemPopup
{
    public const string Name = "StoreItemPopup";

    public static SceneObject Build()
    {
        var view = new StoreItemPopupViewModel();
        return new SceneObject(Name, view).And(new StoreItemPopupLocationLoader { ViewModel = view, NavigateBackOnError = true });
    }

    [TestScene("store-details")]
    static SceneObject Try() =>
        StoreExamples.OverPage(new StoreItemPopupViewModel { Model = new(StoreExamples.Pack.Name, StoreExamples.Pack.AdditionalText) });
}
