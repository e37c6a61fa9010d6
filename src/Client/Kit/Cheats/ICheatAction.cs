namespace Fieldmark.Client.Kit.Cheats;

/// <summary>An open entry of the developer menu.</summary>
public interface ICheatAction : IDisposable
{
    /// <summary>Draws the entry, once in every frame.</summary>
    void Render();
}
