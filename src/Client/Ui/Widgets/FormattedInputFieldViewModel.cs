using System.Globalization;
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>A field that shows its value in words of its own while nobody types, such as a price with its currency.</summary>
public sealed class FormattedInputFieldViewModel : ModelView<FormattedInputFieldModel>
{
    public required TextField InputField { get; init; }

    /// <summary>Lies over the field while nobody types.</summary>
    public required Label DisplayText { get; init; }

    /// <summary>With {0} for the value.</summary>
    public string DisplayTextFormatString { get; set; } = "{0}";

    public static FormattedInputFieldViewModel Build(ContentType type = ContentType.Standard, TextStyle? style = null)
    {
        var field = Field(null, type, style);
        var display = Plain("", style ?? Letters.Condensed(40)).Fill(new Insets(28, 0));
        return field.Children(display).With(new FormattedInputFieldViewModel { InputField = field, DisplayText = display });
    }

    protected override void Awake() => InputField.Ended += text => Model?.OnInputChanged?.Invoke(text);

    protected override void Show(FormattedInputFieldModel model)
    {
        DisplayText.Text = Format(model.InputFieldValue);
        InputField.SetWithoutNotify(model.InputFieldValue);
        InputField.Interactable = model.Interactable;
        if (model.ContentType is { } type)
            InputField.ContentType = type;
    }

    // Either the value as it is shown or as it is typed, never both.
    protected override void LateUpdate() => (DisplayText.Enabled, InputField.Label.Enabled) = (!InputField.IsEditing, InputField.IsEditing);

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
