namespace Fieldmark.Engine.Text;

/// <summary>How a character behaves where a line may end.</summary>
enum LineClass : byte
{
    Letter, Ideograph, Space, ZeroWidthSpace, Joiner, Glue, After, Hyphen, NoStart, Before, Leader, CloseSign, CloseBracket, Exclamation,
    Separator, Slash, Open, Quote, Dash, Number, Prefix, Postfix, Mark, EmojiJoiner, Flag, EmojiBase, EmojiModifier, Jamo,
}
