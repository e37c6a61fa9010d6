using System.Net;
using System.Runtime.InteropServices;
using Fieldmark.Backend;

// Runs the backend alone: dotnet run --project src/Backend -- [folder] [address]
var folder = args.ElementAtOrDefault(0) ?? Path.Combine(
    Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Fieldmark",
    "backend");
var address = IPAddress.Loopback;
if (args.Length > 1 && !IPAddress.TryParse(args[1], out address))
{
    Console.Error.WriteLine($"{args[1]} is no address of this machine. One looks like 192.168.1.20.");
    return 2;
}
await using var backend = await LocalBackend.Start(new()
{
    Folder = folder,
    Log = new LineLog(Console.Error.WriteLine),
    Address = address,
});
Console.WriteLine($"Players join with: ./play --backend {address}:{backend.GrpcPort}:{backend.FilePort}");

var stop = new TaskCompletionSource();
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
await stop.Task;
return 0;

void Stop(PosixSignalContext signal)
{
    signal.Cancel = true;
    stop.TrySetResult();
}
