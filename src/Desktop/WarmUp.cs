using System.Runtime;
using Autofac;
using Fieldmark.Backend;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Engine;
using Games.Corvane.TesselMobilePresentation.Auth.V1;
using Grpc.Net.Client;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Desktop;

/// <summary>
/// Much of a start goes into doing things for the first time. Other processors do them early and throw the results away, so that
/// the game's own thread finds them loaded and compiled.
/// </summary>
static class WarmUp
{
    /// <summary>While the window opens: the code that the last run needed, and what the services are composed with.</summary>
    public static void Begin(IGameLogger log)
    {
        // Thousands of generic methods can't be compiled ahead. The runtime lists those of each run beside the program, where the
        // folder allows it, and compiles them in the same order at the next start. Publishing makes the first list.
        ProfileOptimization.SetProfileRoot(AppContext.BaseDirectory);
        ProfileOptimization.StartProfile("start.profile");
        Aside(log, () => JsonConvert.SerializeObject(JObject.Parse("{}").ToObject<GlobalConfiguration>()));
        Aside(log, () =>
        {
            var builder = new ContainerBuilder();
            builder.RegisterServiceMiddlewareSource(new Injector());
            builder.RegisterType<object>().SingleInstance();
            using var services = builder.Build();
            services.Resolve<IEnumerable<object>>();
        });
    }

    /// <summary>While the services are composed: both lines to the backend, from end to end.</summary>
    public static void Lines(LocalBackend backend, IGameLogger log)
    {
        Aside(log, () =>
        {
            using var http = new HttpClient(new SocketsHttpHandler { UseProxy = false });
            JObject.Parse(http.GetStringAsync($"http://{backend.Host}:{backend.FilePort}/LiveAssets/Manifest.json").Result);
        });
        Aside(log, () =>
        {
            var options = new GrpcChannelOptions { HttpHandler = new SocketsHttpHandler { UseProxy = false }, DisposeHttpClient = true };
            using var channel = GrpcChannel.ForAddress($"http://{backend.Host}:{backend.GrpcPort}", options);
            new AuthService.AuthServiceClient(channel).Ping(new());
        });
    }

    /// <summary>On a thread of its own, since the backend needs the pool's. Nothing depends on it, so a failure is only noted.</summary>
    static void Aside(IGameLogger log, Action work) => Task.Factory.StartNew(work, TaskCreationOptions.LongRunning).ContinueWith(
        failed => log.Info($"A warm-up failed: {failed.Exception!.GetBaseException().Message}"), TaskContinuationOptions.OnlyOnFaulted);
}
