using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Match.Hand;

/// <summary>The card that the player holds, upright and whole, above its neighbours. Pointers pass through it.</summary>
public sealed class HandCardPreviewViewModel : ModelView<HandCardPreviewModel>
{
    const float Scale = 296 / HandFan.CardWidth, Top = 1352, Margin = 168;

    readonly HandCardBody _body = new();
    readonly PoseGlide _pose;

    public HandCardPreviewViewModel()
    {
        _pose = new PoseGlide(this, _body.Show);
        this.Children(_body.Hidden());
    }

    public bool IsShown => _body.Object.Active;

    /// <summary>Takes the place of a card, and rises above its place in the fan.</summary>
    public void Rise(HandCardViewModel card)
    {
        _body.Object.Active = true;
        // Its own picture would come some frames too late.
        _body.Picture = card.Picture;
        _pose.Set(card.Hide());
        var x = Math.Clamp(card.Home.Centre.X, Margin, Stage.Width - Margin);
        _ = _pose.To(new CardPose(new Vector2(x, Top + Scale * HandFan.CardHeight / 2), Scale), 0.15f);
    }

    /// <summary>Answers where it stood, for the card to go on from there.</summary>
    public CardPose Hide()
    {
        (_body.Object.Active, _body.Picture) = (false, null);
        return _pose.Value;
    }

    protected override void Show(HandCardPreviewModel model)
    {
        _body.ShowFace(model.CardModel);
        _body.Highlight(model.CanDiscard ? Palette.Error : model.IsPlayable ? Palette.Lamp : null);
    }
}
