namespace Fieldmark.Engine;

public static class Unawaited
{
    /// <summary>For what nobody waits for. Its failure, which would vanish with the task, is logged; that it was cancelled is none.</summary>
    public static async void RunOn(this Task task)
    {
        try
        {
            await task;
        }
        catch (OperationCanceledException)
        {
            // What it was about has gone.
        }
    }
}
