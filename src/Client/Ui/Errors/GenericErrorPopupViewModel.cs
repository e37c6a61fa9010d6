/*
 * Builds the notice once with empty words, and fills its two labels anew for each model.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Errors;

/// <summary>Says why something was not done.</summary>
public sealed class GenericErrorPopupViewModel : ModelView<GenericErrorPopupModel>
{
    readonly Label _title, _description;

    public GenericErrorPopupViewModel()
    {
        // The description is the first label found in the popup's content, so a label placed
        // before it would get the text instead.
        this.Children(Notice("", "", "common.ok", out var ok).Out(out var popup));
        (_title, _description) = (popup.Title, popup.Content.Object.FindAll<Label>().First());
        DismissButton = ok;
        ok.Clicked += () => Model?.OnDismissPressed();
    }

    public Button DismissButton { get; }

    protected override void Show(GenericErrorPopupModel model) =>
        (_title.LocText, _description.LocText) = (model.ErrorPopupInfo.Title, model.ErrorPopupInfo.Description);
}
