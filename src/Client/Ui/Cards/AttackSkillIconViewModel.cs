using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>A skill that a team has in play during an attack. The first card that matches it lets it appear.</summary>
public sealed class AttackSkillIconViewModel : ModelView<AttackSkillIconModel>
{
    public const float Size = 68;

    static readonly Clip<SceneObject> Appear = new Clip<SceneObject>("appear", 0.15f)
        .Track(static (icon, scale) => icon.Scale = new Vector3(scale), (0, 0.4f), (0.15f, 1f, Ease.Spring));

    static readonly Clip<SceneObject> Match = new Clip<SceneObject>("match", 0.25f)
        .Track(static (icon, scale) => icon.Scale = new Vector3(scale), (0, 1f), (0.1f, 1.35f, Ease.Out), (0.25f, 1f, Ease.InOut));

    static readonly Clip<SceneObject> NoMatch = new Clip<SceneObject>("noMatch", 0.25f)
        .Track(static (icon, angle) => icon.Angle = angle, (0, 0f), (0.06f, -12f), (0.16f, 10f), (0.25f, 0f));

    readonly SkillDisc _image = new();
    readonly ClipPlayer _animationComponent;
    int _highlightCounter;

    public AttackSkillIconViewModel()
    {
        _animationComponent = new ClipPlayer(Object, Appear, Match, NoMatch);
        this.And(_image).And(_animationComponent).Sized(Size, Size);
    }

    /// <summary>Goes on before the movement ends.</summary>
    public Task PlayHighlightAnimNoWait(bool match)
    {
        var clip = !match ? NoMatch : _highlightCounter == 0 ? Appear : Match;
        _highlightCounter++;
        return UiUtils.PlayAnimationFixedDelay(_animationComponent, clip, Destroyed, 0.1f);
    }

    protected override void Show(AttackSkillIconModel model)
    {
        _image.Type = model.Type;
        Object.Active = model.Matches;
        if (model.Matches)
            Object.Parent?.Add(Object);
        else
            _highlightCounter = 0;
    }
}

/// <summary>The skills that a team has in play, side by side.</summary>
public sealed class AttackSkillIconContainerViewModel
    : BaseContainerViewModel<AttackSkillIconViewModel, AttackSkillIconContainerModel, AttackSkillIconModel>
{
    /// <summary>Highlights the icons of these skills, all at once.</summary>
    public Task PlayHighlightAnim(SkillType[] types, bool match) =>
        Task.WhenAll(ActiveViewModels.Where(icon => icon.Model is { } model && types.Contains(model.Type))
            .Select(icon => icon.PlayHighlightAnimNoWait(match)));
}
