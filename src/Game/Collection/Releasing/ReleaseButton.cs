using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState.Releasing;

namespace Fieldmark.Game.Collection.Releasing;

/// <summary>The buttons that say how many coins a release brings.</summary>
static class ReleaseButton
{
    public static Button Build(float textSize = 46)
    {
        var label = Text("", Letters.Dela(textSize, Palette.Ink));
        label.Wrap = false;
        var line = new Row { Spacing = 12, Padding = new Insets(20, 0), Alignment = new Vector2(0.5f) };
        return Pressable(ButtonLook.Main, line.Children(label, CoinMark(textSize * 0.9f)));
    }

    /// <summary>The button is off while the offer is unknown, or holds no card.</summary>
    public static void ShowOffer(this Button button, LocalizedString text, ReleaseInfo? offer)
    {
        var amount = offer == null ? "…" : Currencies.Price(offer.Reward, offer.CurrencyId ?? "");
        button.Label().LocText = new(text, amount);
        button.Interactable = offer?.CardCount > 0;
    }
}
