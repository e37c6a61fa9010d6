using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Collection;

/// <summary>What the popups about one card share.</summary>
static class CardPopup
{
    /// <summary>A popup with the card at the left, and beside it a sentence with buttons below.</summary>
    public static Popup Beside(SpinningCard card, LocalizedString title, Label sentence, params ReadOnlySpan<SceneObject?> buttons)
    {
        sentence.VerticalAlign = 0;
        var popup = new Popup(Text(title, Letters.Dela(48)), 600, new SceneObject("Body",
            card.At(-4, -84, card.Object.Width, card.Object.Height).Turned(-3),
            new Column { Spacing = 20 }.Fill(new Insets(380, -10, 0, 20)).Children(sentence.Grow()).Children(buttons)).Grow());
        popup.Title.Fill(new Insets(380, 8, 90, 0)).Wrap = false;
        return popup.Closable();
    }

    public static string CardIdOf(Parameters? parameters, Component loader) =>
        parameters?.GetParam<string>("CardId") ?? throw new InvalidIdClientException(loader);
}
