/*
 * Fills the popup with an offer's title and its text, split at blank lines into paragraphs. Each
 * paragraph becomes plain sentences, or a table when at least two of its lines look like a name
 * and a value. Links in the sentences go through Open.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Store.Details;

/// <summary>Shows the backend's text about an offer, whose links lead to the browser. Lines such as "Tier 2: 20%" become a table.</summary>
public sealed class StoreItemPopupViewModel : ModelView<StoreItemPopupModel>
{
    /// <summary>Longer names and values are sentences.</summary>
    const int LongestCell = 24;

    readonly Label _titleText = Plain("", Letters.Dela(64));
    readonly Column _contents = new() { Spacing = 28 };

    public StoreItemPopupViewModel()
    {
        (_titleText.Wrap, _titleText.SmallestScale) = (false, 0.6f);
        this.Children(InfoPopup.Frame(_titleText, out var ok, _contents).Closable());
        ok.And(new NavigationButton());
    }

    protected override void Show(StoreItemPopupModel model)
    {
        _titleText.Text = model.ItemName;
        // The children are copied first, because destroying them can change the list being walked.
        foreach (var paragraph in _contents.Object.Children.ToArray())
            paragraph.Destroy();
        foreach (var paragraph in model.ItemContents.Split("\n\n"))
            _contents.Children(Paragraph(paragraph.Split('\n')));
    }

    SceneObject Paragraph(string[] lines)
    {
        // "Tier 2: 20%" splits into two cells and may be a row. A line with two colons followed by
        // spaces gives three cells and stays a sentence.
        var rows = lines.Select(line => line.Split(": ")).Where(IsRow).ToArray();
        if (rows.Length < 2)
            return Sentences(lines);
        var table = new Grid { Columns = 2, CellSize = new Vector2(412, 56), Spacing = new Vector2(16, 8) };
        foreach (var row in rows)
            table.Children(Row(row[0], row[1]));
        // Lines that are no rows are gathered above the table, even if they stood between or below
        // its rows.
        var others = lines.Where(line => !IsRow(line.Split(": "))).ToArray();
        return new Column { Spacing = 12 }.Children(others.Length > 0 ? Sentences(others) : null, table);
    }

    Label Sentences(string[] lines)
    {
        var text = new Label { Text = string.Join('\n', lines), Style = Letters.Condensed(40), MaxLines = 30 };
        text.With(new LinkArea()).Clicked += Open;
        return text;
    }

    /// <summary>
    /// Both cells need 1 to 24 characters, so a line that ends in ": " is not a row.
    /// </summary>
    static bool IsRow(string[] cells) => cells.Length == 2 && cells.All(cell => cell.Length is > 0 and <= LongestCell);

    static SceneObject Row(string name, string value)
    {
        var label = new Label { Text = name, Style = Letters.Condensed(36, Palette.Quiet), Wrap = false };
        var share = new Label { Text = value, Style = Letters.Figures(42, Palette.Lamp), Wrap = false };
        return new Row { Spacing = 12, Padding = new Insets(20, 0), Alignment = new Vector2(0, 0.5f) }
            .And(new Box { Colour = Palette.Ink, Radius = 16 }).Children(label.Grow(), share);
    }

    /// <summary>The text comes from outside, so nothing but a page of the web is opened.</summary>
    void Open(string link)
    {
        if (Uri.TryCreate(link, UriKind.Absolute, out var address) && address.Scheme is "http" or "https")
            Runtime.Device.OpenUrl(link);
    }
}
