using System.Diagnostics;

namespace Fieldmark.Desktop.Tests;

static class Signal
{
    /// <param name="name">Without its "SIG", such as "TERM".</param>
    public static void Send(Process process, string name)
    {
        // The tool compares names by the language of the machine, and finds no "HUP" in Turkish.
        var start = new ProcessStartInfo("kill", ["-" + name, $"{process.Id}"]) { Environment = { ["LC_ALL"] = "C" } };
        using var tool = Process.Start(start)!;
        tool.WaitForExit();
    }
}
