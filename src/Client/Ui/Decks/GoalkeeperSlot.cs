namespace Fieldmark.Client.Ui.Decks;

/// <summary>The first place of a deck, while no goalkeeper stands in it.</summary>
public static class GoalkeeperSlot
{
    public static SceneObject Build() =>
        new Box { Colour = Palette.Ink, Radius = 12, Edge = 4, EdgeColour = Palette.Line }.Named("Goalkeeper slot").Children(
            Icon("hand-palm", 56, Palette.Line).Centred(56, 56, y: -24),
            Text("cards.positions.goalkeeper", Letters.Figures(44, Palette.Quiet), TextAlign.Centre).Centred(110, 48, y: 36));
}
