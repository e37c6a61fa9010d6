/*
 * Ties the code popup to its route: Build joins the view with the loader that redeems, while the
 * two test scenes set a model directly, one empty and one refused.
 */
namespace Fieldmark.Game.Frontend.Codes;

/// <summary>Where the player types a promotional code.</summary>
static class RedeemPopup
{
    public const string Name = "RedeemPopup", Route = "/frontend/redeem-code";

    public static SceneObject Build() => new RedeemPopupLocationLoader { ViewModel = new() }.AsScene(Name);

    [TestScene("redeem-code")]
    static SceneObject Try() => Page(new BlurBehind(), new RedeemPopupViewModel { Model = new("") });

    [TestScene("redeem-code-refused")]
    static SceneObject TryRefused() => Page(new BlurBehind(), new RedeemPopupViewModel { Model = new("code_used") });
}
