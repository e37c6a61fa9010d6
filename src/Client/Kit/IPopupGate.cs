namespace Fieldmark.Client.Kit;

/// <summary>Where everything waits that opens by itself.</summary>
public interface IPopupGate
{
    /// <summary>Keeps everything out until the answer is disposed: for what has the player's eye without being a scene.</summary>
    IDisposable Hold();
}
