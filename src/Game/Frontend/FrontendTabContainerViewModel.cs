using Fieldmark.Client.Core;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend;

/// <summary>The bar with the pages of the home screen. What is new to a player opens after the first lessons.</summary>
public sealed class FrontendTabContainerViewModel
    : BaseContainerViewModel<FrontendTabViewModel, FrontendTabContainerModel, FrontendTabModel>
{
    public const string ClosedInAcademy = "/frontend/buttons/disabled-until-academy-completed";

    /// <summary>At the foot of the stage; the selected tab reaches above it.</summary>
    public FrontendTabContainerViewModel() => this.And(new Box { Colour = Palette.Ink }).And(new Row()).At(0, 1744, 1080, 176).Children(
        new FrontendTabViewModel(ClosedInAcademy).Wide(270), new FrontendTabViewModel(ClosedInAcademy).Wide(270),
        new FrontendTabViewModel().Wide(270), new FrontendTabViewModel(ClosedInAcademy).Wide(270));

    [TestScene("tab-bar")]
    static SceneObject Try()
    {
        var bar = new FrontendTabContainerViewModel();
        Select(FrontendTab.Home);
        return Page(bar);

        void Select(FrontendTab selected) => bar.Model = new()
        {
            Models = [.. Enum.GetValues<FrontendTab>().Select(tab =>
                new FrontendTabModel(tab, tab == selected, CtaModel: new(tab == FrontendTab.Store)) { OnTabClicked = () => Select(tab) })],
        };
    }
}
