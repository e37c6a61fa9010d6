using System.Runtime.InteropServices;

namespace Fieldmark.Engine.Platform;

/// <summary>
/// Where pictures and the graphics driver have their memory. The GNU C library keeps what they free, in a heap for each thread;
/// other systems give it back by themselves.
/// </summary>
static class NativeHeap
{
    const string Library = "libc.so.6";
    const int TrimThreshold = -1, MapThreshold = -3;

    static readonly bool IsGnu =
        OperatingSystem.IsLinux() && NativeLibrary.TryLoad(Library, out var library)
            && NativeLibrary.TryGetExport(library, "mallinfo", out _);

    /// <summary>
    /// Left alone, the library raises its limits with each large picture that is freed, until every thread that ever
    /// decoded one keeps tens of megabytes that not even <see cref="Trim"/> reaches.
    /// </summary>
    public static void Limit()
    {
        if (!IsGnu)
            return;
        SetOption(MapThreshold, 128 * 1024);
        // A driver without a graphics card takes some 9 MB for a full frame, works at two at a time, and frees them afterwards. If they went
        // back to the system each time, the frame would take several times as long.
        SetOption(TrimThreshold, 24 * 1024 * 1024);
    }

    /// <summary>Gives the free pages between the used ones back to the system.</summary>
    public static void Trim()
    {
        if (IsGnu)
            TrimTo(0);
    }

    [DllImport(Library, EntryPoint = "mallopt")]
    static extern int SetOption(int option, int value);

    [DllImport(Library, EntryPoint = "malloc_trim")]
    static extern int TrimTo(nuint spare);
}
