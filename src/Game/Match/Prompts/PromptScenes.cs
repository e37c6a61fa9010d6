/*
 * Builds test scenes that show the prompts and lessons without a running match. Most scenes fill a
 * view with a handmade model and lay it over the HUD through HudScenes.Over; dialogs take the way
 * through Opened, which makes them visible first. Models that are set by hand skip the
 * constructors that read a game, so flags such as ShowConfirmation have to agree with the counts
 * beside them.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.MatchState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Recorded;
using Fieldmark.Game.Match.Tutorial;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>Everything that a match asks or explains.</summary>
static class PromptScenes
{
    /// <summary>
    /// A single long word for the card's name in both questions, which shows whether their texts
    /// still fit.
    /// </summary>
    const string LongSurname = "Hinterstoisser";

    [TestScene("prompt-discard")]
    static SceneObject Discard() => HudScenes.Over(
        pitch: new DiscardSelectionViewModel { Model = new(Show: true, Optional: false, Remaining: 2) }, warnsOfFullHand: false);

    [TestScene("prompt-discard-optional")]
    static SceneObject OptionalDiscard() => HudScenes.Over(
        pitch: new DiscardSelectionViewModel { Model = new(Show: true, Optional: true, Remaining: 1) }, warnsOfFullHand: false);

    /// <summary>
    /// IsHolding switches the same view from its line above the hand to the drop area.
    /// </summary>
    [TestScene("prompt-discard-held")]
    static SceneObject HeldDiscard() => HudScenes.Over(
        pitch: new DiscardSelectionViewModel { Model = new(Show: true, Optional: true, Remaining: 1, IsHolding: true) });

    /// <summary>
    /// One card picked out of a limit of 1 is a count that Requests.Allows would accept, hence
    /// ShowConfirmation is true. No time model is given, so the ring gets null.
    /// </summary>
    [TestScene("prompt-pitch")]
    static SceneObject PickOnPitch() => HudScenes.Over(all: new ActiveCardSelectionViewModel
    {
        Model = new()
        {
            Show = true, SelectionLimit = 1, NumSelected = 1, ShowConfirmation = true, AmongOpponents = true, CanSurrender = true,
        },
    });

    [TestScene("prompt-cards")]
    static SceneObject PickCards()
    {
        var view = new PickCardsSelectionViewModel();
        // The references differ by their index, so a touched card can be told from its neighbours.
        // The first card alone is selected, which fits Num = 1 and makes the confirm button name
        // that card.
        var cards = RecordedMatch.Cards.Values.Take(3)
            .Select((card, i) => new SelectionCardModel(FullCardModel.Of(card), new(0, i), i == 0));
        // The model waits for OnStart because its clock is built from view.Runtime, which is read
        // inside the callback and not while the scene is being put together.
        return HudScenes.Over(all: view.And(new RecordedPictures()).And(new OnStart(() => view.Model = new()
        {
            Show = true, Num = 1, Optional = true, ShowConfirmation = true, SelectionCardContainerModel = new(cards),
            InputTimeModel = HudScenes.Turn(view.Runtime, 42).InputTimeModel,
        })));
    }

    [TestScene("prompt-discard-question")]
    static SceneObject DiscardQuestion() => Opened(new DiscardConfirmationScreenViewModel { Model = new() { CardName = LongSurname } });

    [TestScene("prompt-choice")]
    static SceneObject Choice() => Opened(new PlayCardChoiceViewModel { Model = new() { CardName = LongSurname, Energy = 4 } });

    [TestScene("prompt-surrender")]
    static SceneObject Surrender() =>
        Opened(new SurrenderConfirmationScreenViewModel { Model = new() { OpponentName = HudScenes.LongestName, IsCupLocked = true } });

    [TestScene("prompt-surrender-cup")]
    static SceneObject SurrenderInTheCup() => Opened(new SurrenderConfirmationScreenViewModel
    {
        Model = new() { OpponentName = HudScenes.LongestName, Mode = GameMode.Competitive, MaxGoals = 3 },
    });

    [TestScene("prompt-reconnecting")]
    static SceneObject Reconnecting()
    {
        var view = new ReconnectionScreenViewModel();
        // The arc stands still until this is called; showing the screen does not set it turning.
        view.ShowAnimation(true);
        return Opened(view);
    }

    [TestScene("lesson-panel")]
    static SceneObject LessonPanel() => Opened(new FtuePopupViewModel("academy.matchIntro.title", "academy.matchIntro.text"));

    [TestScene("lesson-tooltip")]
    static SceneObject LessonTooltip()
    {
        var view = new TooltipViewModel();
        // Stands in for the place the tooltip points at: from 900 to 1060 across and from 1800 to
        // 1908 down.
        var energy = SKRect.Create(900, 1800, 160, 108);
        return HudScenes.Over(all: view.And(new OnStart(() =>
            view.Model = new() { Text = "academy.highlightEnergyRework", Blocking = true, TargetRect = energy })));
    }

    static SceneObject Opened(SceneObject dialog)
    {
        // Views such as the discard question, the choice and the reconnection screen hide
        // themselves in their constructors, so without this the scene would show the HUD alone.
        dialog.Active = true;
        return HudScenes.Over(all: dialog);
    }
}
