/*
 * Joins a search field, a button that empties it and a button for the filter. Typing runs Search,
 * which puts the text into a copy of the model's filter and hands that to OnParametersChanged.
 * Models coming back through Show set the field only while nobody is typing, and set the mark that
 * says a filter is on.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Filters;

/// <summary>The search bar above a list of cards, with the button for the filter at its right. It fills its place, 88 high.</summary>
public sealed class CardCollectionFilterViewModel : ModelView<CardCollectionFilterModel>
{
    const float FilterWidth = 200, IconWidth = 84;
    const int LongestTerm = 60;

    readonly TextField _searchInput = Field("search.hint", style: Letters.Condensed(38));
    readonly Button _filterButton = Button("search.filter", ButtonLook.Lamp, 38, "funnel-simple");
    readonly Button _stopSearchButton = new();
    readonly SceneObject _isFilterOn = Disc("check-fat", 44, Palette.Flare, Palette.Ink, iconSize: 26).Named("Filter is on");

    public CardCollectionFilterViewModel()
    {
        _searchInput.MaxLength = LongestTerm;
        _searchInput.Object.Get<Box>()!.Colour = Palette.Panel;
        // Keeps the text clear of the magnifying glass at the left and the stop button at the
        // right, both of which lie over the field.
        _searchInput.Label.Object.Parent!.Fill(new Insets(IconWidth, 0));
        _filterButton.Label().Style = Letters.Bold(40, Palette.Ink);
        // The centre is 200 + 20 + 42 = 262 from the right edge. The field ends 220 from it, so
        // the 84 wide button sits flush inside the field's end.
        _stopSearchButton.Named("Stop search").And(new ButtonAudio()).And(new PressLook { Pressed = 0.8f })
            .Centred(IconWidth, 88, 1, 0.5f, -FilterWidth - 20 - IconWidth / 2).Children(Icon("x-circle", 44).Centred(44, 44));
        this.Children(
            _searchInput.Fill(new Insets(0, 0, FilterWidth + 20, 0))
                .Children(Icon("magnifying-glass", 42, Palette.Quiet).Centred(42, 42, 0, 0.5f, 46)),
            _stopSearchButton.Hidden(),
            _filterButton.Centred(FilterWidth, 88, 1, 0.5f, -FilterWidth / 2),
            _isFilterOn.Centred(44, 44, 1, 0, -8, 6).Hidden());
    }

    protected override void Awake()
    {
        _filterButton.Clicked += () => Model?.OnFilterButtonPressed?.Invoke();
        // Sets Text and not SetWithoutNotify, since the list must hear through Search that the
        // term is gone.
        _stopSearchButton.Clicked += () => _searchInput.Text = "";
        _searchInput.Changed += Search;
    }

    protected override void Show(CardCollectionFilterModel model)
    {
        // Models follow the letters a frame late, and would take back the newest one.
        if (!_searchInput.IsEditing)
            _searchInput.SetWithoutNotify(model.StartingFilterParameters?.SearchTerm ?? "");
        // Goes by the field and not by the model, whose term may lag behind while the player
        // types.
        _stopSearchButton.Object.Active = _searchInput.Text.Length > 0;
        _isFilterOn.Active = model.IsFilterOn;
    }

    void Search(string text)
    {
        _stopSearchButton.Object.Active = text.Length > 0;
        // Only SearchTerm changes; the other fields stay as the model has them, or at their
        // defaults if it has no filter. An emptied field gives null, so that no term and an empty
        // one are the same to the list.
        Model?.OnParametersChanged?.Invoke((Model.StartingFilterParameters ?? default) with { SearchTerm = text.Length > 0 ? text : null });
    }
}
