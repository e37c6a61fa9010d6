using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Errors;

namespace Fieldmark.Game.Frontend.Codes;

/// <summary>A field for a promotional code, and below it what was wrong with the last one.</summary>
public sealed class RedeemPopupViewModel : ModelView<RedeemPopupModel>
{
    public required Button RedeemButton { get; init; }

    public required TextField CodeInput { get; init; }

    public required Box CodeFrame { get; init; }

    public required Label ErrorText { get; init; }

    public required Row ErrorRow { get; init; }

    public required ErrorCodeMapping ErrorCodeMapping { get; init; }

    protected override void Awake()
    {
        RedeemButton.Clicked += () => Model?.OnRedeemButtonClicked?.Invoke();
        CodeInput.Ended += code => Model?.OnCodeEditSubmitted?.Invoke(code);
        CodeInput.Confirmed += RedeemButton.Click;
    }

    protected override void Show(RedeemPopupModel model)
    {
        var isRefused = model.ErrorCode.Length > 0;
        ErrorText.LocText = isRefused ? ErrorCodeMapping.GetErrorInfoForErrorCode(model.ErrorCode).Description : default(LocTextData);
        // Its place is kept, so that the button doesn't move under the pointer.
        foreach (var part in ErrorRow.Object.Children)
            part.Active = isRefused;
        CodeFrame.Edge = isRefused ? 8 : 0;
        RedeemButton.Interactable = !model.IsBusy;
    }
}
