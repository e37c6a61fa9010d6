using System.Collections.Concurrent;
using Fieldmark.Art;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>Shows the printed part of a card. When the card tilts, the light moves over its foil.</summary>
public sealed class CardArt : PictureGraphic
{
    /// <summary>
    /// Recognises the foil by its colours: what has exactly the colour that a stripe has at its place gets the colour that moves there.
    /// So the foil moves also between the rings and behind the footballer.
    /// </summary>
    const string Source = """
        uniform shader picture;
        uniform shader material;
        uniform shader finish;
        uniform float2 along;
        uniform float2 widths;
        uniform float shift;
        uniform float slope;
        uniform float scallop;
        uniform float4 noMaterial;
        uniform float4 noFinish;

        half isOutside(float2 at, float4 box) {
            float edge = box.x + slope * at.y;
            if (scallop > 0) {
                float y = mod(at.y - 20, 2 * scallop) - scallop;
                edge += sqrt(max(0, scallop * scallop - y * y));
            }
            return at.x > edge && at.y > box.y && at.x < box.z && at.y < box.w ? 0 : 1;
        }

        // A picture that is shown smaller is soft where two stripes meet: all colours between theirs belong to the foil there.
        half3 stripeLike(half3 colour, half3 before, half3 after, float way) {
            half3 step = after - before;
            half part = abs(way) < 4 ? clamp(dot(colour - before, step) / max(dot(step, step), 0.0001), 0, 1) : (way > 0 ? 1 : 0);
            return mix(before, after, part);
        }

        half4 main(float2 at) {
            half4 colour = picture.eval(at);
            float place = dot(at, along);
            float2 was = place / widths;
            float2 now = (place - shift) / widths;
            float2 edge = floor(was + 0.5);
            float2 way = (was - edge) * widths;
            float2 newEdge = floor(now + 0.5);
            float2 newPart = clamp((now - newEdge) * widths + 0.5, 0, 1);
            half3 before = material.eval(float2(edge.x - 0.5, 0.5)).rgb * colour.a;
            half3 stripe = stripeLike(colour.rgb, before, material.eval(float2(edge.x + 0.5, 0.5)).rgb * colour.a, way.x);
            half isFoil = (1 - smoothstep(0.03, 0.1, distance(colour.rgb, stripe))) * isOutside(at, noMaterial);
            stripe = mix(material.eval(float2(newEdge.x - 0.5, 0.5)).rgb, material.eval(float2(newEdge.x + 0.5, 0.5)).rgb, half(newPart.x));
            half3 moved = mix(colour.rgb, stripe * colour.a, isFoil);
            if (hasTwoFoils) {
                before = finish.eval(float2(edge.y - 0.5, 0.5)).rgb * colour.a;
                stripe = stripeLike(colour.rgb, before, finish.eval(float2(edge.y + 0.5, 0.5)).rgb * colour.a, way.y);
                isFoil = (1 - smoothstep(0.03, 0.1, distance(colour.rgb, stripe))) * isOutside(at, noFinish);
                stripe = mix(finish.eval(float2(newEdge.y - 0.5, 0.5)).rgb, finish.eval(float2(newEdge.y + 0.5, 0.5)).rgb, half(newPart.y));
                moved = mix(moved, stripe * colour.a, isFoil);
            }
            return half4(moved, colour.a);
        }
        """;

    static readonly ConcurrentDictionary<Foil, SKShader> Stripes = new();

    /// <summary>Most cards have one foil at most, and looking for a second would be half of the work.</summary>
    static SKRuntimeEffect? _oneFoil, _twoFoils;

    readonly SKPaint _moving = new() { IsAntialias = true };
    (SKImage? Picture, float Shift, CardEdition? Edition, (Foil, SKRect)? Material, (Foil, SKRect)? Finish) _made;

    /// <summary>What shines on all cards of its kind, and what on this print, each with a place where its colours are no foil.</summary>
    (Foil Foil, SKRect Without)? _material, _finish;

    FullCardDetailsModel? _card;
    SKColor _ground, _disc;
    CardEdition _edition = CardEdition.Straight;
    SKImage? _copy;
    View _seen, _copied;

    /// <summary>None until it is there.</summary>
    public SKImage? Picture
    {
        get;
        set
        {
            field = value;
            Changed?.Invoke();
        }
    }

    public override bool IsEmpty => Picture == null;

    public event Action? Changed;

