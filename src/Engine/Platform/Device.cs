using System.Globalization;

namespace Fieldmark.Engine.Platform;

/// <summary>
/// What a game may ask of the machine it runs on. This one keeps to itself and serves games without a window;
/// a window brings <see cref="DesktopDevice"/>.
/// </summary>
public class Device
{
    public virtual string Clipboard { get; set; } = "";

    /// <summary>The address that was opened last.</summary>
    public Uri? OpenedUrl { get; private set; }

    /// <summary>The language and region that the player chose for the machine, such as "de-AT".</summary>
    public virtual CultureInfo Culture { get; init; } = CultureInfo.CurrentUICulture;

    public Folders Folders { get; init; } = Folders.Default;

    /// <summary>Version of the game as players see it.</summary>
    public string Version { get; } = typeof(Device).Assembly.GetName().Version!.ToString(3);

    /// <summary>"Windows", "macOS" or "Linux".</summary>
    public string Platform { get; } = OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux";

    /// <summary>Whether the screen stays on although nobody touches anything.</summary>
    public virtual bool KeepsAwake { get; set; }

    /// <summary>Opens a page or a mail outside the game. Addresses come from servers too, so nothing else is ever opened.</summary>
    public bool OpenUrl(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme is not ("https" or "http" or "mailto"))
            return false;
        OpenedUrl = address;
        return Open(address);
    }

    protected virtual bool Open(Uri address) => true;
}
