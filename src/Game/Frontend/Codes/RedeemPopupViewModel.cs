using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Errors;

namespace Fieldmark.Game.Frontend.Codes;

/// <summary>A field for a promotional code. Its heading says what was wrong with the last one.</summary>
public sealed class RedeemPopupViewModel : ModelView<RedeemPopupModel>
{
    public required Button RedeemButton { get; init; }

    public required TextField CodeInput { get; init; }

    public required Label ErrorText { get; init; }

    public required ErrorCodeMapping ErrorCodeMapping { get; init; }

    public static RedeemPopupViewModel Build()
    {
        return new Column { Spacing = 12 }.Children(
            Text("settings.code", Letters.Condensed(38)).Out(out var heading),
            new Row { Spacing = 20 }.Tall(104).Children(
                new SceneObject("Code", Field("settings.codeHint").Out(out var code).Fill(new Insets(0, 0, 0, 4))).Wide(560),
                Button("settings.redeem", ButtonLook.Lamp, 38).Out(out var redeem).Wide(260)))
            .With(new RedeemPopupViewModel
            {
                RedeemButton = redeem, CodeInput = code, ErrorText = heading, ErrorCodeMapping = ErrorOptions.ErrorCodeMapping,
            });
    }

    protected override void Awake()
    {
        RedeemButton.Clicked += () => Model?.OnRedeemButtonClicked?.Invoke();
        CodeInput.Ended += code => Model?.OnCodeEditSubmitted?.Invoke(code);
        CodeInput.Confirmed += RedeemButton.Click;
    }

    protected override void Show(RedeemPopupModel model)
    {
        var isRefused = model.ErrorCode.Length > 0;
        ErrorText.LocText = isRefused ? ErrorCodeMapping.GetErrorInfoForErrorCode(model.ErrorCode).Description : "settings.code";
        ErrorText.Colour = isRefused ? Palette.Error : Palette.Quiet;
        RedeemButton.Interactable = !model.IsBusy;
    }
}
