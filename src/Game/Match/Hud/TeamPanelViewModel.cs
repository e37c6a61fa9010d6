/*
 * Draws one team's strip and brings it from one TeamPanelModel to the next. Setting Model puts
 * everything in place at once; TransitionToModel lays out name, score, role and strikes, starts
 * the energy count, then waits for the piles and for a lesson cue. EnergyCounter and PileCounters
 * hold the numbers on show, and what to animate is worked out from those, not from the former
 * model, so RemoveDiscard can finish the piles later. The signs read _model when pressed to
 * explain what they count.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Game.Match.Hud;

/// <summary>The strip at a team's end of the stage: score, name, strikes, piles and energy.</summary>
public sealed class TeamPanelViewModel : Component, IAnimatedViewModel<TeamPanelModel?>
{
    public const float Height = 132;

    /// <summary>A longer name is set in narrow letters, or it would shrink until nobody could read it.</summary>
    const int RoomInWideLetters = 13;

    readonly bool _isPlayerPanel;
    readonly Label _nameText = Plain("", Letters.Dela(42));
    readonly Label _goalScoreText = Plain("", Letters.Dela(84, Palette.Ink), TextAlign.Centre);
    readonly GoalMarkerContainerViewModel _goalMarkers = new();
    readonly Box[] _strikeImages = [StrikeCard(0), StrikeCard(1), StrikeCard(2)];
    readonly Shape _roleIcon = Icon("soccer-ball", 40);
    readonly Label _role = Text("duel.attacks", Letters.Bold(38));
    readonly Box _roleChip = new() { Radius = 24 };
    readonly PileCounters _piles = new();
    readonly EnergyCounter _energy;
    readonly SceneObject _score;
    ITooltipService? _tooltipService;
    TeamPanelModel? _model;

    public TeamPanelViewModel(bool isPlayerPanel)
    {
        _isPlayerPanel = isPlayerPanel;
        _energy = new EnergyCounter(isPlayerPanel);
        (_nameText.Wrap, _nameText.SmallestScale, _role.Wrap) = (false, 0.55f, false);
        _score = new Box { Colour = BannerColours.Of(isPlayerPanel) }.At(0, 0, 150, Height)
            .Children(_goalScoreText.At(0, 6, 150, 96), _goalMarkers.At(0, 104, 150, 20));
        this.And(new Box { Colour = Palette.Ink }).At(0, isPlayerPanel ? Stage.Height - Height : 0, Stage.Width, Height).Blocking()
            .Children(_score, _nameText.At(176, 12, 410, 56))
            .Children([.. _strikeImages.Select(static strike => strike.Object)])
            .Children(_roleChip.And(new Row { Spacing = 10, Padding = new Insets(14, 0), Alignment = new Vector2(0.5f) })
                .At(308, 72, 236, 48).Children(_roleIcon, _role))
            .Children(_piles.At(604, 30, 280, 72), _energy.At(900, 12, 160, 108), StrikeLocation)
            .Children(
                Sign(0, 150, static panel => new("hud.signs.goals", panel.MaxGoals)),
                Sign(170, 130, static panel => new("hud.signs.strikes", panel.MaxStrikes ?? 3)),
                Sign(304, 280, static _ => "hud.signs.role"),
                Sign(596, 130, static panel => new("hud.signs.deck", panel.DeckSize)),
                Sign(734, 150, static _ => "hud.signs.discardPile"),
                Sign(896, 168, static panel => panel.EnergyVisible ? "hud.signs.energy" : default(LocTextData?)));

        // A strip of the panel that answers a press.
        SceneObject Sign(float x, float width, Func<TeamPanelModel, LocTextData?> text) => new HitArea().At(x, 0, width, Height)
            .And(new PanelSign(sign =>
            {
                // No model yet, or no words, as for energy while it is hidden: the press stays
                // silent.
                if (_model is not { } model || text(model) is not { } words)
                    return;
                this.PostSound(AudioIds.EVENTS.UI_CARD_TAP);
                model.Explain?.Invoke(words, sign);
            }));
    }

    /// <summary>The place of the team's latest strike.</summary>
    public SceneObject StrikeLocation { get; } = new SceneObject("Strike").Sized(26, 38);

    public SceneObject EnergyRectTransform => _energy;

    public Vector2 EnergyIconPosition => _energy.IconPosition;

    public Vector2 OpponentEnergyIconPosition { set => _energy.OtherIconPosition = value; }

    /// <summary>Off, the pile stays open until <see cref="RemoveDiscard"/>, which switches it on again.</summary>
    public bool AutoRemoveDiscard { get; set; } = true;

    public TeamPanelModel? Model
    {
        get => _model;
        set
        {
            // Null is stored too: the panel keeps its look, but the signs no longer answer.
            if ((_model = value) is not { } model)
                return;
            Layout(model);
            // Shown value and target move together, so a count under way ends after its present
            // unit.
            _energy.Set(model.Energy);
            (_piles.DeckCount, _piles.DiscardCount) = (model.DeckSize, model.DiscardPileSize);
        }
    }

    /// <summary>
    /// Measured from the target, not the number on show: counting from 7 to 4, a model with 5 gives
    /// 1, even while 6 is shown.
    /// </summary>
    public int GetEnergyChange(TeamPanelModel model) => model.Energy - _energy.Target;

    /// <summary>The energy is still being counted when this ends: a dear card would keep the player waiting for a second.</summary>
    public async Task TransitionToModel(TeamPanelModel? newModel)
    {
        if (newModel == null)
            return;
        Layout(newModel);
        // A hidden counter takes its value at once, without the sounds of counting.
        if (newModel.EnergyVisible)
            _energy.CountTo(newModel.Energy, newModel.StealEnergy);
        else
            _energy.Set(newModel.Energy);
        await UpdatePiles(newModel);
        await Teach(newModel.NewStage);
        // Stored last, so until the piles and the lesson are done the signs explain the former
        // state.
        _model = newModel;
    }

    /// <summary>The discarded cards have arrived: counts them and closes the pile.</summary>
    public Task RemoveDiscard(TeamPanelModel newModel)
    {
        (_piles.DeckCount, _piles.DiscardCount) = (newModel.DeckSize, newModel.DiscardPileSize);
        _piles.Close();
        AutoRemoveDiscard = true;
        return Task.CompletedTask;
    }

    /// <summary>Ahead of the rest of its state: a goal is counted while it is celebrated.</summary>
    public void ShowScore(TeamPanelModel model)
    {
        _goalScoreText.Text = $"{model.GoalScore}";
        _goalScoreText.Object.Active = _goalMarkers.Object.Active = model.GoalVisible;
        _goalMarkers.Model = new GoalMarkerContainerModel(model.GoalScore, model.MaxGoals);
    }

    static Box StrikeCard(int place) => new Box { Radius = 5 }.At(178 + 38 * place, 76, 26, 38).Turned(6);

    void Initialise(ITooltipService? tooltipService) => _tooltipService = tooltipService;

    void Layout(TeamPanelModel model)
    {
        _nameText.Text = model.Name;
        // Thirteen letters still get the wide type, fourteen the narrow.
        _nameText.Style = model.Name.Length > RoomInWideLetters ? Letters.Bold(46) : Letters.Dela(42);
        ShowScore(model);
        ShowRole(model.HasBall);
        _energy.Object.Active = model.EnergyVisible;
        // Places drop out from the left: with MaxStrikes 2, unused is 3 - 2 = 1, so card 0 is
        // hidden and a first strike lights card 1.
        var unused = Math.Max(0, _strikeImages.Length - (model.MaxStrikes ?? 3));
        foreach (var (index, strike) in _strikeImages.Index())
        {
            strike.Object.Active = index >= unused;
            strike.Colour = index - unused < model.Strikes ? Palette.Lamp : Palette.Panel;
            // The last match wins, so the location ends on the latest strike; Math.Max puts it on
            // the first usable place while there is none.
            if (index - unused < Math.Max(1, model.Strikes ?? 0))
                StrikeLocation.Position = strike.Object.Position;
        }
    }

    /// <summary>The same words as in a duel. The side with the ball has them on its own colour, so that a glance is enough.</summary>
    void ShowRole(bool? hasBall)
    {
        // Null hides the chip; below it counts as defending, which nobody sees.
        _roleChip.Object.Active = hasBall != null;
        var attacks = hasBall == true;
        _role.LocText = attacks ? "duel.attacks" : "duel.defends";
        _roleIcon.Path = Art.Icons.Path(attacks ? "soccer-ball" : "shield");
        _roleChip.Colour = attacks ? BannerColours.Of(_isPlayerPanel) : Palette.Ink;
        _role.Colour = _roleIcon.Colour = attacks ? Palette.Ink : Palette.Quiet;
    }

    Task UpdatePiles(TeamPanelModel model)
    {
        // A pile that shrinks while the deck grows is taken for a reshuffle, say pile 14 to 0 and
        // deck 0 to 13. The transition waits for it, unlike the energy.
        if (!model.ScreenVisible && model.DiscardPileSize < _piles.DiscardCount && model.DeckSize > _piles.DeckCount)
            return _piles.ShuffleBack(model.DeckSize, model.DiscardPileSize);
        _piles.DeckCount = model.DeckSize;
        // Only an uncovered pile that has grown gets past this, since it has new cards to receive.
        if (model.ScreenVisible || model.DiscardPileSize <= _piles.DiscardCount)
        {
            _piles.DiscardCount = model.DiscardPileSize;
            return Task.CompletedTask;
        }
        if (!model.SkipDiscardedAnimation)
            _piles.Open();
        // With AutoRemoveDiscard off, the pile keeps its old number until RemoveDiscard is called
        // with the model.
        return AutoRemoveDiscard ? RemoveDiscard(model) : Task.CompletedTask;
    }

    async Task Teach(string? stage)
    {
        var subject = stage switch
        {
            "highlightEnergyRework" or "highlightCurrentEnergyRework" or "noEnergyIntroRework" => _energy,
            "scoreIntroRework" => _score,
            _ => null,
        };
        // energyIntroRework has no subject, yet goes on: it only lights the energy and leaves it
        // lit.
        if (subject == null && stage != "energyIntroRework")
        {
            // ShowUnit drives the same highlight while units are counted, so it is left alone
            // then.
            if (_energy.Counting.IsCompleted)
                _energy.IsHighlighted = false;
            return;
        }
        // Without this wait the count would overwrite the highlight set below.
        await _energy.Counting;
        // Count also ends when the panel is destroyed; the exception then stops the transition
        // before _model is replaced.
        Destroyed.ThrowIfCancellationRequested();
        _energy.IsHighlighted = stage is not ("noEnergyIntroRework" or "scoreIntroRework");
        // The opponent's panel can light up as well, but gives no tooltip.
        if (subject == null || !_isPlayerPanel || _tooltipService == null)
            return;
        await _tooltipService.CreateTooltip($"academy.{stage}").WithTarget(subject).Block();
        _energy.IsHighlighted = false;
    }
}
