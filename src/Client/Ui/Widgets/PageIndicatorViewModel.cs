using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Widgets;

/// <summary>A dot for a page: bright for the one that is shown. It can be met far beyond what is seen.</summary>
public sealed class PageIndicatorViewModel : ModelView<PageIndicatorModel>
{
    readonly Box _pageIcon = new() { Radius = 10 };
    readonly Button _button = new();

    public PageIndicatorViewModel() =>
        this.And(_button).And(new ButtonAudio()).And(new PressLook()).Sized(44, 84).Children(_pageIcon.Centred(20, 20));

    public SKColor OnColor { get; init; } = Palette.Chalk;

    public SKColor OffColor { get; init; } = Palette.Line;

    protected override void Awake() => _button.Clicked += () => Model?.OnPageIndicatorClicked?.Invoke();

    protected override void Show(PageIndicatorModel model) => _pageIcon.Colour = model.Focused ? OnColor : OffColor;
}

public class PageIndicatorContainerViewModel
    : BaseContainerViewModel<PageIndicatorViewModel, PageIndicatorContainerModel, PageIndicatorModel>;
