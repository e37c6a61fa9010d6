/*
 * Lays the summary's cards out in a scrolling grid and runs their entrance. TransitionToModel sets
 * the model, hides the cards again, deals them out, waits for their pictures and then turns them
 * over page by page, scrolling along. Two kinds of ending run through it: the _hurry token,
 * cancelled by a click, only shortens pauses, while Destroyed stops the whole sequence and is
 * checked again after waits. Cell size and grid height are worked out anew whenever the children
 * have been processed.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Rewards.Summary;

/// <summary>
/// Deals the rewards out one after the other and turns them over together, as many at a time as can be seen. A click ends every wait.
/// </summary>
public sealed class RewardSummaryGachaCardContainerViewModel
    : BaseContainerViewModel<RewardSummaryGachaCardViewModel, RewardSummaryGachaCardContainerModel, RewardSummaryGachaCardModel>,
        IAnimatedViewModel<RewardSummaryGachaCardContainerModel?>,
        IPointerClick
{
    const int Columns = 3;
    const float SpawnGap = 0.2f, SpawnSeconds = 0.25f, RevealSeconds = 0.35f, LookSeconds = 0.8f, Margin = 20;

    readonly Grid _grid = new() { Alignment = new Vector2(0.5f), AlignsLastRow = true, Padding = new Insets(0, Margin) };
    readonly ScrollView _scroll;
    /// <summary>
    /// A cancelled source stays cancelled, so each transition that has cards begins with a new one.
    /// </summary>
    CancellationTokenSource _hurry = new();
    /// <summary>
    /// Once the player drags the list himself, it no longer scrolls along for the rest of this
    /// transition.
    /// </summary>
    bool _followsTurning;

    public RewardSummaryGachaCardContainerViewModel()
    {
        (Container, Template) = (_grid, static () => new());
        _scroll = new ScrollView { Content = _grid };
        _scroll.DragBegan += () => _followsTurning = false;
        this.And(_scroll).And(new Mask()).Children(_grid.Tall(0));
    }

    public async Task TransitionToModel(RewardSummaryGachaCardContainerModel? newModel)
    {
        Model = newModel;
        if (newModel?.Models is not { Count: > 0 })
            return;

        (_hurry, _followsTurning) = (new(), true);
        // Taking a model leaves a card dealt and face up. It must be put back to the start before
        // the first wait, or the rewards would be seen ahead of their turn.
        foreach (var card in ActiveViewModels)
        {
            card.Spawn(0);
            card.Reveal(0);
        }

        await SpawnCards(_hurry.Token);
        Destroyed.ThrowIfCancellationRequested();
        // No card is turned before all have their pictures. A click does not cut this wait short,
        // as only Destroyed is passed.
        await Runtime.Frames.Until(() => ActiveViewModels.All(card => card.HasPicture), Destroyed);
        foreach (var page in ActiveViewModels.Chunk(PageSize))
        {
            // The pause is for looking at the page before, so the first page has none.
            if (page[0] != ActiveViewModels[0])
                await this.Play(LookSeconds, static _ => { }, _hurry.Token);
            Destroyed.ThrowIfCancellationRequested();
            if (_followsTurning)
                _scroll.Show(page[^1], Margin, gliding: true);
            // The faces are made ready one after the other before the sound and the turn begin, so
            // that the whole page turns together.
            foreach (var card in page)
                await card.DrawFaceAhead();
            Destroyed.ThrowIfCancellationRequested();
            this.PostSound(AudioIds.EVENTS.UI_GACHA_REWARD_SUMMARY_REVEAL);
            await Task.WhenAll(page.Select(card => card.Play(RevealSeconds, card.Reveal)));
        }
    }

    /// <summary>How many cards can be seen as a whole.</summary>
    int PageSize => Columns * Math.Max(1, (int)((Object.Height - 2 * Margin + _grid.Spacing.Y) / (_grid.CellSize.Y + _grid.Spacing.Y)));

    public void OnClick(PointerData pointer) => _hurry.Cancel();

    /// <summary>One or two rewards are shown larger. When there are more than fit, the next row peeps in.</summary>
    protected override void OnAfterProcessChildren()
    {
        var count = ActiveViewModels.Count;
        var rows = (count + Columns - 1) / Columns;
        // Three columns take 3 * 300 + 2 * 40 = 980 of the width of 1080 that the summary gives,
        // and two larger cards 2 * 460 + 40 = 960.
        var width = count switch { 1 => 620, 2 => 460, _ => 300 };
        var height = width * CardLayout.Height / CardLayout.Width + RewardSummaryGachaCardViewModel.CaptionHeight;
        var gap = rows > 2 ? 20 : 76;
        (_grid.Columns, _grid.CellSize, _grid.Spacing) = (Math.Clamp(count, 1, Columns), new(width, height), new(40, gap));
        // There is one gap fewer than there are rows, hence the subtraction. The grid is at least
        // as tall as the view, which lets a few rows stand in its middle.
        _grid.Tall(Math.Max(Object.Height, rows * (height + gap) - gap + 2 * Margin));
    }

    Task SpawnCards(CancellationToken hurry) => Task.WhenAll(ActiveViewModels.Select(async (card, index) =>
    {
        // Nobody waits for what is dealt out of sight.
        await card.Play(Math.Min(index, PageSize) * SpawnGap, static _ => { }, hurry);
        // After a click the remaining cards arrive together, and would all sound at once.
        if (!hurry.IsCancellationRequested && !IsDestroyed && index < PageSize)
            card.PostSound(AudioIds.EVENTS.UI_GACHA_REWARD_SUMMARY_APPEAR);
        await card.Play(SpawnSeconds, card.Spawn);
    }));
}
