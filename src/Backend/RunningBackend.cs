/*
 * Starts and stops the parts of the backend: the database, the gRPC and file endpoints on two
 * sockets, the safekeeping of the player file and a time server. Start builds the world, repairs
 * and opens the database and prepares the host side by side, then joins them, because the services
 * need all three before the host can be built. Calls is run through twice, in AddServices to
 * register the services and after the build to map them. Once the host listens, Start sets off
 * background work that no caller waits for. DisposeAsync takes the parts down again, users of the
 * database before the database.
 */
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
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;

namespace Fieldmark.Backend;

/// <summary>A whole game backend in this process: calls on one port, live files on the other.</summary>
sealed record RunningBackend(
    Ports Ports, WebApplication Host, Database Database, Safekeeping Safekeeping, Damage Damage, bool HadAccounts, TimeServer? Clock,
    IReadOnlyList<(string Step, TimeSpan Took)> StartUp) : IAsyncDisposable
{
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

    /// <summary>Returns once it listens.</summary>
    public static async Task<RunningBackend> Start(LocalBackendOptions options)
    {
        var steps = new List<(string, TimeSpan)>();
        var since = Stopwatch.GetTimestamp();

        // The world, the database and the host need different things of the machine, so none waits for the others.
        var making = Task.Run(() => new GameWorld(options.Time));
        // Where that fails, nothing else must have been opened yet: the player may try again.
        var (grpc, files) = Ports.Listen(options.Folder, options.Address);
        var file = Path.Combine(options.Folder, "players.db");
        var safekeeping = new Safekeeping(file, PlayerTable.IsSound, options.Time, options.Log?.CreateLogger("") ?? NullLogger.Instance);
        // Runs while the host is prepared; Open waits for it before it touches the same file.
        var repairing = Task.Run(safekeeping.Repair);
        var opening = Open(file, repairing, options);

        var ports = Ports.Of(grpc, files);
        var builder = PrepareHost(options, grpc, files);
        AddServices(builder.Services, options);
        // Each step counts only the time since the one before. If opening the database takes 300
        // ms and the host was ready after 200 ms, "database" is listed with 100 ms.
        Done("host");

        Database? database = null;
        WebApplication? host = null;
        bool hadAccounts;
        try
        {
            (database, var tokens, hadAccounts) = await opening;
            Done("database");
            // These must be registered before Build, after which the collection is closed. The
            // container doesn't dispose instances that it was handed, so the database is disposed
            // by hand, here on failure and in DisposeAsync.
            builder.Services.AddSingleton(ports).AddSingleton(database).AddSingleton(tokens).AddSingleton(await making);
            Done("world");

            host = builder.Build();
            host.UseRouting();
            foreach (var (_, map) in Calls)
                map(host);
            // This already makes the file server, the tokens' user and Identity, so a failure in
            // their constructors still reaches the catch below.
            MapFiles(host);
            Done("routes");

            await host.StartAsync();
            Done("listening");
        }
        catch
        {
            // Null if the failure came before Build. The host goes first, as its services may
            // still use the database.
            if (host is not null)
                await host.DisposeAsync();
            database?.Dispose();
            // The host may have closed the sockets already, but disposing one twice does no harm.
            // If it was never built, this is what frees the ports.
            grpc.Dispose();
            files.Dispose();
            throw;
        }

        // Nobody awaits this task or the next ones, so an exception in them doesn't make the start
        // fail.
        _ = Task.Run(() => Rehearse(host.Services));
        // Asking for the singleton is the whole work: it is constructed in the background, and
        // later users get the same instance.
        _ = Task.Run(host.Services.GetRequiredService<RunningMatches>);
        if (options.DrawAhead)
            _ = Task.Run(host.Services.GetRequiredService<DrawingAhead>().Start);
        // Passes true if a player was added or removed, and false if an existing one changed.
        host.Services.GetRequiredService<PlayerStore>().Changed += (before, after) => safekeeping.Changed(before is null || after is null);
        safekeeping.Start();
        var clock = TimeServer.Start(
            (IPEndPoint)files.LocalEndPoint!, options.Time, host.Services.GetRequiredService<ILogger<TimeServer>>());
        // The repair is long done, since Open awaited it; this only fetches the damage it found.
        return new(ports, host, database, safekeeping, await repairing, hadAccounts, clock, steps);

        void Done(string step)
        {
            steps.Add((step, Stopwatch.GetElapsedTime(since)));
            since = Stopwatch.GetTimestamp();
        }
    }

    public async ValueTask DisposeAsync()
    {
        // Null if no time server was started.
        Clock?.Dispose();
        // Calls end before their services are disposed. The ShutdownTimeout set in AddServices
        // limits the wait for them to two seconds.
        await Host.StopAsync();
        await Host.DisposeAsync();
        // Only now, when the host's services are gone, does nothing in the host need the database
        // any more.
        Database.Dispose();
        await Safekeeping.DisposeAsync();
    }

    static WebApplicationBuilder PrepareHost(LocalBackendOptions options, Socket grpc, Socket files)
    {
        // An empty builder brings no server, routing or log output of its own, so whatever the
        // backend needs of these is added by hand, here and in AddServices.
        var builder = WebApplication.CreateEmptyBuilder(new() { ContentRootPath = options.Folder });
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            // Clients that are gone without a word are found out and let go.
            kestrel.Limits.Http2.KeepAlivePingDelay = TimeSpan.FromSeconds(30);
            // A client on a busy machine may stall in the middle of a message; that is no attack.
            kestrel.Limits.MinRequestBodyDataRate = null;
            kestrel.Limits.MinResponseDataRate = null;
            // Neither port uses TLS, and without it a connection can't negotiate its protocol. So
            // gRPC, which needs HTTP/2, has a port to itself, and plain file requests over HTTP/1
            // have the other.
            kestrel.Listen(grpc.LocalEndPoint!, listener => listener.Protocols = HttpProtocols.Http2);
            kestrel.Listen(files.LocalEndPoint!, listener => listener.Protocols = HttpProtocols.Http1);
        });
        // Kestrel would bind new sockets to these addresses, which are already taken by the ones
        // from Ports.Listen. It gets those instead; with just two endpoints, whatever isn't the
        // gRPC one is the one for files.
        builder.Services.Configure<SocketTransportOptions>(sockets =>
            sockets.CreateBoundListenSocket = place => place.Equals(grpc.LocalEndPoint) ? grpc : files);
        if (options.Log is not null)
            builder.Logging.AddProvider(options.Log).SetMinimumLevel(LogLevel.Warning);
        return builder;
    }

    static void AddServices(IServiceCollection services, LocalBackendOptions options)
    {
        services.Configure<HostOptions>(host => host.ShutdownTimeout = TimeSpan.FromSeconds(2));
        // The container resolves a single service to its last registration, so this one takes the
        // place of a lifetime that the builder has registered.
        services.AddSingleton<IHostLifetime, Guest>();
        services.AddRoutingCore();
        services.AddGrpc(grpc =>
        {
            grpc.Interceptors.Add<CallGuard>();
            // No honest request comes near this.
            grpc.MaxReceiveMessageSize = 256 * 1024;
        });
        // Needs to happen before Build, while the mapping needs the built host; hence each entry
        // of Calls holds two actions.
        foreach (var (add, _) in Calls)
            add(services);
        services.AddSingleton(options);
        services.AddSingleton(options.Time);
        services.AddSingleton(_ => new TimeJumps(options.Time));
        services.AddSingleton<LostTime>();
        services.AddSingleton<PlayerTable>();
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
        // gRPC takes an interceptor from the container if it is registered there, so one CallGuard
        // serves all calls and must bear being used by several at once.
        services.AddSingleton<CallGuard>();
        services.AddSingleton<Follow>();
        services.AddSingleton<FindMatch>();
        services.AddSingleton<MatchResults>();
        // Made when first asked for, and disposed with the container. Its file is separate from
        // players.db, the only one that Safekeeping is given.
        services.AddSingleton(_ => new MatchTable(Path.Combine(options.Folder, "matches.db")));
        services.AddSingleton<RunningMatches>();
        services.AddSingleton<Matchmaker>();
        services.AddSingleton<LiveFileServer>();
        services.AddSingleton<Identity>();
        services.AddSingleton<ILiveFileSource, WorldFiles>();
        services.AddSingleton<PictureFiles>();
        // Forwards to the singleton above. Registered by its type a second time, PictureFiles
        // would exist twice, once as a file source and once for those who ask for it by class.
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
        var player = services.GetRequiredService<NewPlayer>().Make("", null);
        // The result is dropped, and the player isn't handed to PlayerStore; only running the code
        // matters.
        PlayerTable.Write(player);
        var snapshot = services.GetRequiredService<Snapshot>();
        var message = snapshot.Changes(null, player, null, "");
        message.NewsItems.Add(snapshot.News(player, null));
        // Walks through the filled message as sending it would, without a client.
        message.CalculateSize();
    }

    static void MapFiles(WebApplication host)
    {
        var files = host.Services.GetRequiredService<LiveFileServer>();
        var store = new DevelopmentStore(host.Services.GetRequiredService<Tokens>());
        // The two stars let name take in slashes, so a path with subfolders arrives as one name.
        host.MapMethods(LiveFileServer.Folder + "{**name}", ["GET", "HEAD"], files.Serve);
        host.MapMethods(Identity.Path, ["GET"], host.Services.GetRequiredService<Identity>().Answer);
        host.MapMethods(DevelopmentStore.Products, ["GET"], store.List);
        host.MapMethods(DevelopmentStore.Purchases, ["POST"], store.Purchase);
        // Looks the page up at each request, so it is made when somebody first checks out and not
        // during the start. POST brings the answer, GET shows the order.
        host.MapMethods(CheckoutPage.Path, ["GET", "POST"], call => host.Services.GetRequiredService<CheckoutPage>().Serve(call));
    }

    static async Task<(Database, Tokens, bool HadAccounts)> Open(string file, Task repairing, LocalBackendOptions options)
    {
        // Opening the file earlier would let the database work on it while it is still being
        // repaired.
        await repairing.ConfigureAwait(false);
        var database = await Database.Open(file, database =>
        {
            PlayerTable.Create(database);
            database.Execute("create table if not exists keys (name text primary key, value blob not null)");
            // The name is the primary key, so only the first start on a folder stores this key and
            // later ones keep it. With a new key at each start, tokens from before a restart would
            // no longer be accepted.
            database.Execute("insert or ignore into keys (name, value) values ('tokens', @0)", RandomNumberGenerator.GetBytes(32));
        });
        // Single holds because the setup above has just made sure of this one row.
        var key = await database.Do(database =>
            database.Query("select value from keys where name = 'tokens'", row => (byte[])row[0]).Single());
        // Asked before the host listens, so a player who joins during this run can't count. One
        // row is enough to know.
        var hadAccounts = await database.Do(database => database.Query("select 1 from players limit 1", _ => true).Count > 0);
        return (database, new Tokens(key, options.Time, options.AccessTokenLifetime), hadAccounts);
    }

    /// <summary>Whoever runs the backend ends it. By itself a host would also stop, under a game that goes on, at a signal.</summary>
    sealed class Guest : IHostLifetime
    {
        /// <summary>
        /// Installs no signal handlers and holds nothing up; Program registers its own for SIGINT
        /// and SIGTERM.
        /// </summary>
        public Task WaitForStartAsync(CancellationToken cancellation) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellation) => Task.CompletedTask;
    }
}
