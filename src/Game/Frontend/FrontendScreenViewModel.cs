using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend;

/// <summary>The player's nameplate, the way to the settings, and a poster of the season.</summary>
public sealed class FrontendScreenViewModel : ModelView<FrontendScreenModel>
{
    readonly PlayerNameplateViewModel _nameplate = new(196);
    readonly Label _season = Plain("", Letters.Dela(84), TextAlign.Centre);
    readonly Button _settingsButton = IconButton("gear-six");

    public FrontendScreenViewModel()
    {
        this.Children(Page(
            _nameplate.At(32, 36, 872, 196),
            _settingsButton.At(928, 36, 120, 94),
            new Mask { Radius = 40 }.At(32, 256, 1016, 1632).Children(
                RingsAround(new Vector2(508, 620), 1180, 250, Inks.Dusk),
                new BakedGraphic(DrawStar),
                new Hill().At(0, 1290, 1016, 342),
                _season.At(40, 1350, 936, 100),
                Text("frontend.season", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre).At(40, 1460, 936, 60))));
    }

    protected override void Awake() => _settingsButton.Clicked += () => Model?.OnSettingsClicked();

    protected override void Show(FrontendScreenModel model)
    {
        _nameplate.Model = model.Player;
        _season.Text = model.SeasonName;
    }

    static void DrawStar(SKCanvas canvas, Vector2 size)
    {
        canvas.Translate(508, 940);
        canvas.Scale(1.9f);
        Footballer.Of("frontend", Pose.Joy).Draw(canvas);
    }

    [TestScene("frontend")]
    static SceneObject Try() =>
        new FrontendScreenViewModel { Model = new(
            new() { Name = "Northgate Rovers", CompetitionActive = true, LeagueIndex = 3, Points = 21, Wins = 6, Draws = 3, Loses = 2, GoalDifference = 9 },
            "Autumn lights", static () => { }) };
}
