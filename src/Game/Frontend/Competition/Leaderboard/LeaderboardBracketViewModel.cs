/*
 * Shows one bracket as a heading above a column of rows. The constructor gives the base class the
 * column and a template for the rows; one override fills the heading from the model, the other
 * decides for each row whether it draws a boundary.
 */
using Fieldmark.Client.PlayerState.Competition;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Competition.Leaderboard;

/// <summary>A dotted line with the name of a bracket, and its rows below it.</summary>
public sealed class LeaderboardBracketViewModel
    : BaseContainerViewModel<LeaderboardEntryViewModel, LeaderboardBracketModel, LeaderboardEntryModel>
{
    readonly Label _bracketNameText = Plain("", Letters.Bold(36));
    readonly Label _currentBracketIndicator = Text("cup.you", Letters.Condensed(32));
    readonly Shape _sign = Icon("minus", 36);
    readonly Dots _dots = Perforation(step: 14);

    public LeaderboardBracketViewModel()
    {
        var rows = new Column { Spacing = 8 };
        (Container, Template) = (rows, static () => new());
        this.And(new Column()).Children(SideBySide(14, _sign, _bracketNameText, _dots.Grow(), _currentBracketIndicator).Tall(64), rows);
    }

    protected override void OnBeforeProcessChildren()
    {
        var bracket = Model!;
        _bracketNameText.Text = bracket.Name;
        _currentBracketIndicator.Object.Active = bracket.CurrentBracket;
        // None stands for a bracket whose rows all stay and also for one whose rows part ways, so
        // a mixed bracket gets the dash and the quiet colour.
        _sign.Path = Art.Icons.Path(bracket.Promotion switch
        {
            PromotionState.Promotion => "arrow-up",
            PromotionState.Relegation => "arrow-down",
            _ => "minus",
        });
        _sign.Colour = _bracketNameText.Colour = LeaderboardEntryViewModel.ColourOf(bracket.Promotion);
        // Reads the colour just given to the sign, so it has to come after it. An alpha of 140 out
        // of 255 keeps the dots fainter than the name.
        _dots.Colour = _sign.Colour.WithAlpha(140);
    }

    // Where a zone ends with its bracket, the next dotted line says so already.
    protected override void OnAfterChildLayout(LeaderboardEntryViewModel view, LeaderboardEntryModel model) =>
        view.ShowsBoundary = model.Entry.IsLastPromoted && Model!.Promotion == PromotionState.None;
}

/// <summary>The brackets one below the other.</summary>
public sealed class LeaderboardBracketContainerViewModel
    : BaseContainerViewModel<LeaderboardBracketViewModel, LeaderboardBracketContainerModel, LeaderboardBracketModel>;
