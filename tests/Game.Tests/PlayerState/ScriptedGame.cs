/*
 * Starts the real client on a fake clock, with the backend's messages and the asset files replaced
 * by objects the test controls. The constructor loads the texts and signs a player in, so a test
 * can begin with Tell or Own at once. Those push messages through Tap, while Pass moves the clock
 * and lets the game react.
 */
using System.Buffers.Text;
using System.Text;
using Autofac;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Network;
using Fieldmark.Client.Network.Api;
using Games.Corvane.TesselMobilePresentation.V1;
using Microsoft.Extensions.Time.Testing;

namespace Fieldmark.Game.Tests.PlayerState;

/// <summary>
/// The real client with a signed-in player, whose state and files the test makes up. Time stands still until it is moved.
/// </summary>
sealed class ScriptedGame : IDisposable
{
    public ScriptedGame(Action<ContainerBuilder>? replace = null, string? folder = null)
    {
        Game = new TestGame(folder, Clock, services =>
        {
            services.RegisterInstance<IFrontendApi>(Tap);
            services.RegisterInstance<IBaseAssetLoaderService<AssetType>>(Files);
            // Comes last because Autofac takes the latest registration of a service, so a test can
            // override the two above.
            replace?.Invoke(services);
        });
        // The texts have to be selected before the player signs in.
        Game.Inside(Game.Runtime.Texts.Initialise);
        Game.StepUntil(() => Game.Runtime.Texts.Selected != null);
        SignIn("somebody");
    }

    public FakeTimeProvider Clock { get; } = new(new(2030, 5, 6, 12, 0, 0, TimeSpan.Zero));

    public MessageTap Tap { get; } = new();

    public WorldFiles Files { get; } = new();

    public TestGame Game { get; }

    /// <summary>
    /// Builds an access token of three parts divided by dots, with the player as its subject. It is
    /// issued at the fake clock's time and runs out 1,000,000 seconds later, about eleven and a
    /// half days.
    /// </summary>
    public void SignIn(string player)
    {
        var now = Clock.GetUtcNow().ToUnixTimeSeconds();
        var claims = Base64Url.EncodeToString(Encoding.UTF8.GetBytes($$"""{"sub":"{{player}}","iat":{{now}},"exp":{{now + 1_000_000}}}"""));
        Game.Inside(() =>
        {
            Game.Get<IRequestAuthentication>().SetRefreshToken("refresh", $"e30.{claims}.x");
            return 0;
        });
        Game.Step(0.1);
    }

    public void Tell(WatchResponse message) => Game.Inside(() =>
    {
        Tap.Messages.OnNext(message);
        return 0;
    });

    /// <summary>Gives the player these cards, one copy for each mention.</summary>
    public void Own(params string[] cardIds) => Game.Inside(() =>
    {
        // The whole inventory goes out as one batch that is also marked as the last. Only the
        // first card is printable, and the instance ids start again at "copy 0" with each call.
        var batch = new WatchCardInventoryResponse { CardInventory = new(), State = new() { Id = Guid.NewGuid().ToString(), End = true } };
        batch.CardInventory.CardInstances
            .AddRange(
                cardIds.Select((id, index) => new CardInstance { InstanceId = $"copy {index}", CardId = id, Printable = index == 0 }));
        Tap.Cards.OnNext(batch);
        return 0;
    });

    public void Pass(TimeSpan time)
    {
        Clock.Advance(time);
        Game.Step(0.1);
    }

    public void Dispose() => Game.Dispose();
}
