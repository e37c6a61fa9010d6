using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Client.Ui.Tabs;

/// <summary>One of the tabs inside a page.</summary>
public abstract record TabModel
{
    public bool Selected { get; init; }

    public bool Enabled { get; init; } = true;

    public CtaModel? CtaModel { get; init; }

    public Action? OnTabClicked { get; init; }
}
