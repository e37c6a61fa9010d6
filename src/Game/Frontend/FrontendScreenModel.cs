using Fieldmark.Client.Core;

namespace Fieldmark.Game.Frontend;

/// <summary>Which page is wanted, and how the tabs stand.</summary>
/// <param name="OnTabChanged">Called once that page is in view.</param>
public sealed record FrontendScreenModel(FrontendTab? FocusScreen, FrontendTabContainerModel TabContainerModel, Action OnTabChanged);
