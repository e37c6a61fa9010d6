/*
 * Lays the popup out once and refills only its title and week line for each model. The four rules
 * are fixed texts, so Show leaves them alone.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.Competition;

/// <summary>The name and the week of the cup, and its rules in short.</summary>
public sealed class CompetitionInfoPopupViewModel : ModelView<CompetitionInfoPopupModel>
{
    readonly Label _weekText = Text("", Letters.Bold(42, Palette.Lamp));
    readonly Popup _popup;

    public CompetitionInfoPopupViewModel()
    {
        _popup = InfoPopup.Build(
            _weekText.Tall(64),
            InfoPopup.Fact("trophy", Text("cup.rules.points")),
            InfoPopup.Fact("ranking", Text("cup.rules.leagues")),
            InfoPopup.Fact("lightning", Text("cup.rules.energy")),
            InfoPopup.Fact("cards", Text("cup.rules.deck")));
        this.Children(_popup);
    }

    protected override void Show(CompetitionInfoPopupModel model)
    {
        _popup.Title.Text = model.SeasonName;
        // Both numbers go in by name, for example CurrentWeek 2 and NumWeeks 6, so these names
        // must match those in the text.
        _weekText.LocText = new("cup.week", Values(("CurrentWeek", model.CurrentWeek), ("NumWeeks", model.NumWeeks)));
    }
}
