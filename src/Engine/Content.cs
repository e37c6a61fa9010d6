using Newtonsoft.Json;

namespace Fieldmark.Engine;

/// <summary>Finds the files that ship with the game: fonts, texts, sounds, icons.</summary>
public static class Content
{
    static readonly Lazy<string> Found = new(Find);

    public static string Folder => Found.Value;

    /// <summary>The full path of a file or folder, named from the content folder on: <c>Content.Path("fonts")</c>.</summary>
    public static string Path(params string[] parts) => System.IO.Path.Combine([Folder, .. parts]);

    /// <summary>Reads a file that the game can't do without. When that fails the player is told which one it is.</summary>
    public static T Read<T>(string file, Func<string, T> parse)
    {
        try
        {
            return parse(File.ReadAllText(file));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            throw new DamagedContentException($"The game's file {file} is damaged or missing: {e.Message} Install the game anew.");
        }
    }

    // A shipped game has the folder beside the program, a built one has it somewhere above, in the checkout.
    static string Find()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            var content = System.IO.Path.Combine(folder.FullName, "content");
            if (Directory.Exists(System.IO.Path.Combine(content, "fonts")))
                return content;
        }
        return System.IO.Path.Combine(AppContext.BaseDirectory, "content");
    }
}
