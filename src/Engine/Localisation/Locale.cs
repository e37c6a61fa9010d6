using System.Globalization;

namespace Fieldmark.Engine.Localisation;

/// <summary>A language that the game can speak, known by its code: "en", "de".</summary>
public sealed record Locale(string Code)
{
    /// <summary>How this language writes numbers and dates.</summary>
    public CultureInfo Culture { get; } = CultureInfo.GetCultureInfo(Code);

    /// <summary>The language's name in the language itself.</summary>
    public string NativeName => Culture.NativeName;

    public bool Equals(Locale? other) => Code == other?.Code;

    public override int GetHashCode() => Code.GetHashCode();
}
