/*
 * Owns the popups of the cards page and puts them all under one object. They are opened in two
 * ways: directly, by a tile or by ShowHelp and ShowLimit, or as tutorials. Tutorials pairs a panel
 * with a test on the screen model, and the screen view model runs that test at each Show to enable
 * or disable the popup.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Game.Collection.Releasing;
using Fieldmark.Game.Collection.Transfers;
using static Fieldmark.Client.Ui.Panels.GenericInfoPopupViewModel;

namespace Fieldmark.Game.Collection.Overview;

/// <summary>The questions and explanations of the cards page. They cover the tab bar too.</summary>
public sealed class CardsPagePopups : Component
{
    /// <summary>
    /// ShowHelp looks a tab up here without a fallback and would throw for a missing key, so a new
    /// tab needs an entry. Config is the last part of the path that Opening builds.
    /// </summary>
    readonly Dictionary<CardCollectionTab, (string Config, GenericInfoPopupViewModel Popup)> _help = new()
    {
        [CardCollectionTab.View] = ("cards", Lesson("collection.help.view", "CardsScreenPopup", null, "cards", "funnel-simple", "stack")),
        [CardCollectionTab.Printing] = ("cards-printing",
            Lesson("collection.help.printing", "PrintingScreenPopup", "card_printing", "printer", "cards", "package")),
        [CardCollectionTab.Releasing] = ("cards-release",
            Lesson("collection.help.releasing", "ReleaseScreenPopup", "card_release", "coins", "shield", "recycle")),
        [CardCollectionTab.Transfers] = ("cards-transfers",
            Lesson("collection.help.transfers", "TransfersScreenPopup", "card_transfers", "tag", "arrows-left-right", "minus")),
        [CardCollectionTab.Decks] = ("cards-decks",
            Lesson("collection.help.decks", "DecksScreenPopup", "decks", "stack", "plus", "check-circle")),
    };

    /// <summary>
    /// Serves both a press on a goalkeeper who is held back, through ShowLimit, and the tutorial
    /// that comes up when the page holds one back.
    /// </summary>
    readonly GenericInfoPopupViewModel _goalkeeperLimit =
        Lesson("collection.help.goalkeeperLimit", "TransfersGKLimitScreenPopup", null, "hand-palm");

    readonly GenericInfoPopupViewModel _outfieldLimit =
        Lesson("collection.help.outfieldLimit", "TransfersOutfieldLimitScreenPopup", null, "users-three");

    public CardsPagePopups()
    {
        // The popup properties have initializers, which run before this body, so they exist by
        // now.
        this.And(new OverPages()).Children(ConfirmRelease, ConfirmTransfer, ChoosePrintableCopy, _goalkeeperLimit, _outfieldLimit);
        foreach (var (_, popup) in _help.Values)
            this.Children(popup);
    }

    public ConfirmReleasePopupViewModel ConfirmRelease { get; } = new();

    public ConfirmTransferPopupViewModel ConfirmTransfer { get; } = new();

    public ChoosePrintableCopyPopupViewModel ChoosePrintableCopy { get; } = new();

    /// <summary>What opens by itself until it has been read: each tab's help, and each limit as soon as it holds a card back.</summary>
    public Tutorial[] Tutorials() =>
    [
        .. _help.Select(static help => Opening(help.Value.Config, help.Value.Popup, page => page.Mode == help.Key)),
        Opening("cards-transfers-gk-limit", _goalkeeperLimit, static page => page.HoldsBack(goalkeepers: true)),
        Opening("cards-transfers-outfield-limit", _outfieldLimit, static page => page.HoldsBack(goalkeepers: false)),
    ];

    public void ShowHelp(CardCollectionTab tab) => _help[tab].Popup.Object.Active = true;

    /// <summary>Says why a card can't be listed: a whole team has to stay.</summary>
    public void ShowLimit(bool isGoalkeeper) => (isGoalkeeper ? _goalkeeperLimit : _outfieldLimit).Object.Active = true;

    /// <summary>
    /// Wraps an existing panel instead of making one, so the tutorial and a direct opening show the
    /// same object. For the printing tab the path becomes "/frontend/popups/cards-printing".
    /// </summary>
    static Tutorial Opening(string config, GenericInfoPopupViewModel popup, Func<CardCollectionScreenModel, bool> isDue) => new(
        new ConfigurablePopup("/frontend/popups/" + config)
        {
            OnlyOnTab = ConfigurablePopup.FrontendTabFlags.Cards, PopupObject = popup.Object,
        },
        isDue);

    /// <summary>
    /// Goes through the children, so it reaches whatever the constructor has attached; a popup kept
    /// elsewhere would stay open. It leaves Enabled on the tutorials as it is.
    /// </summary>
    public void HideAll()
    {
        foreach (var popup in Object.Children)
            popup.Active = false;
    }
}

/// <summary>An explanation of the cards page, and what the page shows when it is time for it.</summary>
public sealed record Tutorial(ConfigurablePopup Popup, Func<CardCollectionScreenModel, bool> IsDue);
