namespace Fieldmark.Client.Core.Tables;

/// <summary>Which of the four looks a card has: 0 for the plain one, more for the rarer prints of the same card.</summary>
public static class CardToParallelsIndex
{
    public static int GetParallelsIndex(string? variantType, string? variantCode) => (variantType, variantCode) switch
    {
        ("parallel", "1") => 3,
        ("parallel", "5") => 2,
        ("parallel", "25") => 1,
        _ => 0,
    };
}
