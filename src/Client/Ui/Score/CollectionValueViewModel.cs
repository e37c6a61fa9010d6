/*
 * Builds a fixed-size panel with a sparkle and a number once, then lets each model decide whether
 * it is seen, whether it can be pressed and which score it shows.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Score;

/// <summary>Shows the score of the collection beside its sparkle. It can be pressed only when that leads somewhere.</summary>
public sealed class CollectionValueViewModel : ModelView<CollectionValueModel>
{
    readonly Button _button = new();
    readonly Label _collectionValueText = Plain("", Letters.Figures(48));

    public CollectionValueViewModel()
    {
        _collectionValueText.Wrap = false;
        // Looks up the callback at the press, so the handler hooked once here follows later
        // models.
        _button.Clicked += () => Model?.OnPressed?.Invoke();
        this.And(Panel(24)).And(_button).And(new ButtonAudio()).And(new PressLook()).Sized(186, 88).Children(
            new Row { Spacing = 8, Padding = new Insets(12, 0), Alignment = new Vector2(0.5f) }.Children(
                Icon("sparkle", 44, Palette.Lamp), _collectionValueText));
    }

    protected override void Show(CollectionValueModel model)
    {
        Object.Active = model.IsVisible;
        // A model without OnPressed leaves a plain display that does not react.
        _button.Interactable = model.OnPressed != null;
        _collectionValueText.Text = Counts.InThousands(model.CollectionScoreValue);
    }
}
