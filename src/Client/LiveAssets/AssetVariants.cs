namespace Fieldmark.Client.LiveAssets;

/// <summary>
/// The forms in which a server may offer the same picture: packed for one or the other kind of graphics card, or for all. Each device
/// keeps the best one that it can show.
/// </summary>
static class AssetVariants
{
    const string Etc2 = "-etc.ktx", Png = ".png";

    static readonly string[] All = ["-pvr.ktx", Etc2, Png];

    public static string Trim(string filename) => Of(filename) is { } variant ? filename[..^variant.Length] : filename;

    /// <summary>The names under which a file may be here, best first.</summary>
    public static string[] Candidates(string filename, bool supportsEtc2) =>
        Of(filename) == null ? [filename] : supportsEtc2 ? [Trim(filename) + Etc2, Trim(filename) + Png] : [Trim(filename) + Png];

    /// <summary>Whether the server has no better form of this file for the device.</summary>
    public static bool IsBest(string filename, IReadOnlyDictionary<string, AssetEntry> files, bool supportsEtc2) =>
        Array.Find(Candidates(filename, supportsEtc2), files.ContainsKey) == filename;

    static string? Of(string filename) => Array.Find(All, variant => filename.EndsWith(variant, StringComparison.Ordinal));
}
