namespace Fieldmark.Engine.Text;

/// <summary>Helps to put what other people wrote into texts with markup.</summary>
public static class MarkupExtensions
{
    /// <summary>
    /// Makes sure that nothing in this is taken for a tag. It looks the same: an invisible character follows each "&lt;".
    /// </summary>
    public static string EscapeMarkup(this string text) => text.Replace("<", "<\u2060");
}
