/*
 * Joins an icon, a number and a box, and switches between two looks through Counts. The box's
 * Enabled is itself the state, so there is no second flag to keep in step. Values arrive through
 * Show and go to Number, which writes them into the label.
 */
using Fieldmark.Art;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Match.Cards;

/// <summary>Attack or defence of a card on the pitch. The one that counts now stands in a bright box, the other is dimmed.</summary>
public sealed class PitchStat : Component
{
    const float Dimmed = 0.36f;

    static readonly BoostTextColourSet OnBox = new(Palette.Ink, Palette.BoostedOnChalk, Palette.WeakenedOnChalk);
    /// <summary>
    /// Dimmed once for all instances; the icon is dimmed separately in Counts.
    /// </summary>
    static readonly BoostTextColourSet OnStrip = new(Dim(Palette.Chalk), Dim(Palette.BoostedOnDark), Dim(Palette.WeakenedOnDark));

    readonly Box _box = new() { Colour = Palette.Chalk, Radius = 14 };
    readonly Label _text = Plain("", Letters.Dela(52), TextAlign.Centre);
    readonly Shape _icon;
    readonly SKColor _iconColour;

    public PitchStat(string icon, SKColor iconColour)
    {
        (_icon, _iconColour) = (Icon(icon, 34, iconColour).At(8, 14, 34, 34), iconColour);
        (_text.Wrap, _text.SmallestScale) = (false, 0.6f);
        // Starts with OnBox, to match a box that is enabled from the start. The setter of Counts
        // skips equal values, so it wouldn't correct a mismatch here.
        Number = _text.With(new CardStatViewModel { StatText = _text, Colours = OnBox, ApplyStatChangedAnimation = true });
        this.And(_box).Children(_icon, _text.At(42, -2, 64, 62));
    }

    public CardStatViewModel Number { get; }

    public bool Counts
    {
        get => _box.Enabled;
        set
        {
            if (value == Counts)
                return;
            _box.Enabled = value;
            _icon.Colour = value ? _iconColour : Dim(Palette.Quiet);
            Number.Colours = value ? OnBox : OnStrip;
            // Hands over the same model again, so that the number already on show takes on the new
            // colours.
            Number.Model = Number.Model;
        }
    }

    public void Show(CardStatModel stat) => Number.Model = stat;

    static SKColor Dim(SKColor colour) => Inks.Mix(Palette.Ink, colour, Dimmed);
}
