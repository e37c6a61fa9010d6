/*
 * Owns one ImGui context and translates its output for Skia. Press, Scroll, Type and Key queue
 * input through Tell; Paint then runs a frame in which the widgets read that input, and Take
 * copies the draw data into _parts. Draw replays those copies as often as needed, without touching
 * the library. Whatever uses the context holds Gate and makes the context current first, because
 * the current context is shared by the process.
 */
using ImGuiNET;

namespace Fieldmark.Client.Kit.Cheats;

/// <summary>
/// Runs the widgets of the developer menu, and turns what they look like into triangles that the game can draw. The library behind them
/// knows one present menu in the whole process, so only one game at a time may be inside.
/// </summary>
sealed unsafe class CheatPainter : IDisposable
{
    /// <summary>The menu is laid out in a space whose shorter side is 256 of these.</summary>
    public const float Unit = Stage.Width / 256;

    const float TextSize = 10.5f * Unit;

    static readonly Lock Gate = new();

    /// <summary>
    /// Owns its triangles, which Clear must dispose. The clip is in the same space as the corners.
    /// </summary>
    readonly record struct Part(SKVertices Triangles, SKRect Clip);

    readonly List<Part> _parts = [];
    readonly nint _context;
    readonly SKPaint _paint = new();

    public CheatPainter(string font)
    {
        lock (Gate)
        {
            _context = ImGui.CreateContext();
            ImGui.SetCurrentContext(_context);
            var io = ImGui.GetIO();
            // It would write the places of its windows into the present folder.
            io.NativePtr->IniFilename = null;
            // Promises that Take respects each command's vertex offset. That lets a list hold more
            // corners than a 16-bit index can reach.
            io.BackendFlags |= ImGuiBackendFlags.RendererHasVtxOffset;
            io.Fonts.AddFontFromFileTTF(font, TextSize);
            io.Fonts.GetTexDataAsRGBA32(out byte* pixels, out var width, out var height);
            // The pixels belong to the font atlas, so they are copied. The image can be disposed
            // at the end of the constructor because the shader keeps its own hold on it.
            using var letters = SKImage.FromPixelCopy(
                new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)pixels);
            _paint.Shader = letters.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear));
            // Needed in Take, since the library gives places in the atlas as fractions and the
            // shader wants pixels.
            LettersSize = new Vector2(width, height);
            SetStyle();
        }
    }

    /// <summary>Whether a text field is being edited.</summary>
    public bool WantsText { get; private set; }

    Vector2 LettersSize { get; }

    /// <summary>
    /// The position is queued before the button, so that the press lands on the widget under the
    /// finger and not where the pointer was before.
    /// </summary>
    public void Press(Vector2 at, bool isDown) => Tell(io =>
    {
        io.AddMousePosEvent(at.X, at.Y);
        io.AddMouseButtonEvent(0, isDown);
    });

    public void Scroll(Vector2 turns) => Tell(io => io.AddMouseWheelEvent(turns.X, turns.Y));

    public void Type(string text) => Tell(io => io.AddInputCharactersUTF8(text));

    public void Key(string name)
    {
        // Names that aren't listed give null and are ignored.
        ImGuiKey? key = name switch
        {
            "Backspace" => ImGuiKey.Backspace,
            "Delete" => ImGuiKey.Delete,
            "Left" => ImGuiKey.LeftArrow,
            "Right" => ImGuiKey.RightArrow,
            "Home" => ImGuiKey.Home,
            "End" => ImGuiKey.End,
            "Return" => ImGuiKey.Enter,
            _ => null,
        };
        if (key is { } known)
            Tell(io =>
            {
                // Down and up are queued together, so one call is one stroke and no key stays
                // held.
                io.AddKeyEvent(known, true);
                io.AddKeyEvent(known, false);
            });
    }

    /// <summary>Lets the widgets be described anew, which is also when they do what they are for.</summary>
    public void Paint(Vector2 size, float seconds, Vector2 pointer, Action widgets)
    {
        // Gate stays held while the widgets run, so a slow entry also holds up any other painter.
        lock (Gate)
        {
            ImGui.SetCurrentContext(_context);
            var io = ImGui.GetIO();
            io.DisplaySize = size;
            // The library needs a time step above zero; a frame of 0 seconds counts as 0.0001.
            io.DeltaTime = Math.Max(seconds, 1e-4f);
            // Moves the pointer between presses too, which hovering and dragging depend on.
            io.AddMousePosEvent(pointer.X, pointer.Y);
            ImGui.NewFrame();
            ImGui.SetNextWindowPos(Vector2.Zero);
            ImGui.SetNextWindowSize(size);
            ImGui.Begin(
                "Developer menu",
                ImGuiWindowFlags.NoTitleBar | ImGuiWindowFlags.NoResize | ImGuiWindowFlags.NoMove | ImGuiWindowFlags.NoCollapse);
            // Must not throw: End, Render and the release of the context would be skipped.
            // CheatMenu.RenderAll catches for this reason.
            widgets();
            ImGui.End();
            ImGui.Render();
            WantsText = io.WantTextInput;
            // The draw data is the library's own and lasts only until its next frame, so it is
            // copied before Gate is released.
            Take(ImGui.GetDrawData());
            ImGui.SetCurrentContext(0);
        }
    }

    public void Draw(SKCanvas canvas)
    {
        foreach (var (triangles, clip) in _parts)
        {
            // Clips only ever narrow, so each part's clip is undone before the next one.
            canvas.Save();
            canvas.ClipRect(clip);
            // Modulate multiplies a corner's colour with the atlas, which tints the letters.
            canvas.DrawVertices(triangles, SKBlendMode.Modulate, _paint);
            canvas.Restore();
        }
    }

    public void Dispose()
    {
        Clear();
        _paint.Shader?.Dispose();
        _paint.Dispose();
        lock (Gate)
            ImGui.DestroyContext(_context);
    }

    /// <summary>
    /// Leaves no context current afterwards, so it must not be called from within Paint's widgets:
    /// Lock lets the same thread in again, and the rest of the frame would have no context.
    /// </summary>
    void Tell(Action<ImGuiIOPtr> what)
    {
        lock (Gate)
        {
            ImGui.SetCurrentContext(_context);
            what(ImGui.GetIO());
            ImGui.SetCurrentContext(0);
        }
    }

    void Clear()
    {
        foreach (var part in _parts)
            part.Triangles.Dispose();
        _parts.Clear();
    }

    void Take(ImDrawDataPtr data)
    {
        // Only the latest frame is kept; the triangles of the one before are disposed first.
        Clear();
        for (var i = 0; i < data.CmdListsCount; i++)
        {
            var list = data.CmdListsRange[i];
            var indices = new ReadOnlySpan<ushort>((void*)list.IdxBuffer.Data, list.IdxBuffer.Size);
            var corners = new ReadOnlySpan<ImDrawVert>((void*)list.VtxBuffer.Data, list.VtxBuffer.Size);
            for (var j = 0; j < list.CmdBuffer.Size; j++)
            {
                var command = list.CmdBuffer[j];
                // Max below would throw on an empty command.
                if (command.ElemCount == 0)
                    continue;
                var of = indices.Slice((int)command.IdxOffset, (int)command.ElemCount).ToArray();
                // Indices count from the command's vertex offset, so the highest one tells how
                // many corners to copy: 0, 1, 2, 0, 2, 3 needs four.
                var used = corners.Slice((int)command.VtxOffset, of.Max() + 1);
                var (places, letters, colours) = (new SKPoint[used.Length], new SKPoint[used.Length], new SKColor[used.Length]);
                for (var k = 0; k < used.Length; k++)
                {
                    ref readonly var corner = ref used[k];
                    places[k] = new SKPoint(corner.pos.X, corner.pos.Y);
                    letters[k] = new SKPoint(corner.uv.X * LettersSize.X, corner.uv.Y * LettersSize.Y);
                    // Red is in the lowest byte and alpha in the highest: 0xff0000ff gives red
                    // 255, green 0, blue 0, alpha 255.
                    colours[k] = new SKColor((byte)corner.col, (byte)(corner.col >> 8), (byte)(corner.col >> 16), (byte)(corner.col >> 24));
                }
                // The four numbers are left, top, right and bottom, not a width and height.
                var clip = command.ClipRect;
                _parts.Add(new(
                    SKVertices.CreateCopy(SKVertexMode.Triangles, places, letters, colours, of),
                    new SKRect(clip.X, clip.Y, clip.Z, clip.W)));
            }
        }
    }

    /// <summary>
    /// Changes the style of the current context, so the constructor calls it after making its own
    /// current.
    /// </summary>
    static void SetStyle()
    {
        var style = ImGui.GetStyle();
        style.WindowPadding = new Vector2(24);
        style.FramePadding = new Vector2(20, 14);
        style.ItemSpacing = new Vector2(14);
        style.IndentSpacing = 40;
        style.ScrollbarSize = 26;
        style.GrabMinSize = 40;
        style.WindowBorderSize = 0;
        style.FrameRounding = style.GrabRounding = style.ScrollbarRounding = 14;
        style.SelectableTextAlign = new Vector2(0, 0.5f);
        // The library wants channels from 0 to 1, hence the division: the window's alpha of 204
        // becomes 0.8.
        foreach (var (part, colour) in ((ImGuiCol, SKColor)[])
        [
            (ImGuiCol.WindowBg, SKColors.Black.WithAlpha(204)), (ImGuiCol.Text, Palette.Chalk), (ImGuiCol.TextDisabled, Palette.Quiet),
            (ImGuiCol.Button, Palette.Raised), (ImGuiCol.ButtonHovered, Palette.Line), (ImGuiCol.ButtonActive, Palette.FlareLip),
            (ImGuiCol.FrameBg, Palette.Panel), (ImGuiCol.FrameBgHovered, Palette.Raised), (ImGuiCol.FrameBgActive, Palette.Raised),
            (ImGuiCol.CheckMark, Palette.Lamp), (ImGuiCol.SliderGrab, Palette.Flare), (ImGuiCol.SliderGrabActive, Palette.Lamp),
            (ImGuiCol.ScrollbarBg, SKColors.Transparent), (ImGuiCol.ScrollbarGrab, Palette.Line), (ImGuiCol.TextSelectedBg, Palette.Line),
        ])
            style.Colors[(int)part] = new Vector4(colour.Red, colour.Green, colour.Blue, colour.Alpha) / 255;
    }
}
