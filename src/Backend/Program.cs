/*
 * Runs a backend from the command line until SIGINT or SIGTERM arrives. The statements check the
 * arguments, start LocalBackend, print how players join and then wait for stop, which the signal
 * handler Stop completes. Every return after the start disposes the backend on its way out. Wrong
 * arguments, an IOException at the start or a folder that another program serves end with a
 * sentence on the error stream and exit code 2.
 */
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Fieldmark.Backend;

const string Usage = """
    Runs a backend for several players: dotnet run --project src/Backend -c Release -- [FOLDER [ADDRESS]]
      FOLDER   keeps its players; without one it is that of the game on this machine
      ADDRESS  this machine's address in your network, such as 192.168.1.20, or 0.0.0.0 for all it has;
               without one only this machine can join
    """;

if (args is ["--help" or "-h", ..])
{
    Console.WriteLine(Usage);
    return 0;
}
// Whatever is wrong is said before anything is made.
if (args.Length > 2 || args.Any(arg => arg is "" || arg.StartsWith('-')))
    return EndWith(Usage);
var address = IPAddress.Loopback;
if (args.Length > 1 && !(IPAddress.TryParse(args[1], out address) && address.AddressFamily == AddressFamily.InterNetwork))
    return EndWith($"{args[1]} is no address that players can join by. One looks like 192.168.1.20.");
if (!IsOfThisMachine(address))
    return EndWith($"{address} is not this machine's address. Name the one that the other players reach it by.");

// DoNotVerify gives the path even if the folder doesn't exist yet. Otherwise the result could be
// empty, and the players would land below the current folder.
var folder = args.Length > 0 ? Path.GetFullPath(args[0]) : Path.Combine(
    Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Fieldmark",
    "backend");
LocalBackend started;
try
{
    started = await LocalBackend.Start(new() { Folder = folder, Log = new LineLog(WriteWithTime), Address = address });
}
catch (IOException failure)
{
    return EndWith(failure.Message);
}
await using var backend = started;
// A game on this folder would be left alone with its backend, and nobody else would get there.
if (!backend.IsOwn)
    return EndWith($"Another program, such as the game, already runs the backend in {folder}. End that one first.");
var reachedBy = address.Equals(IPAddress.Any) ? OwnAddresses() : [address];
if (reachedBy.TrueForAll(IPAddress.IsLoopback))
    Console.WriteLine($"Players on this machine join with: {Line(IPAddress.Parse(backend.Host))}\n"
        + "Nobody else can. --help tells how to let them.");
else
    Console.WriteLine($"Players join with: {string.Join("\n               or: ", reachedBy.Select(Line))}");

var stop = new TaskCompletionSource();
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
await stop.Task;
return 0;

// A failure is told with many lines, and whoever looks for a night among them finds each.
static void WriteWithTime(string text)
{
    var time = $"{DateTime.Now:s} ";
    // A text of three lines comes out as three lines with the same time before each.
    Console.Error.WriteLine(time + text.ReplaceLineEndings(Environment.NewLine + time));
}

string Line(IPAddress host) => $"./play --backend {host}:{backend.GrpcPort}:{backend.FilePort}";

static bool IsOfThisMachine(IPAddress address)
{
    using var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
    try
    {
        // Port 0 lets the system choose a free port, so one that is in use doesn't spoil the test
        // of the address.
        socket.Bind(new IPEndPoint(address, 0));
        return true;
    }
    catch (SocketException)
    {
        return false;
    }
}

// Those of a network that leads further come first: the others are often only for programs on this machine.
static List<IPAddress> OwnAddresses() =>
[
    .. from network in NetworkInterface.GetAllNetworkInterfaces()
       where network is { OperationalStatus: not OperationalStatus.Down, NetworkInterfaceType: not NetworkInterfaceType.Loopback }
       let properties = network.GetIPProperties()
       orderby properties.GatewayAddresses.Count == 0
       from own in properties.UnicastAddresses
       where own.Address.AddressFamily == AddressFamily.InterNetwork
       select own.Address,
];

static int EndWith(string sentence)
{
    Console.Error.WriteLine(sentence);
    return 2;
}

void Stop(PosixSignalContext signal)
{
    // Without this the signal would end the process before the backend is disposed. TrySetResult
    // below lets a second signal pass without an exception.
    signal.Cancel = true;
    stop.TrySetResult();
}
