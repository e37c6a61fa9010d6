using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.MatchState.Document;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>The icon and the colour that always go together for a skill.</summary>
public sealed record SkillLook(string Icon, SKColor Colour)
{
    public static BaseMapping<SkillType, SkillLook> SkillTypeToSpriteMapping { get; } = new(
        SkillType.Invalid, new("star-four", Palette.Quiet),
        new(SkillType.Strength, new("barbell", new(0xffff6a4d))),
        new(SkillType.Speed, new("wind", new(0xffbfe650))),
        new(SkillType.Control, new("magnet-straight", new(0xff2fcbb0))),
        new(SkillType.Accuracy, new("crosshair-simple", new(0xff5ac4ff))),
        new(SkillType.Leadership, new("megaphone-simple", new(0xffc79bff))));
}

/// <summary>Draws a skill: its icon on a disc.</summary>
public sealed class SkillDisc : Graphic
{
    SKPath? _icon;
    SKColor _bright;

    public SkillType Type
    {
        get;
        set
        {
            field = value;
            var look = SkillLook.SkillTypeToSpriteMapping.GetDataForId(value);
            (_icon, _bright) = (Art.Icons.Path(look.Icon), look.Colour);
        }
    }

    /// <summary>A bright icon on a dark disc.</summary>
    public bool IsDark { get; set; }

    protected override void Draw(Painter painter, Vector2 size)
    {
        if (_icon == null)
            return;
        var (canvas, radius) = (painter.Canvas, size.X / 2);
        canvas.DrawCircle(radius, radius, radius, painter.Fill(IsDark ? Palette.Ink : _bright));
        var scale = size.X * (Art.CardLayout.SkillIconSize / (2 * Art.CardLayout.SkillRadius)) / Art.Icons.Size;
        canvas.Translate(radius * (1 - scale * Art.Icons.Size / size.X), radius * (1 - scale * Art.Icons.Size / size.X));
        canvas.Scale(scale);
        canvas.DrawPath(_icon, painter.Fill(IsDark ? _bright : Palette.Ink));
    }
}
