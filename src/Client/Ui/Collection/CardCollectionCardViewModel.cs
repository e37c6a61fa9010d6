/*
 * Builds a tile from a card face, a copy counter, a printing mark and one action button, then fits
 * them to the mode of its model. The width given at construction fixes one of two layouts: from
 * 160 on, button and counter can hang in a row below the card; under that they sit on its corners.
 * Show asks ActionOf for icon, text and permission, and settles the button before the counter,
 * whose visibility and place depend on it. Presses go back to the model's delegates.
 */
using System.Globalization;
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Client.Ui.Collection;

/// <summary>A card of a list: how many there are of it, and the one thing that can be done with it on this page.</summary>
public sealed class CardCollectionCardViewModel : ModelView<CardCollectionCardModel>
{
    const float PillHeight = 54, Gap = 5, DiscSize = 46;

    /// <summary>Smaller tiles have nothing below the card: their button and their counter lie on its corners.</summary>
    const float SmallestWithPill = 160;

    static readonly Vector2 Counter = new(88, 60), SmallCounter = new(56, 42);

    readonly FullCardViewModel _frontendCardViewModel;
    readonly Button _cardButton = new(), _actionButton = new();
    readonly ButtonAudio _actionAudio = new();
    readonly Shape _actionIcon = Icon("plus", 36, Palette.Ink);
    readonly Label _actionText = Plain("", Letters.Figures(44, Palette.Ink));
    readonly Label _copyCountText = Plain("", Letters.Figures(44, Palette.Ink), TextAlign.Centre);
    readonly Box _copyCountLayout = new() { Colour = SKColors.White, Radius = 22, Edge = 6, EdgeColour = Palette.Ink };
    readonly CardPrintableIndicatorViewModel _cardPrintableIndicator = new();
    readonly bool _hasPill;

    /// <param name="width">The card's; the tile is higher by what hangs below the card.</param>
    public CardCollectionCardViewModel(float width = 324)
    {
        const float mark = CardPrintableIndicatorViewModel.Size;
        // Fixed for the life of the tile: the children are laid out for it here, and later methods
        // only read it.
        _hasPill = width >= SmallestWithPill;
        _frontendCardViewModel = new() { IsSmall = !_hasPill };
        var height = CardLayout.HeightAt(width);
        _actionText.Wrap = _copyCountText.Wrap = false;
        _cardButton.And(new ButtonAudio { AudioEventOnClick = AudioIds.EVENTS.UI_DECK_CARD_SELECT }).And(new PressLook());
        _actionButton.Named("Action").And(_actionAudio).And(new PressLook { Pressed = 0.9f }).And(new HitArea { Margin = 12 });
        if (_hasPill)
        {
            _cardPrintableIndicator.At(0, height + Gap - 3, mark, mark);
            _actionButton.And(new Box { Colour = Palette.Chalk, Radius = PillHeight / 2 })
                .Centred(132, PillHeight, 0.5f, 1, 0, -PillHeight / 2)
                .Children(new Row { Spacing = 10, Alignment = new(0.5f), Padding = new Insets(18, 0) }.Children(_actionIcon, _actionText));
        }
        else
        {
            (_copyCountText.Style, _copyCountLayout.Radius, _copyCountLayout.Edge) = (Letters.Figures(32, Palette.Ink), 14, 4);
            _copyCountLayout.Centred(SmallCounter.X, SmallCounter.Y, 0, 0, 20, 14);
            _cardPrintableIndicator.Centred(mark, mark, 0, 1, 16, -16).Scaled(DiscSize / mark);
            _actionButton.And(new Box { Colour = Palette.Chalk, Radius = DiscSize / 2, Edge = 4, EdgeColour = Palette.Ink })
                .Centred(DiscSize, DiscSize, 1, 0, -14, 14).Children(_actionIcon.Centred(26, 26));
        }
        // Without a mode HeightOf counts the row below, so a wide tile is 59 higher than its card
        // even when it comes to show a View model.
        this.Sized(width, HeightOf(width)).Children(
            _cardButton.At(0, 0, width, height).Children(_frontendCardViewModel),
            _copyCountLayout.Children(_copyCountText.Fill(new Insets(4, 0))),
            _cardPrintableIndicator,
            _actionButton);
    }

    /// <summary>The counter of a last copy, which can't be given away.</summary>
    public SKColor LastCopyColour { get; init; } = Palette.Error;

    public bool AlwaysShowCopyCount { get; init; }

    /// <summary>Height of the whole tile for a card of this width. Where cards are only looked at, nothing hangs below them.</summary>
    public static float HeightOf(float width, CardCollectionCardMode? mode = null) =>
        CardLayout.HeightAt(width) + (width >= SmallestWithPill && mode != CardCollectionCardMode.View ? Gap + PillHeight : 0);

    protected override void Awake()
    {
        // Both handlers look up Model at the press, so one subscription serves whichever model the
        // tile holds by then.
        _cardButton.Clicked += () => Model?.OnCardPressed?.Invoke();
        _actionButton.Clicked += () => (Model == null ? null : ActionOf(Model).Press)?.Invoke();
    }

