namespace Fieldmark.Engine.Text;

/// <summary>How a character takes part in the order of mixed left-to-right and right-to-left text.</summary>
enum BidiClass : byte
{
    Left, Right, Arabic, Number, ArabicNumber, NumberSign, NumberEnd, NumberSeparator, Mark, Invisible, Space, Neutral,
}
