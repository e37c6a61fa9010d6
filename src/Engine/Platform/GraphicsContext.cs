using SDL;
using static SDL.SDL3;

namespace Fieldmark.Engine.Platform;

/// <summary>Draws into a window: the only class that knows which graphics interface lies below.</summary>
sealed unsafe class GraphicsContext : IDisposable
{
    const int StencilBits = 8;
    const uint Rgba8 = 0x8058;

    static bool _isDriverKept;

    readonly SDL_Window* _window;
    readonly SDL_GLContextState* _context;
    readonly GRGlInterface _interface;
    readonly GRContext _skia;
    GRBackendRenderTarget? _target;
    SKSurface? _surface;
    int _swapInterval = int.MinValue;

    /// <summary>To be said before the window is made. Call while holding the gate.</summary>
    public static SDL_WindowFlags Prepare()
    {
        SDL_GL_ResetAttributes();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, StencilBits);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        return SDL_WindowFlags.SDL_WINDOW_OPENGL;
    }

    /// <summary>Call while holding the gate.</summary>
    public GraphicsContext(SDL_Window* window)
    {
        _window = window;
        _context = SDL_GL_CreateContext(window);
        if (_context == null)
            throw Missing(SDL_GetError() ?? "");
        // Under GLX, asking for functions of the other window interface crashes.
        var functions = GRGlInterface.CreateOpenGl(name =>
            name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name));
        var skia = functions == null ? null : GRContext.CreateGl(functions);
        if (functions == null || skia == null)
        {
            functions?.Dispose();
            SDL_GL_DestroyContext(_context);
            throw Missing("the driver lacks functions");
        }
        (_interface, _skia) = (functions, skia);
        // Every thread that has drawn calls the driver once more when it ends. If the last window had unloaded it, the process would die.
        _isDriverKept = _isDriverKept || SDL_GL_LoadLibrary((byte*)null);
    }

    static NoWindowException Missing(string reason) => new($"Fieldmark needs a graphics driver with OpenGL 3.3 ({reason}).");

    /// <summary>The canvas of the next frame.</summary>
    public SKCanvas Begin(SKSizeI size)
    {
        if (_target == null || _target.Width != size.Width || _target.Height != size.Height)
        {
            _surface?.Dispose();
            _target?.Dispose();
            _target = new GRBackendRenderTarget(size.Width, size.Height, 0, StencilBits, new GRGlFramebufferInfo(0, Rgba8));
            _surface = SKSurface.Create(_skia, _target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888)
                ?? throw new InvalidOperationException($"No surface of {size.Width} x {size.Height}.");
        }
        return _surface!.Canvas;
    }

    /// <summary>
    /// Hands over what was drawn, and answers whether the window has taken it. With vertical synchronisation this waits for the screen.
    /// </summary>
    public bool Present(int swapInterval)
    {
        if (_swapInterval != swapInterval)
            SDL_GL_SetSwapInterval(_swapInterval = swapInterval);
        _skia.Flush();
        return SDL_GL_SwapWindow(_window);
    }

    /// <summary>Waits until everything that was drawn is really there. Only measurements need this.</summary>
    public void Finish() => _skia.Flush(true, true);

    /// <summary>
    /// A driver that draws without a graphics card has a queue of jobs, and each place in it holds on to the textures of its last job.
    /// The far places are seldom used. Tiny jobs that wait behind a whole frame, which must just have been drawn, reach them all.
    /// </summary>
    public static void RinseDriver(GRContext context)
    {
        const int places = 64;
        context.Flush(submit: true);
        // A job ends where another picture is drawn on.
        var dot = new SKImageInfo(1, 1, SKColorType.Rgba8888);
        using SKSurface? one = SKSurface.Create(context, budgeted: false, dot), other = SKSurface.Create(context, budgeted: false, dot);
        for (var i = 0; i < places; i++)
        {
            (i % 2 == 0 ? one : other)?.Canvas.Clear();
            context.Flush(submit: true);
        }
        context.Flush(submit: true, synchronous: true);
    }

    /// <summary>A copy of what has been drawn since <see cref="Begin"/>.</summary>
    public SKImage Copy()
    {
        _skia.Flush(true, true);
        using var image = _surface!.Snapshot();
        var bitmap = new SKBitmap(new SKImageInfo(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        image.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes, 0, 0);
        bitmap.SetImmutable();
        return SKImage.FromBitmap(bitmap);
    }

    /// <summary>Call while holding the gate, on the thread of the game.</summary>
    public void Dispose()
    {
        _surface?.Dispose();
        _target?.Dispose();
        _skia.Dispose();
        _interface.Dispose();
        SDL_GL_DestroyContext(_context);
    }
}
