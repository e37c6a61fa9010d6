using System.Diagnostics;

namespace Fieldmark.Desktop.Tests;

/// <summary>A display that nobody sees, with a pointer. A game's window stands in its middle.</summary>
sealed class VirtualScreen : IDisposable
{
    const int Size = 600, WindowHeight = Size * 9 / 10, WindowWidth = WindowHeight * 9 / 16;

    readonly Process _server = Process.Start(new ProcessStartInfo(
        "Xvfb", ["-displayfd", "1", "-noreset", "-screen", "0", $"{Size}x{Size}x24"])
    {
        RedirectStandardOutput = true,
        RedirectStandardError = true,
    })!;

    /// <summary>The server takes a free number, and tells it once it is ready.</summary>
    public VirtualScreen() => Name = ":" + _server.StandardOutput.ReadLine();

    public string Name { get; }

    /// <summary>The place is in parts of the window's size.</summary>
    public void Click(double x, double y)
    {
        var (left, top) = ((int)(Size / 2 + (x - 0.5) * WindowWidth), (int)(Size / 2 + (y - 0.5) * WindowHeight));
        using var pointer = Process.Start(new ProcessStartInfo("xdotool", ["mousemove", $"{left}", $"{top}", "click", "1"])
        {
            Environment = { ["DISPLAY"] = Name },
        })!;
        pointer.WaitForExit();
    }

    public void Dispose()
    {
        Signal.Send(_server, "TERM");
        _server.WaitForExit();
        _server.Dispose();
    }
}
