using System.Text;

namespace Fieldmark.Engine.Text;

/// <summary>Looks up how characters behave in bidirectional text and at the end of lines.</summary>
static partial class CharacterClasses
{
    public static (LineClass Line, BidiClass Bidi) Of(Rune character)
    {
        var ranges = Ranges;
        int low = 0, high = ranges.Length - 1;
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            if (ranges[middle] >> 11 <= character.Value)
                low = middle;
            else
                high = middle - 1;
        }
        return ((LineClass)(ranges[low] >> 4 & 0x7F), (BidiClass)(ranges[low] & 0xF));
    }
}
