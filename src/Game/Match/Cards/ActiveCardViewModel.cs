using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Cards;

namespace Fieldmark.Game.Match.Cards;

/// <summary>Shows a card in play with the parts that its <see cref="ActiveCardFace"/> has room for.</summary>
public sealed class ActiveCardViewModel : Component, IViewModel<ActiveCardModel?>
{
    static readonly Clip<SceneObject> Stun = new Clip<SceneObject>("stun", 0.35f)
        .Track(static (card, angle) => card.Angle = angle, (0, 0f), (0.05f, -9f), (0.13f, 8f), (0.21f, -5f), (0.28f, 3f), (0.35f, 0f));

    ClipPlayer? _animation;
    bool _isExhaustionDue;

    public required CardPortrait Portrait { get; init; }

    /// <summary>The paper around the portrait.</summary>
    public required Box Frame { get; init; }

    public required SkillTypeContainerViewModel SkillTypes { get; init; }

    public PitchStat? AttackStat { get; init; }

    public PitchStat? DefenceStat { get; init; }

    public CardStatViewModel? SkillStat { get; init; }

    public Label? Surname { get; init; }

    public AbilityIconContainerViewModel? AbilityIcons { get; init; }

    public RestBadge? RestBadge { get; init; }

    /// <summary>For what only one of the faces has.</summary>
    public event Action<ActiveCardModel>? Shown;

    public SceneObject? AttackTransform => AttackStat;

    public SceneObject? DefenceTransform => DefenceStat;

    public SceneObject SkillTypeTransform => SkillTypes;

    public SceneObject? SkillStatTransform => SkillStat;

    /// <summary>Without a model the face keeps its picture, so that it can leave the pitch, and is ready for another card.</summary>
    public ActiveCardModel? Model
    {
        get;
        set
        {
            if (value?.Facts != field?.Facts)
                Forget();
            field = value;
            if (value != null)
                Show(value);
        }
    }

    /// <summary>Boxes the number that counts now, and dims the other.</summary>
    public void ShowCountingStat(bool attack)
    {
        AttackStat?.Counts = attack;
        DefenceStat?.Counts = !attack;
    }

    public void HighlightSkillStat(bool highlight) => SkillStat?.HighlightStat(highlight);

    public Task HighlightSkills(bool match, SkillType[] types) => SkillTypes.PlayHighlightAnim(match, types);

    public Task HighlightSkillValue() => SkillStat?.HighlightStat() ?? Task.CompletedTask;

    public Task PlayStunAnimation()
    {
        _animation ??= Object.Attach(new ClipPlayer(Frame.Object, Stun));
        return UiUtils.PlayAnimation(_animation, Stun, Destroyed);
    }

    // Of several models in one frame only the last one moves the badge.
    protected override void Update()
    {
        if (!_isExhaustionDue)
            return;
        _isExhaustionDue = false;
        if (Model is { } model)
            RestBadge?.Show(model.Mode == ActiveCardModel.ViewMode.Pitch ? model.Exhaustion : 0);
    }

    /// <summary>The next card's numbers are no change of this one's.</summary>
    void Forget()
    {
        AttackStat?.Number.Model = null;
        DefenceStat?.Number.Model = null;
        SkillStat?.Model = null;
        RestBadge?.Clear();
        AbilityIcons?.Model = new();
    }

    void Show(ActiveCardModel model)
    {
        Portrait.Show(model);
        if (model.Mode == ActiveCardModel.ViewMode.Pitch)
            Frame.Colour = model.IsPlayer ? Palette.Flare : Palette.Sky;
        Surname?.Text = model.Facts.Surname.ToUpperInvariant();
        AttackStat?.Show(model.Attack);
        DefenceStat?.Show(model.Defence);
        SkillStat?.Model = model.Skill;
        SkillTypes.Model = model.SkillTypesModel;
        AbilityIcons?.Model = model.AbilityIconContainerModel;
        _isExhaustionDue = true;
        Shown?.Invoke(model);
    }
}
