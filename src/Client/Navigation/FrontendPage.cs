using Fieldmark.Client.Core;

namespace Fieldmark.Client.Navigation;

/// <summary>
/// One of the four pages of the home screen, as large as the stage; the tab bar covers it from <see cref="Height"/> on. Its loaders lie
/// on the object that is built, since everything below that is switched off while the page can't be seen.
/// </summary>
public sealed record FrontendPage(FrontendTab Tab, Func<ISceneItem> Build)
{
    public const float Height = 1744;
}

/// <summary>Marks what a page shows over the whole home screen, tab bar included: a popup of its own.</summary>
public sealed class OverPages : Component;

/// <summary>Looks like something that players soon open from home. It is drawn there unseen, so that the real one doesn't stutter.</summary>
public sealed record FrontendPreview(Func<ISceneItem> Build);
