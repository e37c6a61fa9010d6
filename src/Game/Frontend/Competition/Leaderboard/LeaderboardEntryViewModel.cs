/*
 * Draws one row of the table, and the captions above it. Both take their places from Columns and
 * PointsEdge by way of Cell, so numbers and captions stay in line. The constructor lays out the
 * fixed pieces and Show fills them for each model. Whether a boundary is drawn is set from
 * outside, since it depends on the bracket around the row.
 */
using System.Globalization;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Competition;

namespace Fieldmark.Game.Frontend.Competition.Leaderboard;

/// <summary>Place, name, record and points. The player's own row is chalk, and a strip marks those who go up or down.</summary>
public sealed class LeaderboardEntryViewModel : ModelView<LeaderboardEntryModel>
{
    const float Height = 80, ColumnWidth = 84, PointsEdge = 990;

    /// <summary>Wins, draws, losses and goal difference: the caption and the right edge of each.</summary>
    static readonly (LocalizedString Caption, float Edge)[] Columns =
        [("nameplate.wins", 690), ("nameplate.draws", 754), ("nameplate.loses", 818), ("nameplate.goalDifference", 904)];

    readonly Box _ground = new() { Radius = 24 }, _strip = new(), _boundary = new() { Radius = 2 };
    readonly Label _positionText = Plain("", Letters.Figures(52), TextAlign.Centre), _nameText = Plain("", Letters.Bold(42));
    readonly Label _scoreText = Plain("", Letters.Figures(56), TextAlign.Right);
    /// <summary>
    /// One label for each entry of Columns, in the same order, which Show relies on when it fills
    /// them.
    /// </summary>
    readonly Label[] _record = [.. Columns.Select(column => Cell(Plain("", Letters.Figures(42), TextAlign.Right), column.Edge, Height))];

    public LeaderboardEntryViewModel()
    {
        _nameText.Wrap = false;
        this.Tall(Height).Children(
            _ground,
            new Mask { Radius = 24 }.Children(_strip.Wide(14)),
            _positionText.At(20, 0, 64, Height),
            _nameText.At(94, 0, 520, Height),
            Cell(_scoreText, PointsEdge, Height),
            _boundary.Hidden()).Children([.. _record]);
    }

    /// <summary>Draws a line on the side of those who stay.</summary>
    public bool ShowsBoundary
    {
        set => _boundary.Object.Active = value;
    }

    public static SKColor ColourOf(PromotionState promotion) => promotion switch
    {
        PromotionState.Promotion => Palette.Go,
        PromotionState.Relegation => Palette.Error,
        _ => Palette.Quiet,
    };

    /// <summary>The line above the table that names its columns.</summary>
    /// <param name="record">The part of it that names the record.</param>
    public static SceneObject Captions(out SceneObject record)
    {
        // Kept as an object of its own, so that the screen can hide these four captions and leave
        // the one for the points.
        record = new SceneObject("Record", [.. Columns.Select(column => Caption(column.Caption, column.Edge))]);
        return new SceneObject("Captions", record, Caption("nameplate.points", PointsEdge));

        static Label Caption(LocalizedString text, float edge) =>
            Cell(Text(text, Letters.Condensed(32, Palette.Quiet), TextAlign.Right), edge, 44);
    }

    protected override void Show(LeaderboardEntryModel model)
    {
        var entry = model.Entry;
        _ground.Colour = entry.IsPlayer ? Palette.Chalk : Palette.Panel;
        _positionText.Colour = _nameText.Colour = _scoreText.Colour = entry.IsPlayer ? Palette.Ink : Palette.Chalk;
        (_positionText.Text, _scoreText.Text) = (Counts.InThousands(entry.Position), Counts.InThousands(entry.Points));
        _nameText.Text = entry.Profile.DisplayName;
        // In the order of Columns, since Zip pairs by position and would drop a surplus silently.
        // The format gives +3, -2 and 0 for the goal difference.
        string[] record =
            [$"{entry.Wins}", $"{entry.Draws}", $"{entry.Loses}", entry.GoalDifference.ToString("+0;-0;0", CultureInfo.InvariantCulture)];
        foreach (var (cell, text) in _record.Zip(record))
            (cell.Text, cell.Colour, cell.Object.Active) =
                (text, entry.IsPlayer ? Pieces.QuietOnChalk : Palette.Quiet, model.IsExtendedStats);
        _strip.Object.Active = model.Promotion != PromotionState.None;
        _strip.Colour = _boundary.Colour = ColourOf(model.Promotion);
        // Rows are 80 high with gaps of 8. Below a promoted row the line covers 82 to 86, the
        // middle of the gap; otherwise it lies at -6 to -2, in the gap above.
        _boundary.At(0, model.Promotion == PromotionState.Promotion ? Height + 2 : -6, 1016, 4);
    }

    /// <summary>
    /// Turns a right edge into a place: 690 gives 606 to 690. The next column begins at 670, so
    /// neighbours overlap, and only right alignment keeps short numbers apart.
    /// </summary>
    static Label Cell(Label label, float edge, float height) => label.At(edge - ColumnWidth, 0, ColumnWidth, height);
}