    /// <summary>Says what card the picture is of, and so where it has foil and what stands in for it until it is there.</summary>
    public void SetCard(FullCardDetailsModel card)
    {
        var (tier, hasAbility, finish) = (card.CardTier, card.HasAbility, Foil.Of(card.Finish));
        _edition = CardEdition.Of(card.Season ?? 0);
        // The left edge is that of the stub, seen along its cut.
        var paper = new SKRect(
            _edition.StubEdgeAt(0), _edition.PaperTop(hasAbility), CardLayout.Right, CardLayout.Height - CardLayout.Margin);
        _copied = default;
        _card = card;
        (_ground, _disc) = CardPicture.GroundOf(Club.Of(card.Club), (int)tier, CardMappings.InksOf(card.CardWave));
        _finish = finish == null ? null : (finish, paper);
        _material = CardMappings.CardTierToSpriteMapping.GetDataForId(tier) is not { } material ? null
            : (material, tier is CardTier.Collector or CardTier.Exclusive ? new SKRect(17, 17, 613, 690)
                : tier == CardTier.Tier9 ? paper : paper with { Top = CardLayout.Margin });
    }

    protected override void Draw(Painter painter, Vector2 size)
    {
        var canvas = painter.Canvas;
        if (Picture == null || Appearance < 1)
            DrawBlank(painter, size);
        if (Picture == null)
            return;
        var shift = _material == null && _finish == null ? 0 : FoilLight.ShiftOf(painter.Matrix, Object);
        var view = new View(
            Picture, new SKSizeI((int)MathF.Round(size.X * painter.Scale), (int)MathF.Round(size.Y * painter.Scale)), shift);
        if (painter.Trace is { } trace && (view != _seen || view != _copied))
        {
            trace.Differs();
            return;
        }
        // It may be growing or turning, and look different again in the next frame.
        if (view != _seen || Appearance < 1 || (view != _copied && !painter.MayKeepPicture()))
        {
            _seen = view;
            canvas.Save();
            canvas.Scale(size.X / CardLayout.Width, size.Y / CardLayout.Height);
            DrawCard(canvas, shift, Paint());
            canvas.Restore();
            return;
        }
        if (view != _copied)
        {
            _copy?.Dispose();
            (_copy, _copied) = (MakeCopy(view, canvas), view);
        }
        // Pixel on pixel it is as sharp as it gets, and by far the cheapest.
        var pixels = SKRect.Create(view.Size.Width, view.Size.Height);
        if (painter.Matrix is { M12: 0, M21: 0, M14: 0, M24: 0 })
            painter.DrawImage(
                _copy!, pixels, PixelGrid.Place(painter.Matrix, pixels), new SKSamplingOptions(SKFilterMode.Nearest), Paint());
        else
            painter.DrawImage(_copy!, pixels, new SKRect(0, 0, size.X, size.Y), new SKSamplingOptions(SKFilterMode.Linear), Paint());
    }

    protected override void ColourChanged()
    {
        base.ColourChanged();
        Changed?.Invoke();
    }

    protected override void OnDisable()
    {
        _copy?.Dispose();
        (_copy, _copied, _seen) = (null, default, default);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _moving.Dispose();
    }

    /// <summary>
    /// Until the picture is there: all of it but the footballer, who then steps in. Numbers and name can be read already.
    /// </summary>
    void DrawBlank(Painter painter, Vector2 size)
    {
        var paper = _card == null ? Palette.Panel
            : FullCardViewModel.IsCollectorStyleTier(_card.CardTier) ? _ground
            : CardMappings.CardWaveToStyleMapping.GetDataForId(_card.CardWave).Paper
            ?? (CardMappings.CardTierToColourMapping.GetDataForId(_card.CardTier) == Palette.Ink ? Palette.Chalk : Palette.Ink);
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.Scale(size.X / CardLayout.Width, size.Y / CardLayout.Height);
        canvas.DrawRoundRect(SKRect.Create(CardLayout.Width, CardLayout.Height), CardLayout.Radius, CardLayout.Radius, painter.Fill(paper));
        if (_card != null && !FullCardViewModel.IsCollectorStyleTier(_card.CardTier))
        {
            canvas.DrawPath(_edition.Picture(_card.HasAbility), painter.Fill(_ground));
            var radius = _card.CardTier == CardTier.Base ? CardLayout.LoneDisc : CardLayout.RingedDisc;
            canvas.DrawCircle(CardLayout.RingCentre, radius, painter.Fill(_disc));
            canvas.DrawPath(_edition.Stub, painter.Fill(_material?.Foil.Stripes[1] ?? Palette.Ground));
            canvas.DrawCircle(_edition.Cost, CardLayout.CostRadius, painter.Fill(Palette.Lamp));
        }
        canvas.Restore();
    }

