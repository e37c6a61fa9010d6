/*
 * Slides a card with the coins of a release into view, and takes it away again after a while. Each
 * call of Tell shows its own sum at once, and _told makes sure that only the latest call puts the
 * card away.
 */
namespace Fieldmark.Game.Collection.Releasing;

/// <summary>Says for a moment what a released copy has brought, since the cards page shows no coins.</summary>
public sealed class ReleaseNotice : Component
{
    /// <summary>
    /// The card is 120 high, so at Away it ends at −180 + 120 = −60.
    /// </summary>
    const float Place = 24, Away = -180, Stay = 3;

    readonly Label _text = Text("", Letters.Dela(40));
    readonly SceneObject _card;
    readonly Glide _place;
    int _told;

    public ReleaseNotice()
    {
        _text.Wrap = false;
        _card = new SceneObject(
            "Card", Disc("coins", 84, Palette.Lamp, Palette.Ink, iconSize: 50).At(24, 18, 84, 84), _text.At(136, 18, 640, 84))
            .And(new Box { Colour = Palette.Raised, Radius = 36, Shadow = new Shadow(0, 20, 60, Palette.Shadow) })
            .At(140, Away, 800, 120).Hidden();
        _place = new Glide(this, y => _card.Corner = new Vector2(140, y), Away);
        this.Named("Release notice").Children(_card);
    }

    public async void Tell(int coins)
    {
        // A call keeps its own number to compare after each wait. If a second call comes during
        // the first one's wait, the first holds 1 and finds 2, and leaves the card to the second.
        var told = ++_told;
        _text.LocText = new("release.done", coins);
        _card.Active = true;
        await _place.To(Place, 0.35f);
        if (told == _told)
            await _place.To(Away, 0.25f, delay: Stay);
        if (told == _told)
            _card.Active = false;
    }

    [TestScene("release-notice")]
    static SceneObject Try()
    {
        var notice = new ReleaseNotice();
        notice._text.LocText = new("release.done", 110);
        notice._card.Active = true;
        notice._place.Set(Place);
        return new SceneObject("Scene", Frames.Page(), notice);
    }
}
