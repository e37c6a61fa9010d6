namespace Fieldmark.Engine.Platform;

/// <summary>Where the game keeps its files.</summary>
/// <param name="Data">This player's files: account, settings, downloaded art.</param>
/// <param name="Content">What ships with the game: texts, fonts, sounds. Read only.</param>
public sealed record Folders(string Data, string Content)
{
    /// <summary>The folders of the player who is signed in to this machine.</summary>
    public static Folders Default { get; } = new(
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            "Fieldmark"),
        Engine.Content.Folder);
}
