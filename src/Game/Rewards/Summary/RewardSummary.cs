/*
 * Shows what an opening has brought: a headline in words, the dealt cards, the collection score
 * and a button to go on. Show fills all of these from one list of rewards and then either fades
 * the page in while the cards are dealt, or puts everything in its final state at once. A single
 * gliding value, _shown, rules how visible the page is, whether it takes input and whether it
 * counts as covering what lies behind it.
 */
using System.Globalization;
using Fieldmark.Art;
using Fieldmark.Client.PlayerState.Rewards;

namespace Fieldmark.Game.Rewards.Summary;

/// <summary>The last page of an opening: all rewards, what they come to, and the way on.</summary>
sealed class RewardSummary : Component
{
    const float FadeSeconds = 0.3f;

    static readonly SKColor[] Rings = [new(0xff4f1445), new(0xff661a4a), new(0xff7f244d), new(0xff9c3450), new(0xffbe4a52)];

    readonly RewardSummaryGachaCardContainerViewModel _cards = new();
    readonly Label _inWords = Plain("", Letters.Condensed(40, new SKColor(0xfff3c6d2)), TextAlign.Centre);
    readonly Label _scoreText = Plain("", Letters.Figures(62)), _gainText = Plain("", Letters.Figures(50, Palette.BoostedOnDark));
    readonly SceneObject _score;
    readonly Layer _layer = new();
    readonly SideLight _sides = new() { Colour = Rings[2] };
    /// <summary>
    /// Runs from 0 to 1. Page, side lights and input all hang on this one value, so they can't get
    /// out of step.
    /// </summary>
    readonly Glide _shown;

    public RewardSummary()
    {
        // The button lies where "open all" was: the second half of a double click must not reach it.
        _shown = new Glide(this, shown => (_layer.Alpha, _layer.Interactable, _sides.Shown) = (shown, shown >= 1, shown));
        _score = new Row { Spacing = 16, Padding = new Insets(32, 0), Alignment = new Vector2(0, 0.5f) }
            .And(new Box { Colour = Palette.Ink, Radius = 32 })
            .Children(
                Icon("sparkle", 50, Palette.Lamp),
                Text("rewards.summary.collection", Letters.Condensed(38, Palette.Quiet)).Grow(),
                _scoreText,
                _gainText);
        this.And(_layer).And(new StageCover()).And(_sides).Blocking().Children(
            new BakedGraphic(static (canvas, _) => ColourRun.Draw(canvas, Rings, 540, 840, 980, 360)),
            Text("rewards.summary.title", Letters.Dela(92), TextAlign.Centre).At(40, 60, 1000, 120),
            _inWords.At(40, 176, 1000, 52),
            _cards,
            _score.At(40, 1572, 1000, 96),
            ContinueButton.At(40, 1744, 1000, 128));
    }

    public Button ContinueButton { get; } = Button("rewards.summary.continue", textSize: 56);

    /// <summary>
    /// False during the fade, while what lies behind still shows through.
    /// </summary>
    public bool CoversAll => IsLive && _shown.Value >= 1;

    /// <param name="startingScore">None when players don't see their score.</param>
    public Task Show(IReadOnlyList<SingleRewardData> rewards, string? cardBackId, int? startingScore, bool animated)
    {
        var gain = rewards.Sum(reward => reward.CollectionValueDelta);
        // The score row needs both a score that may be seen and a change to tell of. Rewards that
        // add nothing leave it out even when a starting score is given.
        _score.Active = startingScore != null && gain != 0;
        // The cards take over the room of a missing score row. With it they end at 250 + 1290 =
        // 1540, 32 above the row; without it at 1712, 32 above the button.
        _cards.At(0, 250, 1080, _score.Active ? 1290 : 1462);
        // This is the total after the gain: a start of 1240 and a gain of 35 give 1275.
        _scoreText.Text = Counts.InThousands((startingScore ?? 0) + gain);
        _gainText.Text = gain.ToString("+0;-0", CultureInfo.InvariantCulture);
        _inWords.LocText = InWords(rewards);
        Object.Active = true;

        var cards = new RewardSummaryGachaCardContainerModel(rewards, cardBackId);
        if (animated)
        {
            // Begins at zero again, so a page that was shown before fades in anew. The task ends
            // when both the fade and the dealing have ended.
            _shown.Set(0);
            return Task.WhenAll(_shown.To(1, FadeSeconds), _cards.TransitionToModel(cards));
        }

        _shown.Set(1);
        _cards.Model = cards;
        return Task.CompletedTask;
    }

    /// <summary>"5 cards and 40 coins".</summary>
    static LocTextData InWords(IReadOnlyList<SingleRewardData> rewards)
    {
        // Yields at most two parts, since the sentence has room for no more. Items are named only
        // while they fit: one item beside cards, or two without any. Two items and a card become
        // "1 card" and a count of 2 others; three items alone become a count of 3.
        var items = rewards.Where(reward => reward.CardData == null).ToList();
        var parts = items.Count > 2 || (items.Count == 2 && rewards.Count > 2)
            ? [new LocTextData(rewards.Count > items.Count ? "rewards.summary.others" : "rewards.summary.items", items.Count)]
            : items.ConvertAll(item => item.Description);
        if (rewards.Count > items.Count)
            parts.Insert(0, new LocTextData("rewards.summary.cards", rewards.Count - items.Count));

        return parts switch
        {
            [] => "rewards.summary.nothing",
            [var only] => only,
            _ => new LocTextData("rewards.summary.both", parts[0], parts[1]),
        };
    }
}
