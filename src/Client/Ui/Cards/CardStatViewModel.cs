using System.Globalization;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>Shows a number of a card: green when it is better than printed, red when it is worse.</summary>
public sealed class CardStatViewModel : Component, IViewModel<CardStatModel?>
{
    public static readonly Clip<CardStatViewModel> StatNumber = new Clip<CardStatViewModel>("anim_StatNumber", 0.3f)
        .Track(static (view, scale) =>
            view.StatText.Object.Scale = new Vector3(scale), (0, 1f), (0.1f, 1.5f, Ease.Out), (0.3f, 1f, Ease.InOut));

    CardStatModel? _model;
    ClipPlayer? _animator;
    SceneObject? _glow;
    bool _shouldPlayStatChangedAnimation;

    public required Label StatText { get; init; }

    /// <summary>Says what is being added to the number.</summary>
    public StatIncrementViewModel? IncrementViewModel { get; init; }

    /// <summary>With {0} for the number, such as "+{0}".</summary>
    public string? FormattingString { get; init; }

    /// <summary>Less is better, as with costs.</summary>
    public bool FlipBoost { get; init; }

    public BoostTextColourSet Colours { get; set; } = new(SKColors.White, Palette.BoostedOnDark, Palette.WeakenedOnDark);

    /// <summary>Takes the colours from the card's tier.</summary>
    public BaseMapping<CardTier, BoostTextColourSet>? TierColours { get; init; }

    /// <summary>A number that changes jumps.</summary>
    public bool ApplyStatChangedAnimation { get; init; }

    public CardStatModel? Model
    {
        get => _model;
        set
        {
            _shouldPlayStatChangedAnimation = ApplyStatChangedAnimation
                && _model is { IsInitialised: true } && value is { IsInitialised: true } && _model.Value != value.Value;
            _model = value;
            Redraw();
        }
    }

    /// <summary>Announces an amount, then adds it to the number.</summary>
    public async Task HighlightIncrementTotal(int amount)
    {
        IncrementViewModel?.Model = new StatIncrementModel(amount);
        await Runtime.Frames.Delay(0.2, Destroyed);
        if (_model == null)
            return;
        _model.Value += amount;
        Redraw();
    }

    public Task HighlightStat()
    {
        Jump();
        return Task.CompletedTask;
    }

    /// <summary>Frames the number, for whoever explains it.</summary>
    public void HighlightStat(bool highlighted)
    {
        if (highlighted && _glow == null)
        {
            _glow = new Box { Colour = SKColors.Transparent, Edge = 9, EdgeColour = Palette.Lamp, Radius = 26 }.Fill(new Insets(-6, -2));
            StatText.Object.Add(_glow);
        }
        _glow?.Active = highlighted;
    }

    void Redraw()
    {
        if (_model == null)
            return;
        var number = _model.Value.ToString(CultureInfo.InvariantCulture);
        StatText.Text = FormattingString == null ? number : string.Format(CultureInfo.InvariantCulture, FormattingString, number);
        if (TierColours != null)
            Colours = TierColours.GetDataForId(_model.Tier);
        var change = Math.Sign(_model.Value - _model.BaseValue) * (FlipBoost ? -1 : 1);
        StatText.Colour = change == 0 ? Colours.Normal : change > 0 ? Colours.Boosted : Colours.Nerfed;
        if (_shouldPlayStatChangedAnimation)
            Jump();
        HighlightStat(false);
    }

    void Jump()
    {
        _animator ??= Object.Attach(new ClipPlayer(this, StatNumber));
        _animator.Play(StatNumber).RunOn();
    }
}
