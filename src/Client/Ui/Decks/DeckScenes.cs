/*
 * Builds one page with the filter, season picker, tabs, cards and verdicts of a deck, fed with
 * fixed data instead of services. Only the tabs react through code here: a press runs Select,
 * which replaces their model.
 */
using System.Reactive.Linq;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Filters;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Client.Ui.Seasons;

namespace Fieldmark.Client.Ui.Decks;

/// <summary>The controls around a deck, to look at and to press.</summary>
static class DeckScenes
{
    [TestScene("deck-controls")]
    static SceneObject Build()
    {
        var card = Observable.Return<CardData?>(CardScenes.Quillard);
        var picker = new CardCollectionSeasonPickerViewModel
        {
            Model = new(new SeasonButtonModel("Autumn lights"), HasPreviousSeason: true, false) { ShowChallengeWarning = true },
        };
        var tabs = new DeckTabContainerViewModel();
        var cards = new DeckSelectionCardContainerViewModel();
        var verdicts = new Row { Spacing = 12 }.At(32, 1500, 1016, 84);
        var page = Page(
            new CardCollectionFilterViewModel { Model = new() }.At(32, 40, 1016, 88),
            picker.At(32, 152, 1016, 84),
            tabs.At(32, 256, 1016, 96),
            cards.At(32, 384, 1016, 830),
            DeckRulesetViewModel.Line(out var rules).At(40, 1260, 1000, 52).Out(out var line),
            rules.At(112, 1320, 928, 110),
            verdicts);
        // One entry for each case of the verdict: null is valid, an empty list is pending, and two
        // codes are two broken rules.
        IReadOnlyList<string>?[] broken = [null, [], ["deck_size", "deck_goalkeeper"]];
        for (var i = 0; i < broken.Length; i++)
        {
            verdicts.Children(DeckRulesetViewModel.Chip().Out(out var chip));
            // Line and chip share a model, and the line is overwritten on each pass. It ends with
            // the third, so the page shows the invalid verdict and its two rules in full.
            line.Model = chip.Model = new(MatchType.Training + i, Observable.Return(broken[i]));
        }
        // Only the second card gets a boost, so both looks stand side by side.
        cards.Model = new([.. Enumerable.Range(0, 12).Select(i => new DeckSelectionCardModel(card, i == 1 ? new(new(2)) : null))]);
        Select(1);
        return page.WithPicturesOf(CardScenes.Quillard);

        void Select(int selected) => tabs.Model = new()
        {
            Models = [.. Enumerable.Range(1, 3).Select(number => Tab(number) with { Selected = number == selected })],
        };

        DeckTabModel Tab(int number) => new($"Deck {number}") { OnTabClicked = () => Select(number) };
    }
}
