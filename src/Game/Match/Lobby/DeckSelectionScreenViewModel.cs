/*
 * Lays out the deck screen and fills it from each model that arrives. The constructor builds the
 * tree and wires the buttons once; Show only passes the parts of the model to the child views. The
 * click handlers read Model when they are pressed, so they needn't be wired again for a new one.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Decks;
using Fieldmark.Client.Ui.Seasons;

namespace Fieldmark.Game.Match.Lobby;

/// <summary>The last look at a deck before a match.</summary>
public sealed class DeckSelectionScreenViewModel : ModelView<DeckSelectionScreenModel>
{
    readonly CardCollectionSeasonPickerViewModel _seasonPicker = new();
    readonly DeckTabContainerViewModel _deckTabs = new();
    readonly DeckSelectionCardContainerViewModel _cards = new();
    readonly DeckRulesetViewModel _ruleset;
    readonly DeckRuleContainerViewModel _brokenRules;
    readonly Label _title;
    readonly Label _summary = Text("lobby.deck.summary", Letters.Condensed(36, Palette.Quiet));
    readonly Label _empty = Text("lobby.deck.empty", Letters.Condensed(44, Palette.Quiet), TextAlign.Centre);
    readonly Button _editDeck = Button("lobby.deck.edit", ButtonLook.Raised, icon: "pencil-simple");
    readonly Button _findMatch = Button("lobby.deck.findMatch", textSize: 58);

    public DeckSelectionScreenViewModel()
    {
        // Yields two views, so that the broken rules can be placed apart from the line itself.
        _ruleset = DeckRulesetViewModel.Line(out _brokenRules);
        this.Children(Dialog(out _title, out var back,
            _seasonPicker.At(32, 152, 1016, 84),
            _deckTabs.At(32, 256, 1016, 96),
            _cards.At(32, 384, 1016, 1146),
            _empty.At(140, 860, 800, 160),
            new Box { Colour = Palette.Ink, Radius = 48 }.At(0, 1530, 1080, 440),
            _ruleset.At(40, 1556, 1000, 52),
            _summary.At(112, 1612, 928, 50),
            _editDeck.At(40, 1744, 330, 132),
            _findMatch.At(394, 1744, 646, 132),
            _brokenRules.At(410, 1720, 630, 180)));
        back.And(new NavigationButton());
        // The empty goalkeeper slot becomes a button of its own, which leads to the deck editor
        // like the edit button.
        _cards.EmptyGoalkeeperSlot!.And(new Button().Out(out var addGoalkeeper)).And(new ButtonAudio()).And(new PressLook());
        addGoalkeeper.Clicked += () => Model?.OnEditDeckPressed?.Invoke();
        _editDeck.Clicked += () => Model?.OnEditDeckPressed?.Invoke();
        _findMatch.Clicked += () => Model?.OnFindMatchPressed?.Invoke();
    }

    protected override void Show(DeckSelectionScreenModel model)
    {
        _title.LocText = MatchTypeNames.MatchTypeToLocalizedStringMapping.GetDataForId(model.MatchType);
        _seasonPicker.Model = model.CardCollectionSeasonPickerModel;
        _deckTabs.Model = model.DeckTabContainerModel;
        _cards.Model = model.DeckSelectionCardContainerModel;
        _ruleset.Model = model.DeckRulesetModel;
        // A missing list of cards counts as an empty deck.
        var size = model.DeckSelectionCardContainerModel.Models?.Count ?? 0;
        _summary.LocText = new("lobby.deck.summary", size);
        _empty.Object.Active = size == 0;
        // The verdict may change while the same model is shown. The list of broken rules lies over
        // the place of the find-match button, so only one of them may be active.
        Follow(model.DeckIsValid, isValid =>
            (_findMatch.Object.Active, _summary.Object.Active, _brokenRules.Object.Active) = (isValid, isValid, !isValid));
    }
}
