/*
 * Say sets text, icon and both colours together, so nothing of the previous status stays behind.
 * Show picks the look and whether the chip is visible at all, while ShowTooDear changes the look
 * alone.
 */
using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Game.Match.Cards;

/// <summary>A chip that says whether an ability is off, ready or at work.</summary>
public sealed class AbilityStatus : Component
{
    readonly Box _chip = new() { Radius = 38 };
    readonly Shape _icon = Icon("check-circle", 40);
    readonly Label _text = Text("ability.status.ready", Letters.Bold(42));

    public AbilityStatus()
    {
        _text.Wrap = false;
        this.And(_chip).And(new Row { Spacing = 12, Padding = new Insets(32, 14), Alignment = new Vector2(0.5f) }).Children(_icon, _text);
    }

    public void Show(AbilityActiveType status)
    {
        // Invalid hides the chip but still runs into the last branch below, so underneath it wears
        // the inactive look.
        Object.Active = status != AbilityActiveType.Invalid;
        if (status == AbilityActiveType.Ready)
            Say("ability.status.ready", "check-circle", Palette.Go, Palette.Ink);
        else if (status == AbilityActiveType.Active)
            Say("ability.status.active", "sparkle", Palette.Lamp, Palette.Ink);
        else
            Say("ability.status.inactive", "pause", Palette.Ink, Palette.Quiet);
    }

    /// <summary>
    /// Leaves Object.Active as the last Show set it: a hidden chip stays hidden, and the next Show
    /// overwrites this look.
    /// </summary>
    public void ShowTooDear() => Say("ability.status.notEnoughEnergy", "lightning", Palette.Ink, Palette.Error);

    void Say(LocalizedString text, string icon, SKColor chip, SKColor letters)
    {
        (_text.LocText, _icon.Path) = (text, Art.Icons.Path(icon));
        (_chip.Colour, _text.Colour, _icon.Colour) = (chip, letters, letters);
    }
}
