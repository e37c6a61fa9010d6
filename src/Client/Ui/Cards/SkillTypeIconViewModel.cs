using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Engine.Sound;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>Shows a skill, and whether it has met its like.</summary>
public sealed class SkillTypeIconViewModel : ModelView<SkillTypeIconModel>
{
    static readonly Clip<SceneObject> Match = new Clip<SceneObject>("match", 0.3f)
        .Track(static (icon, scale) => icon.Scale = new Vector3(scale), (0, 1f), (0.1f, 1.5f, Ease.Out), (0.3f, 1f, Ease.InOut));

    static readonly Clip<SceneObject> NoMatch = new Clip<SceneObject>("noMatch", 0.3f)
        .Track(static (icon, angle) => icon.Angle = angle, (0, 0f), (0.06f, -14f), (0.14f, 12f), (0.22f, -6f), (0.3f, 0f));

    readonly SkillDisc _image = new();
    ClipPlayer? _player;

    public SkillTypeIconViewModel() => this.And(_image);

    /// <summary>What the icon lies on.</summary>
    public SkillFrame Frame
    {
        get => _image.Frame;
        set => _image.Frame = value;
    }

    public SoundId? AudioMatch { get; init; } = AudioIds.EVENTS.UI_ATTACKSKILL_HIGHLIGHT;

    public SoundId? AudioNoMatch { get; init; }

    /// <summary>Goes on before the movement ends, so that several icons run into each other.</summary>
    public Task PlayHighlightAnim(bool match)
    {
        this.PostSound(match ? AudioMatch : AudioNoMatch);
        _player ??= Object.Attach(new ClipPlayer(Object, Match, NoMatch));
        return UiUtils.PlayAnimationFixedDelay(_player, match ? Match : NoMatch, Destroyed, 0.1f);
    }

    protected override void Show(SkillTypeIconModel model)
    {
        _image.Looks = CardMappings.CardTierToSkillTypeSpriteMapping.GetDataForId(model.CardTier);
        _image.Type = model.Type;
    }
}

/// <summary>The skills of a card, one below the other.</summary>
public sealed class SkillTypeContainerViewModel
    : BaseContainerViewModel<SkillTypeIconViewModel, SkillTypeContainerModel, SkillTypeIconModel>
{
    public SoundId? AudioEventHighlight { get; init; }

    /// <summary>Highlights the icons of these skills, all at once.</summary>
    public Task PlayHighlightAnim(bool match, SkillType[] types)
    {
        this.PostSound(AudioEventHighlight);
        return Task.WhenAll(ActiveViewModels.Where(icon => icon.Model is { } model && types.Contains(model.Type))
            .Select(icon => icon.PlayHighlightAnim(match)));
    }
}
