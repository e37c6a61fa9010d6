/*
 * Pairs whether a page has the focus with what a press on its dot runs.
 */
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>Stands for one page.</summary>
public sealed class PageIndicatorModel
{
    public bool Focused { get; init; }

    public Action? OnPageIndicatorClicked { get; init; }
}

public class PageIndicatorContainerModel : BaseContainerModel<PageIndicatorModel>;
