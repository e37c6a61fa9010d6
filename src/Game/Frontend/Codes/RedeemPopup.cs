using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui;

namespace Fieldmark.Game.Frontend.Codes;

/// <summary>Where the player types a promotional code.</summary>
static class RedeemPopup
{
    public const string Name = "RedeemPopup", Route = "/frontend/redeem-code";

    public static SceneObject Build()
    {
        var view = BuildView();
        return new SceneObject(Name, view).And(new RedeemPopupLocationLoader { ViewModel = view });
    }

    static RedeemPopupViewModel BuildView()
    {
        var field = Field("codes.hint", style: Letters.Figures(72, Palette.Ink));
        field.Placeholder!.Get<Label>()!.Style = Letters.Condensed(48, Pieces.QuietOnChalk);
        var frame = field.Object.Get<Box>()!;
        (frame.Colour, frame.EdgeColour) = (Palette.Chalk, Palette.Error);
        var popup = Popup("codes.title",
            Text("codes.label", Letters.Condensed(36, Palette.Quiet)).Tall(42),
            field.Tall(132),
            SideBySide(16, Icon("warning", 40, Palette.Error), Text("", Letters.Bold(40, Palette.Error)).Out(out var error).Grow())
                .Tall(96).Out(out var errorRow),
            Button("codes.redeem", textSize: 52).Tall(132).Out(out var redeem));
        popup.CloseButton.And(new NavigationButton());
        return popup.With(new RedeemPopupViewModel
        {
            RedeemButton = redeem, CodeInput = field, CodeFrame = frame, ErrorText = error, ErrorRow = errorRow,
            ErrorCodeMapping = ErrorOptions.ErrorCodeMapping,
        });
    }

    [TestScene("redeem-code")]
    static SceneObject Try() => Try(new("", IsBusy: false));

    [TestScene("redeem-code-refused")]
    static SceneObject TryRefused() => Try(new("code_used"));

    static SceneObject Try(RedeemPopupModel model)
    {
        var view = BuildView();
        view.Model = model;
        return Page(new BlurBehind(), view);
    }
}
