namespace Fieldmark.Game.App.Start;

/// <summary>What the start screen says that the game is doing.</summary>
static class StatusStrings
{
    /// <summary>Nothing has begun yet.</summary>
    public static readonly LocalizedString Fallback = "loading.fallback";

    public static readonly LocalizedString DataLoading = "loading.data";
    public static readonly LocalizedString DownloadingUpdates = "loading.updates";
    public static readonly LocalizedString ProfileLoggingIn = "loading.signingIn";
    public static readonly LocalizedString Loading = "loading.loading";
}
