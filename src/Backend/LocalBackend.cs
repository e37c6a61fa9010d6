using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Fieldmark.Backend.Accounts;
using Fieldmark.Backend.Calls;
using Fieldmark.Backend.Files;
using Fieldmark.Backend.Match;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.Printed;
using Fieldmark.Backend.Storage;
using Fieldmark.Backend.Trading;
using Fieldmark.Backend.World;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;

namespace Fieldmark.Backend;

/// <summary>
/// A whole game backend for one machine: calls on one port, live files on the other. Several can run in one process,
/// each with a folder of its own.
/// </summary>
public sealed class LocalBackend : IAsyncDisposable
{
    // The clients of a program that has ended keep asking; nobody sees so short a gap.
    static readonly TimeSpan TakeOverEvery = TimeSpan.FromMilliseconds(250);

    /// <summary>What the systems call a file that another program has open. A disk that is full or write-protected is not meant.</summary>
    const int TakenOnLinux = 11, TakenOnMacOS = 35, TakenOnWindows = unchecked((int)0x80070020);

    /// <summary>Everything that can be called.</summary>
    static readonly (Action<IServiceCollection> Add, Action<WebApplication> Map)[] Calls =
    [
        Service<AuthCalls>(),
        Service<ProfileCalls>(),
        Service<FrontendCalls>(),
        Service<CommandCalls>(),
        Service<RemoteConfigCalls>(),
        Service<AdvertisingCalls>(),
        Service<ServerInfoCalls>(),
        Service<DecksCalls>(),
        Service<ChallengeCalls>(),
        Service<PassCalls>(),
        Service<FreePackCalls>(),
        Service<AdPackCalls>(),
        Service<StoreCalls>(),
        Service<CodesCalls>(),
        Service<CosmeticsCalls>(),
        Service<InventoryCalls>(),
        Service<TradingCalls>(),
        Service<PrintingCalls>(),
        Service<AcademyCalls>(),
        Service<TrainingCalls>(),
        Service<FriendlyCalls>(),
        Service<CompetitiveCalls>(),
        Service<StonegateCalls>(),
    ];

    readonly LocalBackendOptions _options;
    readonly CancellationTokenSource _closing = new();
    Task _takingOver = Task.CompletedTask;
    Ports? _othersPorts;
    Running? _own;

    LocalBackend(LocalBackendOptions options) => _options = options;

    /// <summary>Speaks HTTP/2 in clear text.</summary>
    public int GrpcPort => (_own?.Ports ?? _othersPorts!).Grpc;

    /// <summary>Speaks HTTP/1.1 and serves the live files.</summary>
    public int FilePort => (_own?.Ports ?? _othersPorts!).Files;

    /// <summary>Otherwise another program runs the backend of this folder.</summary>
    public bool IsOwn => _own is not null;

    /// <summary>What happened on the way to listening, and how long each step took.</summary>
    public IReadOnlyList<(string Step, TimeSpan Took)> StartUp => _own?.StartUp ?? [];

    /// <summary>For tests and benchmarks, which put players into states that would take long to reach.</summary>
    public IServiceProvider Services => _own!.Host.Services;

    /// <summary>Whoever starts a backend for a player has to tell him of this.</summary>
    public Damage Damage => _own?.Damage ?? Damage.None;

    /// <summary>Whether there already was an account when this backend began to run; unknown of one that another program runs.</summary>
    public bool HadAccounts => _own?.HadAccounts ?? false;

    /// <summary>
    /// Starts the backend of a folder and returns once it listens. When another program already runs it, the answer
    /// leads to that one, and takes its place on the same ports as soon as it ends. Fails with an <see cref="IOException"/> when the
    /// folder can't be written to.
    /// </summary>
    public static async Task<LocalBackend> Start(LocalBackendOptions options)
    {
        try
        {
            return await StartIn(options);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or SqliteException)
        {
            throw new IOException($"The backend can't use its folder {options.Folder}: {failure.Message}", failure);
        }
    }

