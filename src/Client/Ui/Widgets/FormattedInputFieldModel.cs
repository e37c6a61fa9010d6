namespace Fieldmark.Client.Ui.Widgets;

/// <summary>A text that the player can change.</summary>
public sealed class FormattedInputFieldModel(string inputFieldValue = "")
{
    /// <summary>None keeps what the field takes already.</summary>
    public ContentType? ContentType { get; init; }

    public string InputFieldValue { get; init; } = inputFieldValue;

    public bool Interactable { get; init; } = true;

    /// <summary>Told with every letter, so that what follows from the text can be shown while it is typed.</summary>
    public Action<string>? OnInputChanged { get; set; }
}
