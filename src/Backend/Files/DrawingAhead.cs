using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Fieldmark.Backend.Players;
using Microsoft.Extensions.Logging;

namespace Fieldmark.Backend.Files;

/// <summary>Draws pictures before anybody asks, when the machine has nothing better to do: first the cards that players own.</summary>
internal sealed class DrawingAhead(PictureFiles pictures, PlayerStore players, PlayerTable table, ILogger<DrawingAhead> log) : IDisposable
{
    private const int Threads = 2;

    private readonly ConcurrentQueue<string> owned = [];
    private readonly ConcurrentQueue<string> others = [];
    private readonly SemaphoreSlim waiting = new(0);
    private readonly CancellationTokenSource stopping = new();

    public async Task Start()
    {
        players.Changed += (before, after) =>
        {
            if (after is not null && before?.Cards != after.Cards)
                Add(owned, after.Cards.Except(before?.Cards ?? []).Select(card => PictureFiles.NameOfCard(card.CardId)));
        };
        pictures.CleanUp();
        Add(owned, (await table.OwnedCards()).Select(PictureFiles.NameOfCard));
        Add(others, pictures.Names);
        for (var i = 0; i < Threads; i++)
            new Thread(Work) { IsBackground = true, Name = "Drawing ahead", Priority = ThreadPriority.Lowest }.Start();
    }

    public void Dispose() => stopping.Cancel();

    private void Add(ConcurrentQueue<string> queue, IEnumerable<string> names)
    {
        foreach (var name in names)
        {
            queue.Enqueue(name);
            waiting.Release();
        }
    }

    private void Work()
    {
        // The runtime leaves priorities on Linux alone, where each thread has a niceness of its own.
        if (OperatingSystem.IsLinux())
            _ = SetPriority(0, 0, 19);
        try
        {
            while (true)
            {
                waiting.Wait(stopping.Token);
                while (pictures.IsBusy)
                    stopping.Token.WaitHandle.WaitOne(100);
                stopping.Token.ThrowIfCancellationRequested();
                if (owned.TryDequeue(out var name) || others.TryDequeue(out name))
                    pictures.Draw(name);
            }
        }
        catch (OperationCanceledException)
        {
            // The backend stops.
        }
        catch (Exception failure)
        {
            log.LogWarning(failure, "Pictures are no longer drawn ahead");
        }
    }

    [DllImport("libc", EntryPoint = "setpriority")]
    private static extern int SetPriority(int which, int who, int priority);
}
