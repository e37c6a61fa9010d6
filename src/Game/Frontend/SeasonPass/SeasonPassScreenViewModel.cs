using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The pass as one long line of experience, with the free rewards at its left and those of its owners at the right.</summary>
public sealed class SeasonPassScreenViewModel : ModelView<SeasonPassScreenModel>
{
    const float ListTop = 604;

    /// <summary>The mark of a bordered group reaches this far above its level.</summary>
    const float MarkReach = 16;

    readonly SeasonPassInfoViewModel _info = new();
    readonly Button _challengesButton = Pressable(ButtonLook.Raised, ChallengesFace());
    readonly Label _paidTitle = Text("pass.paid", Letters.Dela(44, Palette.Lamp), TextAlign.Centre);
    readonly SeasonPassLevelContainerViewModel _levels = new()
    {
        Template = static () => new(),
        PrefabSize = SeasonPassLevelViewModel.Height,
        MinPoolSize = 7,
    };

    public SeasonPassScreenViewModel()
    {
        this.Children(Dialog("pass.title", out var back,
            new Mask().At(0, ListTop - MarkReach, Stage.Width, Stage.Height - ListTop + MarkReach)
                .And(new GroundEdge { List = _levels }).Children(_levels.Fill(new Insets(0, MarkReach, 0, 0))),
            // Its button reaches into the list.
            _info,
            _challengesButton.At(796, 38, 252, 94),
            Text("pass.free", Letters.Dela(44), TextAlign.Centre).At(40, 510, 380, 72),
            _paidTitle.At(660, 510, 380, 72)));
        back.And(new NavigationButton());
    }

    /// <summary>How far down the levels the player is.</summary>
    public double Offset
    {
        get => _levels.OffsetOf(Axis.Vertical);
        set => _levels.ScrollTo(Axis.Vertical, value);
    }

    protected override void Awake() => _challengesButton.Clicked += () => Model?.OnChallengesPressed();

    protected override void Show(SeasonPassScreenModel model)
    {
        _info.Model = model.SeasonPassInfoModel;
        _paidTitle.Object.Active = !model.SeasonPassInfoModel.ShowButton;
        _levels.Model = model.SeasonPassLevelContainerModel;
    }

    static Row ChallengesFace() => new Row { Spacing = 12, Alignment = new Vector2(0.5f) }
        .Children(Icon("list-checks", 40), Text("challenges.title", Letters.Bold(36)));
}