    /// <summary>Pictures are larger than most cards on the screen. Making them smaller well takes time, so it is done once.</summary>
    SKImage MakeCopy(View view, SKCanvas like)
    {
        // Twice as large first: halving that takes every pixel into account. What is hardly made smaller needs no such care.
        var isMuchSmaller = 1.3f * view.Size.Width < Picture!.Width;
        var (width, height) = isMuchSmaller ? (2 * view.Size.Width, 2 * view.Size.Height) : (view.Size.Width, view.Size.Height);
        using var surface = Runtime.CreateSurface(new SKSizeI(width, height), like);
        surface.Canvas.Scale(width / CardLayout.Width, height / CardLayout.Height);
        DrawCard(surface.Canvas, view.Shift, null);
        var picture = surface.Snapshot();
        if (!isMuchSmaller)
            return picture;
        using (picture)
        {
            using var small = Runtime.CreateSurface(view.Size, like);
            small.Canvas.DrawImage(
                picture, new SKRect(0, 0, view.Size.Width, view.Size.Height), new SKSamplingOptions(SKFilterMode.Linear));
            return small.Snapshot();
        }
    }

    void DrawCard(SKCanvas canvas, float shift, SKPaint? paint)
    {
        if (shift == 0)
        {
            canvas.DrawImage(
                Picture, SKRect.Create(Picture!.Width, Picture.Height), new SKRect(0, 0, CardLayout.Width, CardLayout.Height), Sampling,
                paint);
            return;
        }
        Move(shift);
        canvas.DrawRect(0, 0, CardLayout.Width, CardLayout.Height, _moving);
    }

    void Move(float shift)
    {
        var wanted = (Picture, shift, _edition, _material, _finish);
        if (_made == wanted)
            return;
        _made = wanted;
        var effect = _material != null && _finish != null
            ? _twoFoils ??= Shaders.Compile("foils", "const bool hasTwoFoils = true;" + Source, Runtime.Log)
            : _oneFoil ??= Shaders.Compile("foil", "const bool hasTwoFoils = false;" + Source, Runtime.Log);
        var ((material, noMaterial), (finish, noFinish)) = ((_material ?? _finish)!.Value, (_finish ?? _material)!.Value);
        var along = Foil.Along;
        using var picture = Picture!.ToShader(
            SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, Sampling,
            SKMatrix.CreateScale(CardLayout.Width / Picture.Width, CardLayout.Height / Picture.Height));
        using var uniforms = new SKRuntimeEffectUniforms(effect)
        {
            ["along"] = new[] { along.X / along.Length, along.Y / along.Length },
            ["widths"] = new[] { along.Length / material.Stripes.Count, along.Length / finish.Stripes.Count },
            ["shift"] = shift,
            ["scallop"] = _edition.ScallopRadius,
            ["slope"] = _edition.StubEdgeAt(1) - _edition.StubEdgeAt(0),
            ["noMaterial"] = Corners(noMaterial),
            ["noFinish"] = Corners(noFinish),
        };
        using var children = new SKRuntimeEffectChildren(effect)
        {
            ["picture"] = picture, ["material"] = StripesOf(material), ["finish"] = StripesOf(finish),
        };
        _moving.Shader?.Dispose();
        _moving.Shader = effect.ToShader(uniforms, children);
    }

    readonly record struct View(SKImage? Picture, SKSizeI Size, float Shift);

    static float[] Corners(SKRect rect) => [rect.Left, rect.Top, rect.Right, rect.Bottom];

    /// <summary>One pixel a stripe.</summary>
    static SKShader StripesOf(Foil foil) => Stripes.GetOrAdd(foil, static foil =>
    {
        using var bitmap = new SKBitmap(foil.Stripes.Count, 1);
        bitmap.Pixels = [.. foil.Stripes];
        using var picture = SKImage.FromBitmap(bitmap);
        return picture.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Nearest));
    });
}

/// <summary>Loads the printed part of a card.</summary>
public sealed class DownloadedCardArt : BaseDownloadedTexture<AssetType, CardArt>
{
    protected override void Show(SKImage? file) => Image.Picture = file;
}
