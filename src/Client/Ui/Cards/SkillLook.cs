using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>The icon and the colour that always go together for a skill.</summary>
public sealed record SkillLook(string Icon, SKColor Colour)
{
    /// <summary>A bright icon on a dark disc, instead of a dark one on a bright disc.</summary>
    public bool IsDark { get; init; }

    public static BaseMapping<SkillType, SkillLook> SkillTypeToSpriteMapping { get; } = new(
        SkillType.Invalid, new("star-four", Palette.Quiet),
        new(SkillType.Strength, new("barbell", new(0xffff6a4d))),
        new(SkillType.Speed, new("wind", new(0xffbfe650))),
        new(SkillType.Control, new("magnet-straight", new(0xff2fcbb0))),
        new(SkillType.Accuracy, new("crosshair-simple", new(0xff5ac4ff))),
        new(SkillType.Leadership, new("megaphone-simple", new(0xffc79bff))));

    public static BaseMapping<SkillType, SkillLook> AtNight { get; } = new(
        SkillType.Invalid, SkillTypeToSpriteMapping.GetDataForId(SkillType.Invalid) with { IsDark = true },
        [.. SkillTypeToSpriteMapping.Data.Select(static row => row with { Data = row.Data with { IsDark = true } })]);
}

/// <summary>Draws a skill: its icon on a disc.</summary>
public sealed class SkillDisc : Graphic
{
    SKPath? _icon;
    SKColor _discColour, _iconColour;

    public SkillType Type
    {
        get;
        set
        {
            field = value;
            Show(value);
        }
    }

    /// <summary>Another set than the plain one. It counts from the next <see cref="Type"/> on.</summary>
    public BaseMapping<SkillType, SkillLook>? Looks { get; set; }

    public SkillFrame Frame { get; set; }

    protected override void Draw(Painter painter, Vector2 size)
    {
        if (_icon == null)
            return;
        var (canvas, radius) = (painter.Canvas, size.X / 2);
        if (Frame == SkillFrame.Disc)
            canvas.DrawCircle(radius, radius, radius, painter.Fill(_discColour));
        else
        {
            // As large as the disc, standing on its corner.
            var side = size.X * 0.84f;
            canvas.Save();
            canvas.RotateDegrees(45, radius, radius);
            canvas.DrawRoundRect(radius - side / 2, radius - side / 2, side, side, side / 4, side / 4, painter.Fill(_discColour));
            canvas.Restore();
        }
        var scale = size.X * (Art.CardLayout.SkillIconSize / (2 * Art.CardLayout.SkillRadius)) / Art.Icons.Size;
        canvas.Translate(radius * (1 - scale * Art.Icons.Size / size.X), radius * (1 - scale * Art.Icons.Size / size.X));
        canvas.Scale(scale);
        canvas.DrawPath(_icon, painter.Fill(_iconColour));
    }

    void Show(SkillType type)
    {
        var look = (Looks ?? SkillLook.SkillTypeToSpriteMapping).GetDataForId(type);
        _icon = Art.Icons.Path(look.Icon);
        (_discColour, _iconColour) = look.IsDark ? (Palette.Ink, look.Colour) : (look.Colour, Palette.Ink);
    }
}
