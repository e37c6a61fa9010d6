using System.Net;
using System.Net.Sockets;
using Fieldmark.Backend;
using Fieldmark.Backend.World;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network;
using Fieldmark.Engine;
using Fieldmark.Engine.Platform;
using ErrorCodes = Fieldmark.Client.Errors.ErrorCodes;

namespace Fieldmark.Desktop;

/// <summary>
/// Who plays, where his files lie, and his backend unless another is named. It needs no window, so it starts before that.
/// </summary>
sealed class Household : IDisposable
{
    readonly EngineLogger _log;
    readonly string _foldersElsewhere = Path.Join(Folders.Default.Data, "elsewhere");
    readonly Elsewhere? _elsewhere;

    public Household(Arguments arguments, EngineLogger log)
    {
        // Somebody else, or a picture, must never touch what this machine's player has.
        Guest = arguments.Player ?? (arguments.Picture == null ? null : "new");
        _elsewhere = arguments.Backend == null ? null : new(arguments.Backend, _foldersElsewhere);
        FindingFolder = Guest != null ? Task.FromResult(Directory.CreateTempSubdirectory("fieldmark-").FullName)
            : _elsewhere == null ? Task.FromResult(Directory.CreateDirectory(Folders.Default.Data).FullName)
            : Task.Run(_elsewhere.FindFolder);
        _log = log;
        if (_elsewhere == null)
            StartBackend();
    }

    /// <summary>"new" or "rich"; none for this machine's own player.</summary>
    public string? Guest { get; }

    /// <summary>A backend elsewhere may take a while to say whose it is.</summary>
    public Task<string> FindingFolder { get; }

    public string Folder => FindingFolder.GetAwaiter().GetResult();

    public Task<LocalBackend>? Backend { get; private set; }

    /// <summary>The backend elsewhere is new to the player, who has an account on the one that was there before.</summary>
    public bool IsForgotten => _elsewhere?.ReplacesAnother == true;

    /// <summary>Fails when another backend than before answers elsewhere.</summary>
    public Func<Task>? CheckBackend => _elsewhere == null ? null : _elsewhere.Check;

    /// <summary>Leads to the backend once it listens, or has proved who it is. After an attempt that has failed it is tried again.</summary>
    public async Task<BackendAddress> Join()
    {
        if (_elsewhere != null)
            return await _elsewhere.Join();
        if (Backend is not { IsFaulted: false })
            StartBackend();
        var backend = await Backend!;
        var address = AddressOf(backend);
        if (!backend.IsOwn && (!IsOfThisMachine(backend.Host) || await new Elsewhere(address, _foldersElsewhere).Hangs()))
            throw new ClientException(ErrorCodes.OtherGameHangs, "The program that runs this folder's backend doesn't answer.");
        return address;
    }

    /// <summary>
    /// Whether what opens the accounts on the household's own backend lies with those elsewhere: it was played on as such.
    /// </summary>
    public async Task<bool> IsPlayedElsewhere() => await new Elsewhere(AddressOf(await Backend!), _foldersElsewhere).HasAccount();

    static BackendAddress AddressOf(LocalBackend backend) => new(backend.Host, backend.GrpcPort, backend.FilePort);

    void StartBackend() => Backend = Task.Run(Start);

    // Not on the game's thread, which runs no more continuations.
    public void Dispose() => Task.Run(async () =>
    {
        if (Backend != null && await Task.WhenAny(Backend) is { IsCompletedSuccessfully: true } started)
            await started.Result.DisposeAsync();
        if (Guest != null)
            Directory.Delete(Folder, true);
    }).Wait(TimeSpan.FromSeconds(5));

    async Task<LocalBackend> Start()
    {
        if (AwakeTime.Provider.GetUtcNow() < Season.First)
            throw new ClientException(ErrorCodes.DateWrong, "The clock of this machine is set to a time before the game.");
        CheckLoopback();
        var backend = await LocalBackend.Start(new()
        {
            Folder = Path.Join(Folder, "backend"),
            RichPlayers = Guest == "rich",
            DrawAhead = Guest == null,
            Log = new LineLog(line => _log.Error(line)),
        });
        _log.Info("The backend listens.");
        WarmUp.Lines(backend, _log);
        return backend;
    }

    /// <summary>A machine that has come into another network may have lost the address that its backend was shared under.</summary>
    static bool IsOfThisMachine(string host)
    {
        try
        {
            using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            socket.Bind(new IPEndPoint(IPAddress.Parse(host), 0));
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <summary>Game and backend talk through it. Where it is switched off, one can still listen there, and nobody ever calls.</summary>
    static void CheckLoopback()
    {
        try
        {
            using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
            socket.Connect(socket.LocalEndPoint!);
        }
        catch (SocketException e)
        {
            throw new ClientException(ErrorCodes.LoopbackMissing, "This machine can't reach itself.", e);
        }
    }
}
