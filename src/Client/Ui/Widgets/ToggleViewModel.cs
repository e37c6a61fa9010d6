using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>Shows a toggle with its name.</summary>
public sealed class ToggleViewModel : ModelView<ToggleModel>
{
    public required Toggle Toggle { get; init; }

    public Label? LabelText { get; init; }

    /// <summary>The part that changes its colour with the state.</summary>
    public Graphic? Coloured { get; init; }

    public SKColor UnselectedColour { get; init; } = SKColors.White;

    public SKColor SelectedColour { get; init; } = SKColors.White;

    /// <summary>A name, and a switch at its right.</summary>
    public static ToggleViewModel Switch()
    {
        var label = Plain("", Letters.Condensed(38)).Grow();
        return Controls.SideBySide(24).Tall(84).Children(label, Controls.Switch().Out(out var toggle))
            .With(new ToggleViewModel { Toggle = toggle, LabelText = label });
    }

    /// <summary>One of a few things to choose from: the chosen one is chalk.</summary>
    public static ToggleViewModel Choice(ToggleGroup? group = null)
    {
        var label = Plain("", Letters.Bold(38), TextAlign.Centre).Fill(new Insets(16, 0));
        var box = new Box { Colour = Palette.Ink, Radius = 24 };
        var toggle = new Toggle { Group = group };
        toggle.Shown += isOn => label.Colour = isOn ? Palette.Ink : Palette.Quiet;
        label.Colour = Palette.Quiet;
        return toggle.And(box).And(new ButtonAudio()).Children(label)
            .With(new ToggleViewModel
            {
                Toggle = toggle, LabelText = label, Coloured = box, UnselectedColour = Palette.Ink, SelectedColour = Palette.Chalk,
            });
    }

    protected override void Awake() => Toggle.Changed += isOn => Model?.OnValueChanged?.Invoke(isOn);

    protected override void Show(ToggleModel model)
    {
        if (model.Label != null)
            LabelText?.Text = model.Label;
        Toggle.Interactable = true;
        Follow(model.Interactable, interactable => Toggle.Interactable = interactable);
        Follow(model.Value, Toggle.SetWithoutNotify);
    }

    protected override void OnEnable()
    {
        Toggle.Shown += Colour;
        Colour(Toggle.IsOn);
    }

    protected override void OnDisable() => Toggle.Shown -= Colour;

    void Colour(bool isOn) => Coloured?.Colour = isOn ? SelectedColour : UnselectedColour;
}

public class ToggleContainerViewModel : BaseContainerViewModel<ToggleViewModel, ToggleContainerModel, ToggleModel>;

public class ToggleGroupViewModel : BaseContainerViewModel<ToggleViewModel, ToggleGroupModel, ToggleModel>;
