using System.Diagnostics;
using System.Security.Cryptography;
using Fieldmark.Backend.Accounts;
using Fieldmark.Backend.Calls;
using Fieldmark.Backend.Files;
using Fieldmark.Backend.Modes;
using Fieldmark.Backend.Players;
using Fieldmark.Backend.Storage;
using Fieldmark.Backend.World;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace Fieldmark.Backend;

/// <summary>
/// A whole game backend for one machine: calls on one port, live files on the other. Several can run in one process,
/// each with a folder of its own.
/// </summary>
public sealed class LocalBackend : IAsyncDisposable
{
    private readonly WebApplication? host;
    private readonly Database? database;
    private readonly FileStream? claim;

    private LocalBackend(Ports ports, WebApplication? host = null, Database? database = null, FileStream? claim = null)
    {
        GrpcPort = ports.Grpc;
        FilePort = ports.Files;
        this.host = host;
        this.database = database;
        this.claim = claim;
    }

    /// <summary>Speaks HTTP/2 in clear text.</summary>
    public int GrpcPort { get; }

    /// <summary>Speaks HTTP/1.1 and serves the live files.</summary>
    public int FilePort { get; }

    /// <summary>What happened on the way to listening, and how long each step took.</summary>
    public IReadOnlyList<(string Step, TimeSpan Took)> StartUp { get; private init; } = [];

    /// <summary>
    /// Starts the backend of a folder and returns once it listens. When another program already runs it, the answer
    /// leads to that one.
    /// </summary>
    public static async Task<LocalBackend> Start(LocalBackendOptions options)
    {
        var steps = new List<(string, TimeSpan)>();
        var since = Stopwatch.GetTimestamp();

        Directory.CreateDirectory(options.Folder);
        FileStream claim;
        try
        {
            claim = new FileStream(Path.Combine(options.Folder, "running"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException) when (Ports.Read(options.Folder) is not null)
        {
            return new(Ports.Read(options.Folder)!);
        }

        // The world, the database and the host need different things of the machine, so none waits for the others.
        var making = Task.Run(() => new GameWorld(options.Time.GetUtcNow()));
        var opening = Task.Run(async () =>
        {
            var database = new Database(Path.Combine(options.Folder, "players.db"));
            return (database, await database.Do(Prepare));
        });

        var builder = WebApplication.CreateEmptyBuilder(new() { ContentRootPath = options.Folder });
        var ports = Ports.Take(options.Folder, options.Address);
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            // Clients that are gone without a word are found out and let go.
            kestrel.Limits.Http2.KeepAlivePingDelay = TimeSpan.FromSeconds(30);
            kestrel.Listen(options.Address, ports.Grpc, listener => listener.Protocols = HttpProtocols.Http2);
            kestrel.Listen(options.Address, ports.Files, listener => listener.Protocols = HttpProtocols.Http1);
        });
        if (options.Log is not null)
            builder.Logging.AddProvider(options.Log).SetMinimumLevel(LogLevel.Warning);
        Done("host");
        var (database, key) = await opening;
        Done("database");
        AddServices(builder.Services, options, database, key, await making);
        Done("world");

        var host = builder.Build();
        host.UseRouting();
        MapCalls(host);
        MapFiles(host);
        Done("routes");

        await host.StartAsync();
        Done("listening");
        if (options.DrawAhead)
            _ = Task.Run(host.Services.GetRequiredService<DrawingAhead>().Start);
        return new(ports, host, database, claim) { StartUp = steps };

        void Done(string step)
        {
            steps.Add((step, Stopwatch.GetElapsedTime(since)));
            since = Stopwatch.GetTimestamp();
        }
    }

    internal IServiceProvider Services => host!.Services;

    public async ValueTask DisposeAsync()
    {
        if (host is null)
            return;
        await host.StopAsync();
        await host.DisposeAsync();
        database!.Dispose();
        await claim!.DisposeAsync();
    }

