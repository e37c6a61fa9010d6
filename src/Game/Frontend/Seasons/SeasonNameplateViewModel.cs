using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Frontend.Seasons;

/// <summary>One line that names the cup and its week, or says that there is none.</summary>
public sealed class SeasonNameplateViewModel : ModelView<SeasonNameplateModel>
{
    readonly Label _text = Text("", Letters.Condensed(38, Palette.Quiet));

    public SeasonNameplateViewModel()
    {
        _text.Wrap = false;
        Object.Attach(_text);
    }

    protected override void Show(SeasonNameplateModel model) => _text.LocText = model.SeasonName.Length == 0
        ? "home.cup.none"
        : new LocTextData(
            "home.cup.week", model.SeasonName, Values(("CurrentWeek", model.CurrentWeek), ("NumWeeks", model.NumWeeks)));
}
