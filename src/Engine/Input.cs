using SkiaSharp;

namespace Fieldmark.Engine;

/// <summary>Where the window hands in what the player does; the scenes are told in the next frame.</summary>
public sealed class Input(Stage stage)
{
    /// <summary>A finger or the mouse, in pixels of the window. The mouse is pointer 0.</summary>
    public void Move(int pointer, SKPoint pixels) => Position = stage.FromWindow(pixels);

    public void Press(int pointer, SKPoint pixels) => Move(pointer, pixels);

    public void Release(int pointer, SKPoint pixels) => Move(pointer, pixels);

    /// <summary>Turns of the wheel, or fingers on a touch pad.</summary>
    public void Scroll(SKPoint pixels, float x, float y) { }

    /// <summary>A key by its name, such as "Escape" or "F12".</summary>
    public void Key(string name, bool down, bool repeated = false) { }

    /// <summary>Text typed into whatever has the focus.</summary>
    public void Text(string text) { }

    /// <summary>Where the pointer was last seen, in units of the stage.</summary>
    public SKPoint Position { get; private set; }
}
