/*
 * Lays out the deck drawer and refreshes it from each new model. UpdateLayout passes the cards to
 * a CardStrip, writes the counter and hands the dropdown and rulesets their own models. The first
 * broken rule comes by a separate route: a subscription to the first ruleset, which can change the
 * text between two models. Pulling the drawer up only changes the strip's Spread.
 */
using System.Reactive.Disposables;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Decks;
using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Collection.Drawers;

/// <summary>Which deck, where it may be played, and its cards: in a row, or all at a glance when the drawer is pulled up.</summary>
public sealed class CardCollectionDecksDrawerViewModel : CardCollectionDrawerViewModel<CardCollectionDecksDrawerModel>
{
    /// <summary>Without the deck's name, {0}, which stands right above.</summary>
    const string CardCounterFormat = "{1}/{2}";

    readonly CardStrip _cards = new();
    readonly DropdownViewModel _deckDropdown = new();
    readonly DeckRulesetContainerViewModel _rulesets = new() { Template = DeckRulesetViewModel.Chip };
    readonly Label _cardCounterText = Plain("", Letters.Figures(44)), _firstFaultText = DrawerParts.Remark();
    /// <summary>
    /// Holds one subscription at a time; assigning the next disposes the one before, so an earlier
    /// deck's verdict can't overwrite the present one.
    /// </summary>
    readonly SerialDisposable _verdict = new();

    public CardCollectionDecksDrawerViewModel() : base(DrawerParts.Height, expandedHeight: 1624)
    {
        _cardCounterText.Wrap = _firstFaultText.Wrap = false;
        Content.Children(
            _deckDropdown.At(32, 44, 212, 84),
            DrawerParts.InfoButton(44).Out(out var help),
            SideBySide(14).At(32, 132, 1016, 50).Children(
                _cardCounterText, Icon("cards", 40, Palette.Lamp), _firstFaultText),
            _cards.Fill(new Insets(0, 180, 0, Stage.Height - FrontendPage.Height)),
            _rulesets.And(new Row { Spacing = 8 }).At(256, 44, 696, 84));
        help.Clicked += () => Model?.OnHelpPressed?.Invoke();
    }

    protected override void UpdateLayout(CardCollectionDecksDrawerModel model)
    {
        var cards = model.CardCollectionCardContainerModel;
        // DeckKey tells the strip whether this is still the same deck: if so the cards move to
        // their places, otherwise they are simply there.
        _cards.Show(model.DeckKey, cards.Models ?? [], lacksGoalkeeper: !cards.HasGoalkeeper);
        _deckDropdown.Model = model.DeckDropdownModel;
        _cardCounterText.Text = string.Format(null, CardCounterFormat, model.DeckName, model.DeckSize, model.MaxDeckSize);
        // A full deck is still fine: 30/30 stays chalk, 31/30 turns to the error colour.
        _cardCounterText.Colour = model.DeckSize > model.MaxDeckSize ? Palette.Error : Palette.Chalk;
        // The page is remade often, so an unchanged ruleset model keeps its subscription instead
        // of starting anew.
        if (_rulesets.Model == model.DeckRulesetContainerModel)
            return;
        _rulesets.Model = model.DeckRulesetContainerModel;
        _verdict.Disposable = model.DeckRulesetContainerModel.Models?[0].BrokenRules.Subscribe(ShowFirstFault);
    }

    protected override void OnExpansionChanged(float expansion) => _cards.Spread = expansion;

    protected override void OnDestroy() => _verdict.Dispose();

    void ShowFirstFault(IReadOnlyList<string>? broken)
    {
        // Null and an empty list both hide the text; otherwise the first code alone is described.
        _firstFaultText.Object.Active = broken is [_, ..];
        if (broken is [var code, ..])
            _firstFaultText.LocText = new DeckRuleModel(code).Description;
    }
}
