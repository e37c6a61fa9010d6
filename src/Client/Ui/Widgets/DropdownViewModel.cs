using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>Lets the player choose one of several.</summary>
public sealed class DropdownViewModel : ModelView<DropdownModel>
{
    readonly Label _labelText = Plain("", Letters.Condensed(34, Palette.Quiet));
    readonly bool _isFilter;

    /// <param name="isFilter">It has its name above it. The first choice lets everything through, and any other one stands out.</param>
    public DropdownViewModel(bool isFilter = false)
    {
        _isFilter = isFilter;
        if (isFilter)
            this.And(new Column { Spacing = 4 }).Tall(138).Children(_labelText.Tall(42), Dropdown.Tall(92));
        else
            this.Children(Dropdown);
        Dropdown.IsHighlighted = !isFilter;
        Dropdown.Changed += index =>
        {
            Highlight(index);
            Model?.OnValueChanged?.Invoke(index);
        };
    }

    public Dropdown Dropdown { get; } = new();

    protected override void Show(DropdownModel model)
    {
        _labelText.Text = model.Label ?? "";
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
        if (_isFilter)
            Dropdown.IsHighlighted = index > 0;
    }
}

public class DropdownContainerViewModel : BaseContainerViewModel<DropdownViewModel, DropdownContainerModel, DropdownModel>;
