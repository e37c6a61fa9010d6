using Fieldmark.Client.Core;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend;

/// <summary>The bar with the pages of the home screen. What is new to a player opens after the first lessons.</summary>
public sealed class FrontendTabContainerViewModel
    : BaseContainerViewModel<FrontendTabViewModel, FrontendTabContainerModel, FrontendTabModel>
{
    public const string ClosedInAcademy = "/frontend/buttons/disabled-until-academy-completed";

    /// <summary>At the foot of the stage; the selected tab reaches above it.</summary>
    public static FrontendTabContainerViewModel Build()
    {
        var tabs = new Row().Children(
            new FrontendTabViewModel(ClosedInAcademy).Wide(270), new FrontendTabViewModel(ClosedInAcademy).Wide(270),
            new FrontendTabViewModel().Wide(270), new FrontendTabViewModel(ClosedInAcademy).Wide(270));
        return new Box { Colour = Palette.Ink }.At(0, 1744, 1080, 176).Children(tabs)
            .With(new FrontendTabContainerViewModel { Container = tabs.Object });
    }

    [TestScene("tab-bar")]
    static SceneObject Try()
    {
        var bar = Build();
        Select(FrontendTab.Home);
        return Page(bar);

        void Select(FrontendTab selected) => bar.Model = new()
        {
            Models = [.. Enum.GetValues<FrontendTab>().Select(tab =>
                new FrontendTabModel(tab, tab == selected, CtaModel: new(tab == FrontendTab.Store)) { OnTabClicked = () => Select(tab) })],
        };
    }
}
