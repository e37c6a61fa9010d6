using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The tile of a reward. Only one that can be taken can be pressed.</summary>
public sealed class SeasonPassRewardViewModel : ModelView<SeasonPassRewardModel>
{
    readonly Box _ground = new() { Radius = 32, EdgeColour = Palette.Lamp };
    readonly BundleRewardImageViewModel _bundleRewardImage = new();
    readonly Layer _dimming = new();
    readonly Label _amountText = Plain("", Letters.Figures(44));
    readonly SceneObject _amount;
    readonly SceneObject _claimed = Mark("check-fat", Palette.Go, Palette.Ink);
    readonly SceneObject _needsPass = Mark("lock-key", Palette.Lamp, Palette.Ink);
    readonly SceneObject _locked = Mark("lock-key", Palette.Ink, Palette.Quiet);
    readonly Button _button = new(), _take = Button("pass.take", textSize: 34);

    public SeasonPassRewardViewModel()
    {
        _amount = Pieces.Chip(Palette.Ink, 20, 20, 58, _amountText);
        _take.Label().Fill(new Insets(8, 0));
        Span(_take, 0.52f, 0.95f, 62);
        this.Wide(0).Grow().And(_ground).And(_button).And(new ButtonAudio()).And(new PressLook())
            .Children(_bundleRewardImage.And(_dimming), _amount, _claimed, _needsPass, _locked, _take);
    }

    protected override void Awake()
    {
        _button.Clicked += () => Model?.OnPressed();
        _take.Clicked += _button.Click;
    }

    protected override void Show(SeasonPassRewardModel model)
    {
        var state = model.RewardState;
        var canBeTaken = state == SeasonPassRewardState.Claimable;
        (_ground.Colour, _ground.Edge) = canBeTaken ? (Palette.Raised, 8) : (Palette.Panel, 0);
        Span(_bundleRewardImage, canBeTaken ? 0.06f : 0.2f, canBeTaken ? 0.48f : 0.8f, 28);
        _bundleRewardImage.Model = new(model.Item);
        _dimming.Alpha = state switch { SeasonPassRewardState.Claimed => 0.45f, SeasonPassRewardState.Locked => 0.6f, _ => 1 };
        _amount.Active = model.Item.Count > 1;
        _amountText.Text = Counts.InThousands(model.Item.Count);
        _claimed.Active = state == SeasonPassRewardState.Claimed;
        _needsPass.Active = state == SeasonPassRewardState.ClaimableWithPass;
        _locked.Active = state == SeasonPassRewardState.Locked;
        _take.Object.Active = canBeTaken;
        _take.SetLook(model.IsNext ? ButtonLook.Main : ButtonLook.Chalk);
        _take.Interactable = _button.Interactable = canBeTaken && !model.IsWaiting;
    }

    static Box Mark(string icon, SKColor colour, SKColor iconColour) =>
        Disc(icon, 58, colour, iconColour).Centred(58, 58, 1, 0, -48, 48);

    /// <summary>In parts of the width, since several rewards of a level share the room of one.</summary>
    static void Span(SceneObject part, float left, float right, float margin) =>
        part.Fill(new Insets(0, margin)).Tied(new Vector2(left, 0), new Vector2(right, 1));
}

/// <summary>The tiles of one level and track, side by side.</summary>
public sealed class SeasonPassRewardContainerViewModel
    : BaseContainerViewModel<SeasonPassRewardViewModel, SeasonPassRewardContainerModel, SeasonPassRewardModel>;
