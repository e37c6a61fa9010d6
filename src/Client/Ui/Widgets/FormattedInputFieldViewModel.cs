using System.Globalization;
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>A field that shows its value in words of its own while nobody types, such as a price with its currency.</summary>
public sealed class FormattedInputFieldViewModel : ModelView<FormattedInputFieldModel>
{
    /// <summary>Takes the place of the typed text while nobody types.</summary>
    readonly Label _displayText;

    public FormattedInputFieldViewModel(ContentType type = ContentType.Standard, TextStyle? style = null)
    {
        InputField = Field(null, type, style);
        _displayText = Plain("", style ?? Letters.Condensed(40));
        (_displayText.Wrap, _displayText.SmallestScale) = (false, 0.6f);
        InputField.Label.Object.Parent!.Children(_displayText);
        this.Children(InputField);
        InputField.Changed += text => Model?.OnInputChanged?.Invoke(text);
        InputField.Ended += _ => InputField.SetWithoutNotify(Model?.InputFieldValue ?? "");
    }

    public TextField InputField { get; }

    public SKColor Colour
    {
        set => _displayText.Colour = InputField.Label.Colour = value;
    }

    /// <summary>With {0} for the value.</summary>
    public string DisplayTextFormatString { get; set; } = "{0}";

    protected override void Show(FormattedInputFieldModel model)
    {
        _displayText.Text = Format(model.InputFieldValue);
        if (!InputField.IsEditing)
            InputField.SetWithoutNotify(model.InputFieldValue);
        InputField.Interactable = model.Interactable;
        if (model.ContentType is { } type)
            InputField.ContentType = type;
    }

    // Either the value as it is shown or as it is typed, never both.
    protected override void LateUpdate() => (_displayText.Enabled, InputField.Label.Enabled) = (!InputField.IsEditing, InputField.IsEditing);

    string Format(string value)
    {
        try
        {
            return string.Format(CultureInfo.InvariantCulture, DisplayTextFormatString, value);
        }
        catch (FormatException)
        {
            return value;
        }
    }
}
