using System.Diagnostics;
using System.Globalization;
using Fieldmark.Backend;

namespace Fieldmark.Bench;

/// <summary>The backend as a program of its own, which can be killed.</summary>
static class BackendProcess
{
    public static (Process Process, int Port) Start(string folder)
    {
        var start = new ProcessStartInfo("dotnet", [typeof(LocalBackend).Assembly.Location, folder]) { RedirectStandardOutput = true };
        var process = Process.Start(start)!;
        // The line ends in "HOST:PORT:PORT", the port for calls first.
        var parts = process.StandardOutput.ReadLine()!.Split(':');
        return (process, int.Parse(parts[^2], CultureInfo.InvariantCulture));
    }
}
