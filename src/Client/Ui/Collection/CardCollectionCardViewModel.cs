using System.Globalization;
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Client.Ui.Collection;

/// <summary>A card of a list: how many there are of it, and the one thing that can be done with it on this page.</summary>
public sealed class CardCollectionCardViewModel : ModelView<CardCollectionCardModel>
{
    const float PillHeight = 54, Gap = 5;

    /// <summary>Smaller tiles only have the card to press, and a small counter on its corner.</summary>
    const float SmallestWithPill = 160;

    static readonly Vector2 Counter = new(88, 60), SmallCounter = new(52, 40);

    readonly FullCardViewModel _frontendCardViewModel = new();
    readonly Button _cardButton = new(), _actionButton = new();
    readonly Shape _actionIcon = Icon("plus", 36, Palette.Ink);
    readonly Label _actionText = Plain("", Letters.Figures(44, Palette.Ink)), _copyCountText = Plain("", Letters.Figures(44, Palette.Ink), TextAlign.Centre);
    readonly Box _copyCountLayout = new() { Colour = SKColors.White, Radius = 22, Edge = 6, EdgeColour = Palette.Ink };
    readonly CardPrintableIndicatorViewModel _cardPrintableIndicator = new();
    readonly bool _hasPill;

    /// <param name="width">The card's; the tile is higher by what hangs below the card.</param>
    public CardCollectionCardViewModel(float width = 324)
    {
        _hasPill = width >= SmallestWithPill;
        var height = CardHeightOf(width);
        _actionText.Wrap = _copyCountText.Wrap = false;
        if (!_hasPill)
            (_copyCountText.Style, _copyCountLayout.Radius, _copyCountLayout.Edge) = (Letters.Figures(30, Palette.Ink), 14, 4);
        this.Sized(width, HeightOf(width)).Children(
            _cardButton.And(new ButtonAudio { AudioEventOnClick = AudioIds.EVENTS.UI_DECK_CARD_SELECT }).And(new PressLook()).At(0, 0, width, height).Children(_frontendCardViewModel),
            _copyCountLayout.Children(_copyCountText.Fill(new Insets(4, 0))),
            _cardPrintableIndicator.At(0, height + Gap - 3, CardPrintableIndicatorViewModel.Size, CardPrintableIndicatorViewModel.Size),
            _actionButton.And(new ButtonAudio()).And(new PressLook()).And(new Box { Colour = Palette.Chalk, Radius = PillHeight / 2 }).Centred(132, PillHeight, 0.5f, 1, 0, -PillHeight / 2).Children(
                new Row { Spacing = 10, Alignment = new Vector2(0.5f), Padding = new Insets(18, 0) }.Children(_actionIcon, _actionText)));
    }

    /// <summary>The counter of a last copy, which can't be given away.</summary>
    public SKColor LastCopyColour { get; init; } = Palette.Error;

    public bool AlwaysShowCopyCount { get; init; }

    /// <summary>Height of the whole tile for a card of this width.</summary>
    public static float HeightOf(float width) => CardHeightOf(width) + (width >= SmallestWithPill ? Gap + PillHeight : 0);

    protected override void Awake()
    {
        _cardButton.Clicked += () => Model?.OnCardPressed?.Invoke();
        _actionButton.Clicked += () => (Model == null ? null : ActionOf(Model).Press)?.Invoke();
    }

    protected override void Show(CardCollectionCardModel model)
    {
        Follow(model.FrontendCardModel, card => _frontendCardViewModel.Model = card);

        var (icon, text, isAllowed, _) = ActionOf(model);
        _actionButton.Object.Active = _hasPill && icon != null && isAllowed;
        if (icon != null)
        {
            _actionIcon.Path = Icons.Path(icon);
            if (model.Mode == CardCollectionCardMode.Transfers)
                _actionText.LocText = "cards.sell";
            else
                _actionText.Text = text;
            _actionText.Object.Active = model.Mode != CardCollectionCardMode.Remove;
            _actionButton.Object.Width = model.Mode is CardCollectionCardMode.Printing or CardCollectionCardMode.Transfers ? 200 : 132;
        }

        var isLastCopy = model is { Mode: CardCollectionCardMode.Transfers, CanTransfer: false };
        var count = CountOf(model);
        _copyCountLayout.Colour = isLastCopy ? LastCopyColour : SKColors.White;
        _copyCountText.Text = count;
        // A number that stands on the button already is not said twice.
        _copyCountLayout.Object.Active = (AlwaysShowCopyCount || model.Mode == CardCollectionCardMode.Transfers || model.CopyCount > 1)
            && !(_actionButton.Object.Active && text == count);
        // Below the card if that place is free, else on its corner.
        if (!_hasPill)
            _copyCountLayout.Centred(SmallCounter.X, SmallCounter.Y, 1, 0, -16, 10);
        else if (_actionButton.Object.Active)
            _copyCountLayout.Centred(Counter.X, Counter.Y, 1, 0, -34, 20);
        else
            _copyCountLayout.Centred(Counter.X, Counter.Y, 0.5f, 1, 0, -PillHeight / 2);

        _frontendCardViewModel.IsVeiled = isLastCopy || model.CopyCount < 1;
        _cardPrintableIndicator.Model = model.CardPrintableIndicatorModel;
    }

    static float CardHeightOf(float width) => MathF.Round(width * CardLayout.Height / CardLayout.Width);

    static string CountOf(CardCollectionCardModel model) => "x" + model.CopyCount.ToString(CultureInfo.InvariantCulture);

    static (string? Icon, string Text, bool IsAllowed, Action? Press) ActionOf(CardCollectionCardModel model) => model.Mode switch
    {
        CardCollectionCardMode.Printing => ("printer", model.PrintPrice ?? "", model.CanPrint, model.OnPrintPressed),
        CardCollectionCardMode.Releasing => ("recycle", CountOf(model), model.CanRelease, model.OnReleasePressed),
        CardCollectionCardMode.Transfers => ("tag", "", model.CanTransfer, model.OnTransferPressed),
        CardCollectionCardMode.Decks => ("plus", CountOf(model), model.CanAdd, model.OnAddPressed),
        CardCollectionCardMode.Remove => ("minus", "", model.CanRemove, model.OnCancelPressed),
        _ => default,
    };
}
