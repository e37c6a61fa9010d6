using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Navigation;

/// <summary>Whether the curtain is closed.</summary>
public sealed record TransitionScreenModel(bool Show);

/// <summary>
/// The curtain between two big moments: one colour comes from below left, the other from above right, and they meet on a slanted
/// line. A model that is set jumps there; one that it moves to is played. Without a first model it stays as it is.
/// </summary>
public sealed class TransitionScreenViewModel : Graphic, IAnimatedViewModel<TransitionScreenModel?>
{
    const float Seconds = 0.35f;

    // They overlap by a hair, so that nothing shines through the seam.
    static readonly SKPath Lower = Half(990, 930, 4000), Upper = Half(992, 932, -2000);

    readonly Glide _closed;
    readonly HitArea _blocker = new() { Enabled = false };
    readonly SideLight _sides = new() { Upper = Palette.SkyDark, Lower = Palette.FlareLip, Line = (990, 930) };
    TransitionScreenModel? _model;

    public TransitionScreenViewModel()
    {
        _closed = new Glide(this, closed => (_blocker.Enabled, _sides.Shown) = (closed > 0, closed));
        this.And(_blocker).And(_sides);
    }

    public TransitionScreenModel? Model
    {
        set
        {
            _model = value;
            if (value != null)
                _closed.Set(value.Show ? 1 : 0);
        }
    }

    public async Task TransitionToModel(TransitionScreenModel? newModel)
    {
        if (_model == null || newModel == null)
            return;
        await _closed.To(newModel.Show ? 1 : 0, Seconds, newModel.Show ? Ease.Out : Ease.In);
        _model = newModel;
    }

    protected override void Draw(Painter painter, Vector2 size)
    {
        var open = 1 - _closed.Value;
        if (open >= 1)
            return;
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.ClipRect(new SKRect(0, 0, size.X, size.Y));
        canvas.Translate(500 * open, -1080 * open);
        canvas.DrawPath(Upper, painter.Fill(Palette.Sky));
        canvas.Translate(-1000 * open, 2160 * open);
        canvas.DrawPath(Lower, painter.Fill(Palette.Flare));
        canvas.Restore();
    }

    /// <summary>Everything on one side of the line through these heights at the stage's edges, and well beyond the edges.</summary>
    static SKPath Half(float left, float right, float end)
    {
        const float beyond = 1080;
        var rise = right - left;
        using var path = new SKPathBuilder();
        path.AddPoly([new(-beyond, left - rise), new(2 * beyond, right + rise), new(2 * beyond, end), new(-beyond, end)]);
        return path.Detach();
    }

    [TestScene("curtain")]
    static SceneObject Sample()
    {
        var curtain = new TransitionScreenViewModel { Model = new(false) };
        var half = new TransitionScreenViewModel();
        half._closed.Set(0.7f);
        return Page(curtain, half);
    }
}
