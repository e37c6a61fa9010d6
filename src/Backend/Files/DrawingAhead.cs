/*
 * Fills the picture folder in the background, so that fewer pictures have to be drawn while a
 * client waits. Start queues the names of the cards that players own, then those of the expected
 * pictures, and starts the threads that run Work. Each thread takes owned cards first, and pauses
 * while clients read pictures or the disk lacks room. A timer gives disk room back from
 * construction on, until Dispose stops it and cancels the threads.
 */
using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Fieldmark.Backend.Players;
using Microsoft.Extensions.Logging;

namespace Fieldmark.Backend.Files;

/// <summary>Draws pictures before anybody asks, when the machine has nothing better to do: first the cards that players own.</summary>
sealed class DrawingAhead(
    PictureFiles pictures, PlayerStore players, PlayerTable table, LocalBackendOptions options, ILogger<DrawingAhead> log) : IDisposable
{
    const int Threads = 2;

    static readonly TimeSpan LookForRoomEvery = TimeSpan.FromSeconds(2);

    readonly ConcurrentQueue<string> _owned = [];
    readonly ConcurrentQueue<string> _others = [];
    readonly SemaphoreSlim _waiting = new(0);
    readonly CancellationTokenSource _stopping = new();
    readonly ITimer _givingBack =
        options.Time.CreateTimer(_ => PictureFiles.GiveBackRoom(options), null, LookForRoomEvery, LookForRoomEvery);

    public async Task Start()
    {
        // Subscribed before the table is read, so a card gained in between is not missed. One
        // queued twice costs little, since Draw skips a picture whose file exists.
        players.Changed += (before, after) =>
        {
            if (after is not null && before?.Cards != after.Cards)
                Add(_owned, after.Cards.Except(before?.Cards ?? []).Select(card => PictureFiles.NameOfCard(card.CardId)));
        };
        try
        {
            pictures.CleanUp();
            Add(_owned, (await table.OwnedCards()).Select(PictureFiles.NameOfCard));
        }
        catch (Exception failure) when (!_stopping.IsCancellationRequested)
        {
            log.LogError(failure, "The pictures of the players' own cards are not drawn before all others");
        }
        Add(_others, pictures.Expected);
        for (var i = 0; i < Threads; i++)
            new Thread(Work) { IsBackground = true, Name = "Drawing ahead", Priority = ThreadPriority.Lowest }.Start();
    }

    public void Dispose()
    {
        _stopping.Cancel();
        _givingBack.Dispose();
    }

    void Add(ConcurrentQueue<string> queue, IEnumerable<string> names)
    {
        foreach (var name in names)
        {
            // The name goes in before the count goes up, so a thread that gets past the wait finds
            // something in one of the two queues.
            queue.Enqueue(name);
            _waiting.Release();
        }
    }

    void Work()
    {
        // The runtime leaves priorities on Linux alone, where each thread has a niceness of its own.
        if (OperatingSystem.IsLinux())
            _ = SetPriority(0, 0, 19);
        try
        {
            while (true)
            {
                _waiting.Wait(_stopping.Token);
                while (pictures.IsBusy)
                    Rest(TimeSpan.FromSeconds(0.1));
                while (!pictures.HasRoom)
                    Rest(LookForRoomEvery);
                // The name is chosen only after the pauses, so a card gained meanwhile still goes
                // ahead of the others.
                if (_owned.TryDequeue(out var name) || _others.TryDequeue(out name))
                    pictures.Draw(name);
            }
        }
        catch (OperationCanceledException)
        {
            // The backend stops.
        }
        catch (Exception failure)
        {
            log.LogError(failure, "Pictures are no longer drawn ahead");
        }
    }

    void Rest(TimeSpan time)
    {
        // Returns early when Dispose cancels; the next line then throws, which ends Work.
        _stopping.Token.WaitHandle.WaitOne(time);
        _stopping.Token.ThrowIfCancellationRequested();
    }

    [DllImport("libc", EntryPoint = "setpriority")]
    static extern int SetPriority(int which, int who, int priority);
}