    static async Task<LocalBackend> StartIn(LocalBackendOptions options)
    {
        OwnerOnly.MakeFolder(options.Folder);
        PictureFiles.GiveBackRoom(options);

        var backend = new LocalBackend(options);
        using var turn = await TurnToStart(options.Folder);
        if ((backend._own = await TryRun(options)) is not null)
            return backend;
        backend._othersPorts = Ports.Read(options.Folder) ?? throw new IOException("Its ports are unknown.");
        backend._takingOver = backend.TakeOver();
        return backend;
    }

    public async ValueTask DisposeAsync()
    {
        await _closing.CancelAsync();
        await _takingOver;
        if (_own is not null)
            await _own.DisposeAsync();
    }

    /// <summary>Waits until the other program is gone, and then runs the backend here.</summary>
    async Task TakeOver()
    {
        while (_own is null)
        {
            try
            {
                await Task.Delay(TakeOverEvery, _closing.Token);
                using var turn = await TurnToStart(_options.Folder);
                _own = await TryRun(_options);
            }
            catch (OperationCanceledException) when (_closing.IsCancellationRequested)
            {
                return;
            }
            catch (Exception failure)
            {
                _options.Log?.CreateLogger(nameof(LocalBackend))
                    .LogError(failure, "The backend of another program has ended, and can't be continued");
            }
        }
    }

    /// <summary>Runs a folder's backend, unless another program does.</summary>
    static async Task<Running?> TryRun(LocalBackendOptions options)
    {
        if (TryClaim(options.Folder, "running") is not { } claim)
            return null;
        try
        {
            return await Run(options, claim);
        }
        catch
        {
            await claim.DisposeAsync();
            throw;
        }
    }

    /// <summary>Programs start one after the other: while one is looking for free ports, those in the folder are not yet its own.</summary>
    static async Task<FileStream> TurnToStart(string folder)
    {
        for (var tries = 0; tries < 1500; tries++)
        {
            if (TryClaim(folder, "starting") is { } turn)
                return turn;
            await Task.Delay(20);
        }
        throw new IOException("Another program holds it.");
    }

    /// <summary>Opens a file that only one program can have open; the system lets go of it when that program ends.</summary>
    static FileStream? TryClaim(string folder, string name)
    {
        var file = Path.Combine(folder, name);
        try
        {
            return OwnerOnly.Open(file, FileShare.None);
        }
        catch (IOException failure) when (failure.HResult is TakenOnLinux or TakenOnMacOS or TakenOnWindows)
        {
            return null;
        }
        catch (UnauthorizedAccessException) when (File.Exists(file))
        {
            // There is nothing in it, so another one will do.
            File.Delete(file);
            return TryClaim(folder, name);
        }
    }

    static async Task<Running> Run(LocalBackendOptions options, FileStream claim)
    {
        var steps = new List<(string, TimeSpan)>();
        var since = Stopwatch.GetTimestamp();

        // The world, the database and the host need different things of the machine, so none waits for the others.
        var making = Task.Run(() => new GameWorld(options.Time));
        // Where that fails, nothing else must have been opened yet: the player may try again.
        var (grpc, files) = Ports.Listen(options.Folder, options.Address);
        var file = Path.Combine(options.Folder, "players.db");
        var safekeeping = new Safekeeping(file, PlayerTable.IsSound, options.Time, options.Log?.CreateLogger("") ?? NullLogger.Instance);
        var repairing = Task.Run(safekeeping.Repair);
        var opening = Open(file, repairing, options);

        var builder = PrepareHost(options, grpc, files);
        Done("host");

        Database? database = null;
        WebApplication? host = null;
        bool hadAccounts;
        try
        {
            (database, var tokens, hadAccounts) = await opening;
            Done("database");
            AddServices(builder.Services, options, Ports.Of(grpc, files), database, tokens, await making);
            Done("world");

            host = builder.Build();
            host.UseRouting();
            foreach (var (_, map) in Calls)
                map(host);
            MapFiles(host);
            Done("routes");

            await host.StartAsync();
            Done("listening");
        }
        catch
        {
            if (host is not null)
                await host.DisposeAsync();
            database?.Dispose();
            grpc.Dispose();
            files.Dispose();
            throw;
        }

        _ = Task.Run(() => Rehearse(host.Services));
        _ = Task.Run(host.Services.GetRequiredService<RunningMatches>);
        if (options.DrawAhead)
            _ = Task.Run(host.Services.GetRequiredService<DrawingAhead>().Start);
        host.Services.GetRequiredService<PlayerStore>().Changed += (before, after) => safekeeping.Changed(before is null || after is null);
        safekeeping.Start();
        var clock = TimeServer.Start(
            (IPEndPoint)files.LocalEndPoint!, options.Time, host.Services.GetRequiredService<ILogger<TimeServer>>());
        return new(Ports.Of(grpc, files), host, database, safekeeping, await repairing, hadAccounts, clock, claim, steps);

        void Done(string step)
        {
            steps.Add((step, Stopwatch.GetElapsedTime(since)));
            since = Stopwatch.GetTimestamp();
        }
    }

