namespace Fieldmark.Client.Navigation;

/// <param name="Screenshot">What the player saw last; none once the next can be seen. The view disposes it.</param>
public sealed record ScreenshotBackgroundScreenModel(SKImage? Screenshot = null);
