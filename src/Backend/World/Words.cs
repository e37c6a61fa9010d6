namespace Fieldmark.Backend.World;

/// <summary>A text of the backend in the languages that the game is complete in.</summary>
public sealed record Words(string English, string German)
{
    /// <summary>The text for a client that asks for a language such as "de-AT"; English for all others.</summary>
    public string In(string? language) => Spoken(language) == "de" ? German : English;

    /// <summary>The language, "en" or "de", in which somebody who asks for this one is answered.</summary>
    public static string Spoken(string? language) => language?.StartsWith("de", StringComparison.OrdinalIgnoreCase) == true ? "de" : "en";
}
