using System.Globalization;
using static Fieldmark.Game.Match.Pitch.PitchLayout;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>An empty slot in its side's colour: the ball lies there, or somebody from elsewhere would meet an attack through it.</summary>
sealed class SlotMark : Component
{
    readonly Box _ground = new() { Radius = CardRadius - 2, Edge = 8 };
    readonly SceneObject _guard;
    readonly Label _defence = Plain("", Letters.Dela(84), TextAlign.Centre);

    public SlotMark()
    {
        _guard = SideBySide(8, Icon("shield", 76), _defence.Sized(100, 92));
        _guard.Get<Row>()!.Alignment = new Vector2(0.5f);
        this.Hidden().Children(_ground.Fill(new Insets(8)).Children(_guard));
    }

    /// <param name="guard">The defence that waits here, if it is a guard who marks the slot.</param>
    public void Show(bool isPlayer, int? guard)
    {
        var colour = BannerColours.Of(isPlayer);
        (_ground.Colour, _ground.EdgeColour) = (colour.WithAlpha(64), colour.WithAlpha(guard == null ? (byte)255 : (byte)150));
        _guard.Active = guard != null;
        _defence.Text = guard?.ToString(CultureInfo.InvariantCulture) ?? "";
        Object.Active = true;
    }
}
