using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Match.Hand;

/// <summary>The card that the player holds, large enough to be read. Pointers pass through it.</summary>
public sealed class HandCardPreviewViewModel : ModelView<HandCardPreviewModel>
{
    public const float Width = 480;

    const float Scale = Width / HandFan.CardWidth, Bottom = 1774;

    /// <summary>Beside the clock of the turn, and at the right edge.</summary>
    const float FirstX = 140 + Width / 2, LastX = Stage.Width - 20 - Width / 2;

    readonly HandCardBody _body = new(isLoose: false);
    readonly PoseGlide _pose;

    public HandCardPreviewViewModel()
    {
        _pose = new PoseGlide(this, _body.Show);
        this.Children(_body.Hidden());
    }

    public bool IsShown => _body.Object.Active;

    /// <summary>Takes the place of a card, and grows upwards from there.</summary>
    public void Rise(HandCardViewModel card)
    {
        _body.Object.Active = true;
        // Its own picture would come some frames too late.
        _body.Picture = card.Picture;
        _pose.Set(card.Hide());
        var x = Math.Clamp(card.Home.Centre.X, FirstX, LastX);
        _pose.To(new CardPose(new Vector2(x, Bottom - Scale * HandFan.CardHeight / 2), Scale), 0.15f).RunOn();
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
