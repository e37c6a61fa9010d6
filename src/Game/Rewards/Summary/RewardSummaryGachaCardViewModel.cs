/*
 * Stacks a reward's card above a caption with its tier, a mark for new ones and its description.
 * Show fills in the model and leaves the card in its finished state; an animation then calls Spawn
 * and Reveal with parts from 0 to 1, each of which sets a complete moment and needs no memory of
 * the last.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Game.Rewards.Card;

namespace Fieldmark.Game.Rewards.Summary;

/// <summary>A small card of the summary: it pops in face down, and its words come when it is turned over.</summary>
public sealed class RewardSummaryGachaCardViewModel : ModelView<RewardSummaryGachaCardModel>
{
    /// <summary>
    /// The container adds this to the height of the card when it sizes its cells, so both must use
    /// the same number.
    /// </summary>
    public const float CaptionHeight = 124;

    readonly GachaCardViewModel _card = new();
    readonly Label _rewardText = Plain("", Letters.Bold(38), TextAlign.Centre), _tierText = Plain("", Letters.Bold(40));
    readonly SceneObject _cardPlace, _tierRow, _isNew;
    readonly Layer _caption = new();

    public RewardSummaryGachaCardViewModel()
    {
        (_rewardText.Wrap, _tierText.Wrap, _rewardText.SmallestScale) = (false, false, 0.7f);
        _isNew = new Row { Padding = new Insets(16, 5) }.And(new Box { Colour = Palette.Lamp, Radius = 18 }).Sized(0, 56).Children(
            Text("rewards.summary.new", Letters.Bold(38, Palette.Ink), TextAlign.Centre));
        _tierRow = new Row { Spacing = 14, Alignment = new Vector2(0.5f) }.Tall(56).Children(_isNew, _tierText);
        // The card keeps its full layout size and is scaled to its place, whatever the width of
        // the cell. Spawn scales the place around it and so leaves that fitting alone.
        _cardPlace = new SceneObject("Card", _card.Centred(CardLayout.Width, CardLayout.Height).And(new ScaleTransformToFitParent()));
        this.Children(new Column().Children(
            _cardPlace.Grow(),
            new Column { Padding = new Insets(0, 18, 0, 0), Spacing = 2 }.And(_caption).Tall(CaptionHeight).Children(
                _tierRow,
                _rewardText.Tall(48))));
    }

    public bool HasPicture => _card.HasPicture;

    /// <inheritdoc cref="GachaCardViewModel.DrawFaceAhead"/>
    public Task DrawFaceAhead() => _card.DrawFaceAhead();

    /// <summary>Shows a moment of its coming, from 0 to 1.</summary>
    public void Spawn(float part)
    {
        // Grows from half size. At 0 the card is hidden altogether, and from the first step on it
        // is fully opaque.
        _cardPlace.Scaled(float.Lerp(0.5f, 1, Ease.Spring(part)));
        _cardPlace.GetOrAdd<Layer>().Alpha = part > 0 ? 1 : 0;
    }

    /// <summary>Shows a moment of its turning, from 0 to 1.</summary>
    public void Reveal(float part)
    {
        _card.Turn = Ease.InOut(part);
        // The words stay hidden for the first half of the turn and then fade in: 0.5 gives 0, 0.75
        // gives 0.5 and 1 gives 1.
        _caption.Alpha = Math.Max(0, 2 * part - 1);
    }

    protected override void Show(RewardSummaryGachaCardModel model)
    {
        var tier = model.GachaCardModel.TierName;
        _card.Model = model.GachaCardModel;
        (_tierRow.Active, _tierText.LocText, _isNew.Active) = (tier != null, tier, model.IsNew);
        _rewardText.LocText = model.RewardString;
        // Without a tier the description is the only line, so it is not dimmed.
        _rewardText.Alpha = tier == null ? 1 : 0.75f;
        Spawn(1);
        Reveal(1);
    }
}