    protected override void Show(CardCollectionCardModel model)
    {
        Follow(model.FrontendCardModel, _frontendCardViewModel.ShowIfOther);
        _cardButton.Interactable = model.OnCardPressed != null;

        var (icon, text, isAllowed, _) = ActionOf(model);
        // View has no action, so its icon is null and the button goes; an action that isn't
        // allowed hides it too, rather than greying it.
        _actionButton.Object.Active = icon != null && isAllowed;
        if (icon != null)
            ShowAction(model.Mode, icon, text);

        // Goes by CanTransfer and not by the count, and only in Transfers.
        var isLastCopy = model is { Mode: CardCollectionCardMode.Transfers, CanTransfer: false };
        // Three copies in Decks put ×3 on the pill, so the counter hides; with CanAdd false the
        // button is gone and the counter shows. A small tile has no text on its button and keeps
        // its counter.
        var count = CountOf(model);
        _copyCountLayout.Colour = isLastCopy ? LastCopyColour : SKColors.White;
        _copyCountText.Text = count;
        // A number that stands on the button already is not said twice.
        _copyCountLayout.Object.Active = (AlwaysShowCopyCount || model.Mode == CardCollectionCardMode.Transfers || model.CopyCount > 1)
            && !(_hasPill && _actionButton.Object.Active && text == count);
        // Has to follow the two Active flags and the button's width, because PlaceCounter reads
        // all three.
        if (_hasPill)
            PlaceCounter(hasRowBelow: model.Mode != CardCollectionCardMode.View);

        _frontendCardViewModel.IsVeiled = isLastCopy || model.CopyCount < 1;
        _cardPrintableIndicator.Model = model.CardPrintableIndicatorModel;
    }

    void ShowAction(CardCollectionCardMode mode, string icon, string text)
    {
        _actionIcon.Path = Icons.Path(icon);
        _actionAudio.AudioEventOnClick = mode switch
        {
            CardCollectionCardMode.Printing => AudioIds.EVENTS.UI_DECK_CARD_PRINT,
            CardCollectionCardMode.Decks => AudioIds.EVENTS.UI_DECK_CARD_SELECT,
            CardCollectionCardMode.Remove => AudioIds.EVENTS.UI_DECK_CARD_DESELECT,
            _ => AudioIds.EVENTS.UI_BTN_STANDARD_RELEASE,
        };
        if (!_hasPill)
            return;
        // ActionOf returns an empty text for Transfers, which can't equal the count, so the
        // counter stays beside this label.
        if (mode == CardCollectionCardMode.Transfers)
            _actionText.LocText = "cards.sell";
        else
            _actionText.Text = text;
        // The wider pill still leaves room for the counter: 224 + 10 + 88 is 322, within the
        // default card width of 324.
        _actionButton.Object.Width = mode is CardCollectionCardMode.Printing or CardCollectionCardMode.Transfers ? 224 : 132;
    }

    /// <summary>Below the card, beside the button if there is one. Where nothing hangs there, on the card, below its crest.</summary>
    void PlaceCounter(bool hasRowBelow)
    {
        // Button and counter are centred as a pair, 10 apart. A button of 132 moves left by 49 and
        // the counter right by 71, so they cover -115 to 17 and 27 to 115 about the middle. One
        // that stands alone in the row gets no shift.
        const float apart = 10;
        var (button, counter) = (_actionButton.Object, _copyCountLayout.Object);
        var hasBoth = button.Active && counter.Active;
        button.Centred(button.Width, PillHeight, 0.5f, 1, hasBoth ? -(Counter.X + apart) / 2 : 0, -PillHeight / 2);
        if (hasRowBelow)
            counter.Centred(Counter.X, Counter.Y, 0.5f, 1, hasBoth ? (button.Width + apart) / 2 : 0, -PillHeight / 2);
        else
            counter.Centred(Counter.X, Counter.Y, 1, 0, -34, CardLayout.BelowCrestAt(Object.Width) + Counter.Y / 2);
    }

    static string CountOf(CardCollectionCardModel model) => "×" + model.CopyCount.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// View falls through to default, where icon, handler and even the text are null, so Show tests
    /// the icon before it hands the text on.
    /// </summary>
    static (string? Icon, string Text, bool IsAllowed, Action? Press) ActionOf(CardCollectionCardModel model) => model.Mode switch
    {
        CardCollectionCardMode.Printing => ("printer", model.PrintPrice ?? "", model.CanPrint, model.OnPrintPressed),
        CardCollectionCardMode.Releasing => ("recycle", CountOf(model), model.CanRelease, model.OnReleasePressed),
        CardCollectionCardMode.Transfers => ("tag", "", model.CanTransfer, model.OnTransferPressed),
        CardCollectionCardMode.Decks => ("plus", CountOf(model), model.CanAdd, model.OnAddPressed),
        CardCollectionCardMode.Remove => ("minus", CountOf(model), model.CanRemove, model.OnCancelPressed),
        _ => default,
    };
}
