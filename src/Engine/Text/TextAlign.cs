namespace Fieldmark.Engine.Text;

/// <summary>Where the lines of a text stand in its width.</summary>
public enum TextAlign
{
    Left, Centre, Right,
}
