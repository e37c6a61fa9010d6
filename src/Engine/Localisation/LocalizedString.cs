namespace Fieldmark.Engine.Localisation;

/// <summary>One of the game's texts, known by its key. What it says follows the selected language.</summary>
public readonly record struct LocalizedString(string? Key)
{
    public bool IsEmpty => string.IsNullOrEmpty(Key);

    public static implicit operator LocalizedString(string? key) => new(key);

    public override string ToString() => Key ?? "";
}
