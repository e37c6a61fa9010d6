using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Match.Recorded;

/// <summary>Draws the pictures of the recorded match's cards below its object, since a test scene has no backend to ask.</summary>
public sealed class RecordedPictures : Component
{
    readonly Dictionary<string, SKImage> _pictures = [];

    protected override void LateUpdate()
    {
        foreach (var face in Object.FindAll<FullCardViewModel>())
        {
            if (face is not { IsLive: true, Art.Picture: null, Model.ImageId: { } id })
                continue;
            if (RecordedMatch.Cards.GetValueOrDefault(id) is not { } card)
                continue;
            if (!_pictures.TryGetValue(id, out var picture))
                _pictures[id] = picture = StandIns.Of(card);
            face.Art.Picture = picture;
        }
    }

    protected override void OnDestroy()
    {
        foreach (var picture in _pictures.Values)
            picture.Dispose();
    }
}
