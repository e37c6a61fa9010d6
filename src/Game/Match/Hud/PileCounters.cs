namespace Fieldmark.Game.Match.Hud;

/// <summary>A team's deck and discard pile. The pile opens for the cards that go there, and runs back into an empty deck.</summary>
sealed class PileCounters : Component
{
    const float OpenSeconds = 0.15f, OpenWait = 0.4f, ShuffleSeconds = 0.7f, DeckX = 0, PileX = 140;

    readonly Label _deckText = Plain("", Letters.Figures(56)), _discardText = Plain("", Letters.Figures(56));
    readonly Box _movingCard = new() { Colour = Palette.Chalk, Radius = 6 };

    /// <summary>The open pile lies over the closed one.</summary>
    readonly TweenLocalScale _open = new() { End = Vector3.One, Curve = new() { Time = OpenSeconds } };

    public PileCounters() => this.Children(
        Icon("cards", 48, Palette.Quiet).At(DeckX, 12, 48, 48), _deckText.At(DeckX + 58, 0, 66, 72),
        Icon("recycle", 48, Palette.Quiet).At(PileX, 12, 48, 48), _discardText.At(PileX + 68, 0, 66, 72),
        new Box { Colour = Palette.Raised, Radius = 40 }.At(PileX - 16, -4, 80, 80).Scaled(0).And(_open)
            .Children(Icon("recycle", 58, Palette.Lamp).Centred(58, 58)),
        _movingCard.Sized(30, 42).Hidden());

    /// <summary>What the deck's number says.</summary>
    public int DeckCount
    {
        get;
        set => _deckText.Text = $"{field = value}";
    }

    /// <summary>What the pile's number says.</summary>
    public int DiscardCount
    {
        get;
        set => _discardText.Text = $"{field = value}";
    }

    public void Open() => Move(isOpen: true, delay: 0);

    /// <summary>Leaves the new number standing for a moment first.</summary>
    public void Close() => Move(isOpen: false, OpenWait);

    public async Task ShuffleBack(int deckSize, int discardPileSize)
    {
        var (deckBefore, pileBefore) = (DeckCount, DiscardCount);
        Open();
        _movingCard.Object.Active = true;
        await this.Play(ShuffleSeconds, share =>
        {
            var left = (int)MathF.Round(float.Lerp(pileBefore, discardPileSize, share));
            if (left != DiscardCount)
                this.PostSound(AudioIds.EVENTS.CARDDRAW);
            (DeckCount, DiscardCount) = ((int)MathF.Round(float.Lerp(deckBefore, deckSize, share)), left);
            // One flight for every card would be too fast to see.
            var flight = share * 4 % 1;
            _movingCard.Moved(float.Lerp(PileX, DeckX, flight) + 24, 36 - 36 * MathF.Sin(MathF.PI * flight)).Turned(-180 * flight);
        });
        _movingCard.Hidden();
        Close();
    }

    void Move(bool isOpen, float delay)
    {
        _open.Curve.Delay = delay;
        _open.SetState(isOpen).RunOn();
    }
}
