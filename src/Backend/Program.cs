using System.Globalization;
using System.Net;
using System.Runtime.InteropServices;
using Fieldmark.Backend;

// Runs the backend alone: dotnet run --project src/Backend -- [folder] [address]
var folder = args.ElementAtOrDefault(0) ?? Path.Combine(
    Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Fieldmark", "backend");
await using var backend = await LocalBackend.Start(new()
{
    Folder = folder,
    Log = new LineLog(Console.Error.WriteLine),
    Address = args.Length > 1 ? IPAddress.Parse(args[1]) : IPAddress.Loopback,
});
Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"Calls on port {backend.GrpcPort}, files on port {backend.FilePort}"));
var stop = new TaskCompletionSource();
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
await stop.Task;

void Stop(PosixSignalContext signal)
{
    signal.Cancel = true;
    stop.TrySetResult();
}
