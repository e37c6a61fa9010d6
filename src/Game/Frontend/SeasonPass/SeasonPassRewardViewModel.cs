using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The tile of a reward. Whatever its state, a press asks for the reward, and the backend says what stands in the way.</summary>
public sealed class SeasonPassRewardViewModel : ModelView<SeasonPassRewardModel>
{
    /// <summary>Seconds in which the second half of a double click isn't told that it comes late.</summary>
    const double AfterTaking = 0.6;

    readonly Box _ground = new() { Radius = 32, EdgeColour = Palette.Lamp };
    readonly BundleRewardImageViewModel _bundleRewardImage = new();
    readonly Layer _dimming = new();
    readonly SceneObject _cover = new Mask { Radius = 32 }.Children(new CustomGraphic(DrawStripes)).Hidden();
    readonly Label _amountText = Plain("", Letters.Figures(44));
    readonly SceneObject _amount;
    readonly RewardMark _mark = new();
    readonly Button _button = new(), _take = Button("pass.take", textSize: 34);
    SeasonPassRewardState _state;
    double _takenAt = double.NegativeInfinity;

    public SeasonPassRewardViewModel()
    {
        _amount = Pieces.Chip(Palette.Ink, 20, 20, 58, _amountText);
        _take.Label().Fill(new Insets(8, 0));
        Span(_take, 0.52f, 0.95f, 62);
        this.Wide(0).Grow().And(_ground).And(_button).And(new ButtonAudio()).And(new PressLook())
            .Children(_cover, _bundleRewardImage.And(_dimming), _amount, _mark.Moved(-48, 48), _take);
    }

    /// <summary>The pass that it needs hasn't been bought.</summary>
    public bool IsCovered { get; set; }

    /// <summary>It shares its level with others, whose border says what can be done with them all.</summary>
    public bool IsOneOfSeveral { get; set; }

    protected override void Awake()
    {
        _button.Clicked += () =>
        {
            if (Runtime.Time.Now > _takenAt + AfterTaking)
                Model?.OnPressed();
        };
        _take.Clicked += _button.Click;
    }

    protected override void Show(SeasonPassRewardModel model)
    {
        var state = model.RewardState;
        var canBeTaken = state == SeasonPassRewardState.Claimable;
        if (_state == SeasonPassRewardState.Claimable && state == SeasonPassRewardState.Claimed && IsLive)
            _takenAt = Runtime.Time.Now;
        _state = state;
        _ground.Colour = canBeTaken ? Palette.Raised : Palette.Panel;
        _ground.Edge = canBeTaken && !IsOneOfSeveral ? 8 : 0;
        var hasButton = canBeTaken && !IsOneOfSeveral;
        Span(_bundleRewardImage, hasButton ? 0.06f : IsOneOfSeveral ? 0.12f : 0.2f, hasButton ? 0.48f : IsOneOfSeveral ? 0.88f : 0.8f, 28);
        _bundleRewardImage.Model = new(model.Item);
        _dimming.Alpha = state == SeasonPassRewardState.Claimed ? 0.45f : 1;
        _cover.Active = IsCovered;
        _amount.Active = model.Item.Count > 1;
        _amountText.Text = Counts.InThousands(model.Item.Count);
        _mark.Show(state);
        _mark.Object.Active &= !IsCovered && !IsOneOfSeveral;
        _take.Object.Active = hasButton;
        _take.SetLook(model.IsNext ? ButtonLook.Main : ButtonLook.Chalk);
        _take.Interactable = _button.Interactable = !model.IsWaiting;
    }

    static void DrawStripes(Painter painter, Vector2 size)
    {
        const float width = 34;
        var isDark = false;
        for (var x = 0f; x < size.X + size.Y + 2 * width; x += width * MathF.Sqrt(2), isDark = !isDark)
        {
            var stripe = painter.Stroke(isDark ? Palette.Ground.At(0.46f) : Palette.Raised.At(0.4f), width);
            painter.Canvas.DrawLine(x + width, -width, x - size.Y - width, size.Y + width, stripe);
        }
    }

    /// <summary>In parts of the width, since several rewards of a level share the room of one.</summary>
    static void Span(SceneObject part, float left, float right, float margin) =>
        part.Fill(new Insets(0, margin)).Tied(new Vector2(left, 0), new Vector2(right, 1));
}
