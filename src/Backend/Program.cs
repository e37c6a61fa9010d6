using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Fieldmark.Backend;

// Runs the backend alone: dotnet run --project src/Backend -- [folder] [address]
var folder = args.ElementAtOrDefault(0) ?? Path.Combine(
    Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Fieldmark",
    "backend");
var address = IPAddress.Loopback;
if (args.Length > 1 && !IPAddress.TryParse(args[1], out address))
    return EndWith($"{args[1]} is no address. One looks like 192.168.1.20.");
LocalBackend started;
try
{
    started = await LocalBackend.Start(new() { Folder = folder, Log = new LineLog(Console.Error.WriteLine), Address = address });
}
catch (SocketException failure) when (failure.SocketErrorCode == SocketError.AddressNotAvailable)
{
    return EndWith($"{address} is not this machine's address. Name the one that the other players reach it by.");
}
catch (IOException failure)
{
    return EndWith(failure.Message);
}
await using var backend = started;
Console.WriteLine($"Players join with: ./play --backend {address}:{backend.GrpcPort}:{backend.FilePort}");

var stop = new TaskCompletionSource();
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
await stop.Task;
return 0;

static int EndWith(string sentence)
{
    Console.Error.WriteLine(sentence);
    return 2;
}

void Stop(PosixSignalContext signal)
{
    signal.Cancel = true;
    stop.TrySetResult();
}
