/*
 * Lays out the pass's banner, a line with the remaining replacements and a scrolling list of
 * challenge tickets. The constructor builds everything once; Show hands the partial models to the
 * banner and the list, and then chooses the texts around them.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Game.Frontend.SeasonPass;

namespace Fieldmark.Game.Frontend.Challenges;

/// <summary>A ticket for each challenge, below the banner of the pass that they fill.</summary>
public sealed class ChallengesScreenViewModel : ModelView<ChallengesScreenModel>
{
    readonly SeasonPassInfoViewModel _battlePassInfo = new();
    readonly Label _replacements = Text("", Letters.Condensed(36, Palette.Quiet));
    /// <summary>
    /// Stands below the tickets, or alone when there are none.
    /// </summary>
    readonly Label _note = Text("", Letters.Condensed(36, Palette.Quiet), TextAlign.Centre);
    readonly ChallengeSlotContainerViewModel _slots = new() { Template = static () => new() };

    public ChallengesScreenViewModel()
    {
        var title = Text("challenges.today", Letters.Dela(50)).Grow();
        this.Children(Dialog("challenges.title", out var back,
            _battlePassInfo,
            SideBySide(12, title, Icon("arrows-clockwise", 36, Palette.Quiet), _replacements).At(32, 520, 1016, 68),
            Scrolling(new Column { Spacing = 32, Padding = new Insets(32, 0, 32, 32) }.Children(
                _slots.And(new Column { Spacing = 20 }), _note)).At(0, 604, Stage.Width, Stage.Height - 604)));
        back.And(new NavigationButton());
    }

    protected override void Show(ChallengesScreenModel model)
    {
        _battlePassInfo.Model = model.BattlePassInfoModel;
        // Has to come before the note is chosen, because that counts the views which this model
        // brings about.
        _slots.Model = model.ChallengeSlotContainerModel;
        _replacements.LocText =
            new(model.ReplacementsRemaining > 0 ? "challenges.swaps" : "challenges.noSwaps", model.ReplacementsRemaining);
        // Challenges that have not arrived yet give an empty list, and so the same text as having
        // none.
        _note.LocText = _slots.ActiveViewModels.Count > 0 ? "challenges.where" : "challenges.none";
    }
}
