/*
 * Carries a toggle's state both ways: the player's switching goes to the model's callback, and the
 * model's observables set the toggle. Show binds each model, while the colour follows the toggle
 * itself and only between OnEnable and OnDisable.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>Shows a toggle with its name.</summary>
public sealed class ToggleViewModel : ModelView<ToggleModel>
{
    public required Toggle Toggle { get; init; }

    public Label? LabelText { get; init; }

    public Label? CostText { get; init; }

    /// <summary>The part that changes its colour with the state.</summary>
    public Graphic? Coloured { get; init; }

    public SKColor UnselectedColour { get; init; } = SKColors.White;

    public SKColor SelectedColour { get; init; } = SKColors.White;

    /// <summary>
    /// Model is read at each change, so this one subscription serves whichever model is there by
    /// then.
    /// </summary>
    protected override void Awake() => Toggle.Changed += isOn => Model?.OnValueChanged?.Invoke(isOn);

    protected override void Show(ToggleModel model)
    {
        // A null label keeps the text already there, whereas a null cost empties its text.
        if (model.Label != null)
            LabelText?.Text = model.Label;
        CostText?.Text = model.Cost ?? "";
        // Otherwise a model without Interactable would keep the previous model's state.
        Toggle.Interactable = true;
        Follow(model.Interactable, interactable => Toggle.Interactable = interactable);
        Follow(model.Value, Toggle.SetWithoutNotify);
    }

    protected override void OnEnable()
    {
        Toggle.Shown += Colour;
        // Catches up with changes made while Colour was not subscribed.
        Colour(Toggle.IsOn);
    }

    protected override void OnDisable() => Toggle.Shown -= Colour;

    void Colour(bool isOn) => Coloured?.Colour = isOn ? SelectedColour : UnselectedColour;
}

public class ToggleContainerViewModel : BaseContainerViewModel<ToggleViewModel, ToggleContainerModel, ToggleModel>;

public class ToggleGroupViewModel : BaseContainerViewModel<ToggleViewModel, ToggleGroupModel, ToggleModel>;