    static WebApplicationBuilder PrepareHost(LocalBackendOptions options, Socket grpc, Socket files)
    {
        var builder = WebApplication.CreateEmptyBuilder(new() { ContentRootPath = options.Folder });
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            // Clients that are gone without a word are found out and let go.
            kestrel.Limits.Http2.KeepAlivePingDelay = TimeSpan.FromSeconds(30);
            // A client on a busy machine may stall in the middle of a message; that is no attack.
            kestrel.Limits.MinRequestBodyDataRate = null;
            kestrel.Limits.MinResponseDataRate = null;
            kestrel.Listen(grpc.LocalEndPoint!, listener => listener.Protocols = HttpProtocols.Http2);
            kestrel.Listen(files.LocalEndPoint!, listener => listener.Protocols = HttpProtocols.Http1);
        });
        builder.Services.Configure<SocketTransportOptions>(sockets =>
            sockets.CreateBoundListenSocket = place => place.Equals(grpc.LocalEndPoint) ? grpc : files);
        if (options.Log is not null)
            builder.Logging.AddProvider(options.Log).SetMinimumLevel(LogLevel.Warning);
        return builder;
    }

    static void AddServices(IServiceCollection services, LocalBackendOptions options, Ports ports, Database database, Tokens tokens, GameWorld world)
    {
        services.Configure<HostOptions>(host => host.ShutdownTimeout = TimeSpan.FromSeconds(2));
        services.AddSingleton<IHostLifetime, Guest>();
        services.AddRoutingCore();
        services.AddGrpc(grpc =>
        {
            grpc.Interceptors.Add<CallGuard>();
            // No honest request comes near this.
            grpc.MaxReceiveMessageSize = 256 * 1024;
        });
        foreach (var (add, _) in Calls)
            add(services);
        services.AddSingleton(options);
        services.AddSingleton(ports);
        services.AddSingleton(options.Time);
        services.AddSingleton(_ => new TimeJumps(options.Time));
        services.AddSingleton<LostTime>();
        services.AddSingleton(database);
        services.AddSingleton(world);
        services.AddSingleton(tokens);
        services.AddSingleton(new PlayerTable(database));
        services.AddSingleton<PlayerClock>();
        services.AddSingleton<PlayerStore>();
        services.AddSingleton<Progress>();
        services.AddSingleton<Rewards>();
        services.AddSingleton<Settlement>();
        services.AddSingleton<NewPlayer>();
        services.AddSingleton<Snapshot>();
        services.AddSingleton<CardCounts>();
        services.AddSingleton<MarketTable>();
        services.AddSingleton<MarketView>();
        services.AddSingleton<Buying>();
        services.AddSingleton<CheckoutPage>();
        services.AddSingleton<CallGuard>();
        services.AddSingleton<Follow>();
        services.AddSingleton<FindMatch>();
        services.AddSingleton<MatchResults>();
        services.AddSingleton(_ => new MatchTable(Path.Combine(options.Folder, "matches.db")));
        services.AddSingleton<RunningMatches>();
        services.AddSingleton<IMatchmaker, Matchmaker>();
        services.AddSingleton<LiveFileServer>();
        services.AddSingleton<Identity>();
        services.AddSingleton<ILiveFileSource, WorldFiles>();
        services.AddSingleton<PictureFiles>();
        services.AddSingleton<ILiveFileSource>(services => services.GetRequiredService<PictureFiles>());
        services.AddSingleton<DrawingAhead>();
    }

    // A service that isn't a singleton is made anew for each call, by code that costs the first one a tenth of a second.
    static (Action<IServiceCollection> Add, Action<WebApplication> Map) Service<T>() where T : class =>
        (services => services.AddSingleton<T>(), host => host.MapGrpcService<T>());

    /// <summary>
    /// Makes a player whom nobody will meet, and says all there is to say about him. Much code runs for the first time then,
    /// which the first real player would otherwise have to wait for.
    /// </summary>
    static void Rehearse(IServiceProvider services)
    {
        var player = services.GetRequiredService<NewPlayer>().Make("");
        PlayerTable.Write(player);
        var snapshot = services.GetRequiredService<Snapshot>();
        var message = snapshot.Changes(null, player, null, "");
        message.NewsItems.Add(snapshot.News(null));
        message.CalculateSize();
    }

    static void MapFiles(WebApplication host)
    {
        var files = host.Services.GetRequiredService<LiveFileServer>();
        var store = new DevelopmentStore(host.Services.GetRequiredService<Tokens>());
        host.MapMethods(LiveFileServer.Folder + "{**name}", ["GET", "HEAD"], files.Serve);
        host.MapMethods(Identity.Path, ["GET"], host.Services.GetRequiredService<Identity>().Answer);
        host.MapMethods(DevelopmentStore.Products, ["GET"], store.List);
        host.MapMethods(DevelopmentStore.Purchases, ["POST"], store.Purchase);
        host.MapMethods(CheckoutPage.Path, ["GET", "POST"], call => host.Services.GetRequiredService<CheckoutPage>().Serve(call));
    }

    static async Task<(Database, Tokens, bool HadAccounts)> Open(string file, Task repairing, LocalBackendOptions options)
    {
        await repairing.ConfigureAwait(false);
        var database = await Database.Open(file, database =>
        {
            PlayerTable.Create(database);
            database.Execute("create table if not exists keys (name text primary key, value blob not null)");
            database.Execute("insert or ignore into keys (name, value) values ('tokens', @0)", RandomNumberGenerator.GetBytes(32));
        });
        var key = await database.Do(database =>
            database.Query("select value from keys where name = 'tokens'", row => (byte[])row[0]).Single());
        var hadAccounts = await database.Do(database => database.Query("select 1 from players limit 1", _ => true).Count > 0);
        return (database, new Tokens(key, options.Time, options.AccessTokenLifetime), hadAccounts);
    }

    /// <summary>A backend of this process.</summary>
    sealed record Running(
        Ports Ports, WebApplication Host, Database Database, Safekeeping Safekeeping, Damage Damage, bool HadAccounts, TimeServer? Clock,
        FileStream Claim,
        IReadOnlyList<(string Step, TimeSpan Took)> StartUp) : IAsyncDisposable
    {
        public async ValueTask DisposeAsync()
        {
            Clock?.Dispose();
            await Host.StopAsync();
            await Host.DisposeAsync();
            Database.Dispose();
            await Safekeeping.DisposeAsync();
            await Claim.DisposeAsync();
        }
    }

    /// <summary>Whoever runs the backend ends it. By itself a host would also stop, under a game that goes on, at a signal.</summary>
    sealed class Guest : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellation) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellation) => Task.CompletedTask;
    }
}
