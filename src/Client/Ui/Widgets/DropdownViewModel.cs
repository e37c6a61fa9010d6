using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>Shows a dropdown with its name.</summary>
public sealed class DropdownViewModel : ModelView<DropdownModel>
{
    public required Dropdown Dropdown { get; init; }

    public Label? LabelText { get; init; }

    /// <summary>The first choice lets everything through, and any other one stands out.</summary>
    public bool IsFilter { get; init; }

    /// <summary>A field with its name above it.</summary>
    public static DropdownViewModel Build(bool isFilter = false)
    {
        var (label, dropdown) = (Plain("", Letters.Condensed(34, Palette.Quiet)), Controls.Dropdown());
        return new Column { Spacing = 4 }.Tall(138).Children(label.Tall(42), dropdown.Tall(92))
            .With(new DropdownViewModel { Dropdown = dropdown, LabelText = label, IsFilter = isFilter });
    }

    protected override void Awake() => Dropdown.Changed += index =>
    {
        Highlight(index);
        Model?.OnValueChanged?.Invoke(index);
    };

    protected override void Show(DropdownModel model)
    {
        LabelText?.Text = model.Label ?? "";
        // News that changes nothing in an open list must not take it from under the player's hand.
        if (!Dropdown.Options.SequenceEqual(model.OptionDataList))
            Dropdown.Close();
        Dropdown.Options = model.OptionDataList;
        Follow(model.Value, index =>
        {
            Dropdown.SetWithoutNotify(index);
            Highlight(index);
        });
    }

    void Highlight(int index)
    {
        if (IsFilter)
            Dropdown.IsHighlighted = index > 0;
    }
}

public class DropdownContainerViewModel : BaseContainerViewModel<DropdownViewModel, DropdownContainerModel, DropdownModel>;
