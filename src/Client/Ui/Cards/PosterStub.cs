/*
 * Shows cost, attack, defence and skill on a plain stub over a poster. FullCardViewModel creates
 * it the first time a card in a match has no details view, and hides it when it isn't needed. The
 * constructor fixes the layout once, and Show only writes the current values.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>
/// The numbers of a card that is all picture, laid over it in a match: nobody can play a card whose cost he has to guess.
/// </summary>
sealed class PosterStub : ModelView<FullCardDetailsModel>
{
    const float Left = CardLayout.Margin, Width = CardLayout.Perforation - CardLayout.Margin, IconSize = CardLayout.StatIconSize;

    /// <summary>
    /// Attack, defence, skill: Show fills _stats in this order, and CardLayout.StatIcons is read by
    /// the same index.
    /// </summary>
    static readonly string[] Icons = ["soccer-ball", "shield", "star-four"];

    readonly Label _cost = Plain("", Letters.Dela(CardLayout.CostTextSize, Palette.Ink), TextAlign.Centre);
    /// <summary>
    /// One label per icon, so both arrays keep the same length.
    /// </summary>
    readonly Label[] _stats = [.. Icons.Select(static _ => Plain("", Letters.Dela(CardLayout.StatTextSize(0)), TextAlign.Centre))];

    public PosterStub()
    {
        this.Sized(CardLayout.Width, CardLayout.Height).Children(
            new Box { Colour = Palette.Ink.At(0.9f), Radius = 24 }.At(Left, Left, Width, 510),
            new Box { Colour = Palette.Lamp, Radius = 54 }.At(CardLayout.StubCentre - 54, CardLayout.Cost.Y - 54, 108, 108)
                .Children(_cost));
        foreach (var (index, stat) in _stats.Index())
        {
            (stat.Wrap, stat.SmallestScale) = (false, 0.5f);
            // StatIcons holds centres, so half an icon leads to the top; the number's box starts 2
            // above the icon's lower edge.
            var top = CardLayout.StatIcons[index] - IconSize / 2;
            this.Children(
                Icon(Icons[index], IconSize, Palette.Lamp).At(CardLayout.StubCentre - IconSize / 2, top, IconSize, IconSize),
                stat.At(Left + 10, top + IconSize - 2, Width - 20, 80));
        }
    }

    protected override void Show(FullCardDetailsModel model)
    {
        _cost.Text = $"{model.Cost.Value}";
        (_stats[0].Text, _stats[1].Text, _stats[2].Text) = ($"{model.Attack.Value}", $"{model.Defence.Value}", $"{model.Skill.Value}");
    }
}
