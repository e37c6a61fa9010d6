using System.Reactive.Linq;
using Fieldmark.Game.Network;
using Fieldmark.Game.Network.Api;
using Xunit;

namespace Fieldmark.Game.Tests.Network;

/// <summary>What becomes of open streams and running calls when the line to the backend fails.</summary>
public sealed class ConnectionTests
{
    [Fact]
    public void StreamsOpenAgainWhenTheBackendIsBack()
    {
        using var online = new OnlineGame();
        online.SignIn();
        var names = new List<string>();
        using var watch = online.Get<IFrontendApi>().WatchFrontend("USD", "DE").Subscribe(state => names.Add(state.Profile?.DisplayName ?? ""));
        online.Game.StepUntil(() => names.Count > 0, "The first state");

        online.KillBackend();
        online.Game.Step(1);
        online.StartBackend();
        online.Game.First(online.Get<IProfileApi>().SetDisplayName("Back Again"));
        online.Game.StepUntil(() => names.Contains("Back Again"), "The new name");
    }
}
