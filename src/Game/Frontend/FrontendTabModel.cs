using Fieldmark.Client.Core;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Frontend;

/// <summary>One page of the home screen, as the tab bar shows it.</summary>
/// <param name="Enabled">None leaves it to the configuration.</param>
public sealed record FrontendTabModel(FrontendTab Type, bool Selected = false, bool? Enabled = null, CtaModel? CtaModel = null)
{
    public Action? OnTabClicked { get; init; }
}

/// <summary>The tabs from left to right.</summary>
public sealed class FrontendTabContainerModel : BaseContainerModel<FrontendTabModel>;
