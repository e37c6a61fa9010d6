using System.Collections.Concurrent;
using Fieldmark.Backend.Storage;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Fieldmark.Backend.Players;

/// <summary>
/// All players. Whatever changes one goes through <see cref="Change{T}"/>: it is on the disk before anybody hears of it,
/// and then reaches every open stream of that player.
/// </summary>
public sealed class PlayerStore(PlayerTable table, Settlement settlement, PlayerClock clock)
{
    readonly ConcurrentDictionary<string, Lazy<Task<Player?>>> _players = [];

    /// <summary>Raised after a change has been kept; null stands for a player who was not there before, or is gone.</summary>
    public event Action<PlayerState?, PlayerState?>? Changed;

    public async Task<Player?> Find(string id)
    {
        var loading = _players.GetOrAdd(id, id => new Lazy<Task<Player?>>(() => Load(id)));
        try
        {
            if (await loading.Value is { State: not null } player)
                return player;
        }
        catch
        {
            _players.TryRemove(new(id, loading));
            throw;
        }
        _players.TryRemove(new(id, loading));
        return null;
    }

    /// <summary>Everybody who has a game open.</summary>
    public IEnumerable<Player> Present => _players.Values
        .Where(static loading => loading.IsValueCreated && loading.Value.IsCompletedSuccessfully)
        .Select(static loading => loading.Value.Result).OfType<Player>().Where(static player => player.IsThere);

    /// <summary>The accounts that a link opens, oldest first.</summary>
    public async Task<List<PlayerState>> OpenedBy(string link)
    {
        var found = new List<PlayerState>();
        foreach (var id in await table.OpenedBy(link))
        {
            if ((await Find(id))?.State is { } state)
                found.Add(state);
        }
        return found;
    }

    public async Task Add(PlayerState state)
    {
        await table.Save([(null, state)]);
        Changed?.Invoke(null, state);
    }

    /// <summary>
    /// Changes a player and answers the caller. When <paramref name="request"/> was answered before, that answer is given
    /// again and nothing else happens. A <see cref="Refusal"/> leaves everything as it was, also one from
    /// <paramref name="alongside"/>, which runs in the transaction that keeps the change.
    /// </summary>
    public async Task<T> Change<T>(
        Player player, string? request, Func<PlayerState, (PlayerState State, T Answer)> change, Action<Database>? alongside = null)
        where T : IMessage<T>, new()
    {
        using var turn = await player.Turns.Next();
        var before = player.State ?? throw new Refusal(ErrorCodes.AccountDeleted);
        if (before.AnswerTo(request) is { } given)
            return new MessageParser<T>(() => new T()).ParseFrom(given.Message);

        var (after, answer) = change(settlement.Advance(before));
        if (after == before)
            return answer;
        after = after.Answered(request, answer);
        await table.Save([(before, after)], alongside);
        player.Publish(after);
        Changed?.Invoke(before, after);
        return answer;
    }

    public Task<Empty> Change(Player player, string? request, Func<PlayerState, PlayerState> change) =>
        Change(player, request, state => (change(state), new Empty()));

    /// <summary>Changes a player by something that he does himself, which tells that he is there.</summary>
    public Task<T> Act<T>(
        Player player, string? request, Func<PlayerState, (PlayerState State, T Answer)> act, Action<Database>? alongside = null)
        where T : IMessage<T>, new() => Change(player, request, before =>
        {
            var (after, answer) = act(before);
            return (after == before ? before : after with { ActedAt = clock.Now }, answer);
        }, alongside);

    /// <summary>
    /// Lets the caller act on himself and another player together, or on neither. The other one's state is null when his account is gone,
    /// and <paramref name="change"/> has to refuse then.
    /// </summary>
    public async Task<T> ChangeBoth<T>(
        Player player, Player other, string? request,
        Func<PlayerState, PlayerState?, (PlayerState State, PlayerState Other, T Answer)> change, Action<Database> alongside)
        where T : IMessage<T>, new()
    {
        // Turns are taken in the order of the ids, or two who buy from each other could wait for ever.
        var (first, second) = string.CompareOrdinal(player.Id, other.Id) < 0 ? (player, other) : (other, player);
        using var turn = await first.Turns.Next();
        using var otherTurn = await second.Turns.Next();
        var before = player.State ?? throw new Refusal(ErrorCodes.AccountDeleted);
        if (before.AnswerTo(request) is { } given)
            return new MessageParser<T>(() => new T()).ParseFrom(given.Message);

        var otherBefore = other.State;
        var otherNow = otherBefore is null ? null : settlement.Advance(otherBefore);
        var (after, otherAfter, answer) = change(settlement.Advance(before), otherNow);
        after = (after with { ActedAt = clock.Now }).Answered(request, answer);
        await table.Save([(before, after), (otherBefore, otherAfter)], alongside);
        player.Publish(after);
        other.Publish(otherAfter);
        Changed?.Invoke(before, after);
        Changed?.Invoke(otherBefore, otherAfter);
        return answer;
    }

    /// <summary>Whoever has met this player in the cup sees in his table how he goes on, his name and his face.</summary>
    /// <param name="newest">Somebody whom he has met only now.</param>
    public async Task TellOpponents(Player player, string? newest = null)
    {
        if (player.State is not { } told)
            return;
        foreach (var id in told.Competition.Opponents.Keys.Append(newest).OfType<string>().Distinct())
            try
            {
                if (await Find(id) is { } other)
                    await Change(other, null, state => state.Meet(told));
            }
            catch (Refusal)
            {
                // He has deleted his account at this moment, which is nothing to trouble this player with.
            }
    }

    /// <summary>Lets time do what it does to a player: cooldowns end, energy returns, a new week begins.</summary>
    public Task Advance(Player player) => Change(player, null, state => state);

    public async Task Delete(Player player)
    {
        using var turn = await player.Turns.Next();
        if (player.State is not { } before)
            return;
        await table.Delete(player.Id);
        player.Publish(null);
        _players.TryRemove(player.Id, out _);
        Changed?.Invoke(before, null);
    }

    async Task<Player?> Load(string id) => await table.Load(id) is { } state ? new Player(state) : null;
}
