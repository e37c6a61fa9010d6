/*
 * Takes a promotional code and shows why the last one was refused. The constructor wires field and
 * button to the model's callbacks; Show then sets the message, the frame and the button from the
 * error code and the busy flag.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Frontend.Codes;

/// <summary>A field for a promotional code, and below it what was wrong with the last one.</summary>
public sealed class RedeemPopupViewModel : ModelView<RedeemPopupModel>
{
    readonly Button _redeemButton = Button("codes.redeem", textSize: 52);
    readonly Label _errorText = Text("", Letters.Bold(40, Palette.Error));
    readonly Row _errorRow;
    readonly Box _codeFrame;

    public RedeemPopupViewModel()
    {
        var codeInput = Field("codes.hint", style: Letters.Figures(72, Palette.Ink));
        codeInput.Placeholder!.Get<Label>()!.Style = Letters.Condensed(48, Pieces.QuietOnChalk);
        _codeFrame = codeInput.Object.Get<Box>()!;
        (_codeFrame.Colour, _codeFrame.EdgeColour) = (Palette.Chalk, Palette.Error);
        _errorRow = SideBySide(16, Icon("warning", 40, Palette.Error), _errorText.Grow());
        this.Children(Popup("codes.title",
            Text("codes.label", Letters.Condensed(36, Palette.Quiet)).Tall(42), codeInput.Tall(132), _errorRow.Tall(96),
            _redeemButton.Tall(132)).Closable());
        // The callbacks are looked up at each click or edit, so they come from the newest model.
        _redeemButton.Clicked += () => Model?.OnRedeemButtonClicked?.Invoke();
        // The loader redeems the last code handed over here, so this has to happen before the
        // button's click is handled.
        codeInput.Ended += code => Model?.OnCodeEditSubmitted?.Invoke(code);
        // Confirming in the field takes the same path as pressing the button.
        codeInput.Confirmed += _redeemButton.Click;
    }

    protected override void Show(RedeemPopupModel model)
    {
        // An empty code means nothing was refused; handing over a new code empties it and so
        // clears the message.
        var isRefused = model.ErrorCode.Length > 0;
        _errorText.LocText = isRefused
            ? ErrorOptions.ErrorCodeMapping.GetErrorInfoForErrorCode(model.ErrorCode).Description
            : default(LocTextData);
        // Its place is kept, so that the button doesn't move under the pointer.
        foreach (var part in _errorRow.Object.Children)
            part.Active = isRefused;
        // The coloured edge has a width only after a refusal; at 0 it doesn't show.
        _codeFrame.Edge = isRefused ? 8 : 0;
        _redeemButton.Interactable = !model.IsBusy;
    }
}
