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
        var words = process.StandardOutput.ReadLine()!.Split(' ', ',');
        return (process, int.Parse(words[3], CultureInfo.InvariantCulture));
    }
}
