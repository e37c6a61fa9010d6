using Fieldmark.Backend.Players;
using Grpc.Core;
using Microsoft.Extensions.Hosting;

namespace Fieldmark.Backend.Calls;

/// <summary>Keeps a stream open and up to date for as long as its caller listens.</summary>
sealed class Follow(PlayerStore players, PlayerClock clock, TimeProvider time, TimeJumps jumps, IHostApplicationLifetime lifetime)
{
    /// <summary>Whoever deletes an account hears of it in the answer to that call, and has closed the streams by then.</summary>
    static readonly TimeSpan Farewell = TimeSpan.FromSeconds(2);

    /// <summary>
    /// Calls <paramref name="send"/> with the player's state now and whenever it has changed. Whoever reads slowly skips
    /// states, never the last one.
    /// </summary>
    public Task Player(ServerCallContext call, Func<PlayerState, Task> send) => UntilClosed(call, async closed =>
    {
        var player = call.Player();
        player.Come();
        try
        {
            await players.Advance(player);
            while (true)
            {
                var (state, jump) = (call.State(), jumps.Next);
                await send(state);
                if (await clock.ChangeOrDue(player, state, jump, closed))
                    await players.Advance(player);
            }
        }
        catch (Refusal refusal) when (refusal.Code == ErrorCodes.AccountDeleted)
        {
            await Task.Delay(Farewell, time, closed);
            throw;
        }
        finally
        {
            player.Go();
        }
    });

    /// <summary>Leaves a stream open that has nothing more to say.</summary>
    public Task Open(ServerCallContext call) => UntilClosed(call, closed => Task.Delay(Timeout.Infinite, closed));

    /// <summary>Runs until the caller leaves, or until the backend stops; the client then tries elsewhere or again.</summary>
    public async Task UntilClosed(ServerCallContext call, Func<CancellationToken, Task> run)
    {
        using var closed = CancellationTokenSource.CreateLinkedTokenSource(call.CancellationToken, lifetime.ApplicationStopping);
        try
        {
            await run(closed.Token);
        }
        catch (Exception) when (lifetime.ApplicationStopping.IsCancellationRequested)
        {
            throw new RpcException(new Status(StatusCode.Unavailable, "The backend is stopping"));
        }
    }
}