    private static void AddServices(IServiceCollection services, LocalBackendOptions options, Database database, byte[] key, GameWorld world)
    {
        services.Configure<HostOptions>(host => host.ShutdownTimeout = TimeSpan.FromSeconds(2));
        services.AddRoutingCore();
        services.AddGrpc(grpc =>
        {
            grpc.Interceptors.Add<CallGuard>();
            // No honest request comes near this.
            grpc.MaxReceiveMessageSize = 256 * 1024;
        });
        services.AddSingleton(options);
        services.AddSingleton(options.Time);
        services.AddSingleton(database);
        services.AddSingleton(world);
        services.AddSingleton(new Tokens(key, options.Time, options.AccessTokenLifetime));
        services.AddSingleton(new PlayerTable(database));
        services.AddSingleton<PlayerClock>();
        services.AddSingleton<PlayerStore>();
        services.AddSingleton<Passes>();
        services.AddSingleton<Progress>();
        services.AddSingleton<Rewards>();
        services.AddSingleton<NewPlayer>();
        services.AddSingleton<Snapshot>();
        services.AddSingleton<CardCounts>();
        services.AddSingleton<CallGuard>();
        services.AddSingleton<Follow>();
        services.AddSingleton<FindMatch>();
        services.AddSingleton<MatchResults>();
        services.AddSingleton<LiveFileServer>();
        services.AddSingleton<ILiveFileSource, WorldFiles>();
        services.AddSingleton<PictureFiles>();
        services.AddSingleton<ILiveFileSource>(services => services.GetRequiredService<PictureFiles>());
        services.AddSingleton<DrawingAhead>();
    }

    private static void MapCalls(WebApplication host)
    {
        host.MapGrpcService<AuthCalls>();
        host.MapGrpcService<ProfileCalls>();
        host.MapGrpcService<FrontendCalls>();
        host.MapGrpcService<CommandCalls>();
        host.MapGrpcService<RemoteConfigCalls>();
        host.MapGrpcService<AdvertisingCalls>();
        host.MapGrpcService<ServerInfoCalls>();
        host.MapGrpcService<DecksCalls>();
        host.MapGrpcService<ChallengeCalls>();
        host.MapGrpcService<PassCalls>();
        host.MapGrpcService<FreePackCalls>();
        host.MapGrpcService<AdPackCalls>();
        host.MapGrpcService<StoreCalls>();
        host.MapGrpcService<CodesCalls>();
        host.MapGrpcService<CosmeticsCalls>();
        host.MapGrpcService<InventoryCalls>();
        host.MapGrpcService<TradingCalls>();
        host.MapGrpcService<PrintingCalls>();
        host.MapGrpcService<AcademyCalls>();
        host.MapGrpcService<TrainingCalls>();
        host.MapGrpcService<FriendlyCalls>();
        host.MapGrpcService<CompetitiveCalls>();
    }

    private static void MapFiles(WebApplication host)
    {
        var files = host.Services.GetRequiredService<LiveFileServer>();
        var store = new DevelopmentStore(host.Services.GetRequiredService<Tokens>());
        host.MapMethods(LiveFileServer.Folder + "{**name}", ["GET", "HEAD"], files.Serve);
        host.MapMethods(DevelopmentStore.Products, ["GET"], store.List);
        host.MapMethods(DevelopmentStore.Purchases, ["POST"], store.Purchase);
    }

    /// <summary>Makes the tables on the first start, and gives the key that all tokens are signed with.</summary>
    private static byte[] Prepare(Database database)
    {
        PlayerTable.Create(database);
        database.Execute("create table if not exists keys (name text primary key, value blob not null) without rowid");
        database.Execute("insert or ignore into keys (name, value) values ('tokens', @0)", RandomNumberGenerator.GetBytes(32));
        return database.Query("select value from keys where name = 'tokens'", row => (byte[])row[0]).Single();
    }
}
