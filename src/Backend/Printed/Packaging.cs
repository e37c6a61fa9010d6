namespace Fieldmark.Backend.Printed;

/// <summary>What printed cards travel in.</summary>
readonly record struct Packaging(int Cases, int Sleeves, int TopLoaders, int SliderBoxes, int Boxes)
{
    const int FewCards = 4, CardsInASliderBox = 15;

    /// <summary>Cards without a case get a sleeve. A few of them are stiffened one by one; more go into a box.</summary>
    public static Packaging Of(Quote quote) => quote.Copies.Count switch
    {
        var cards when quote.HasCases => new(cards, 0, 0, 0, 0),
        var cards and <= FewCards => new(0, cards, cards, 0, 0),
        var cards and <= CardsInASliderBox => new(0, cards, 0, 1, 0),
        var cards => new(0, cards, 0, 0, 1),
    };
}
