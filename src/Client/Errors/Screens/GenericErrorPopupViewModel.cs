/*
 * Puts an error's title and description into the popup's labels and passes a press of its button
 * on to the current model.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Errors.Screens;

/// <summary>Says why something was not done.</summary>
public sealed class GenericErrorPopupViewModel : Component, IViewModel<GenericErrorPopupModel>
{
    GenericErrorPopupModel? _model;

    public required Label Title { get; init; }

    public required Label Description { get; init; }

    public required Button DismissButton { get; init; }

    public GenericErrorPopupModel Model
    {
        set
        {
            _model = value;
            Title.LocText = value.ErrorPopupInfo.Title;
            Description.LocText = value.ErrorPopupInfo.Description;
        }
    }

    /// <summary>
    /// The model is read at the press, so a replaced model gets it, and without one nothing
    /// happens.
    /// </summary>
    protected override void Awake() => DismissButton.Clicked += () => _model?.OnDismissPressed();
}
