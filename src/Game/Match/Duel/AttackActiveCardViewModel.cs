using System.Globalization;
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Game.Match.Cards;

namespace Fieldmark.Game.Match.Duel;

/// <summary>A duelling card with its total, and below that how the total came about.</summary>
public sealed class AttackActiveCardViewModel : Component, IAnimatedViewModel<AttackActiveCardModel?>
{
    const float AnimatedLayoutDelay = 0.1f, LoserBrightness = 0.62f;

    static readonly Clip<AttackActiveCardViewModel> Jump = new Clip<AttackActiveCardViewModel>("jump", 0.3f)
        .Track(static (view, scale) => view._total.Scaled(scale), (0, 1f), (0.08f, 1.15f, Ease.Out), (0.3f, 1f, Ease.InOut));

    readonly Label _number = Plain("", Letters.Dela(280)), _ownValue = Plain("", Letters.Figures(80));
    readonly Label _help = Plain("", Letters.Figures(80, Palette.Lamp)), _gain = Plain("", Letters.Figures(80));
    readonly Shape _icon = Icon("shield", 52), _helpIcon = Icon("hand-palm", 48, Palette.Lamp), _gainIcon = Icon("cards", 48);
    readonly Tone _tone = new();
    readonly CardStatViewModel _total;
    readonly ClipPlayer _animation;
    readonly SceneObject _numbers;
    readonly Vector2 _cardCorner, _numbersCorner;
    readonly float _outwards;
    AttackActiveCardModel? _model;

    public AttackActiveCardViewModel(bool isPlayer)
    {
        Card = ActiveCardFace.InDuel(isPlayer);
        _outwards = isPlayer ? -1 : 1;
        (_cardCorner, _numbersCorner) = isPlayer ? (new Vector2(40, 1102), new Vector2(560, 1086)) : (new(570, 190), new(40, 240));
        _number.Wrap = _ownValue.Wrap = _help.Wrap = _gain.Wrap = false;
        var increment = new StatIncrementViewModel().At(330, 310, 112, 68).Scaled(1.5f);
        // As wide as its digits, so that the academy can frame it.
        _number.At(0, 0, 480, 280).Around(0, 0.55f).And(new ContentSizeFitter { HorizontalFit = FitMode.PreferredSize });
        _total = _number.With(new CardStatViewModel
        {
            StatText = _number, IncrementViewModel = increment, Colours = new(Palette.Chalk, Palette.Chalk, Palette.Chalk),
        });
        _numbers = new SceneObject("Numbers",
            _total,
            SideBySide(12).At(6, 268, 480, 84).Children(_icon, _ownValue, _helpIcon, _help, _gainIcon, _gain),
            increment).Sized(480, 350);
        _animation = new ClipPlayer(this, Jump);
        this.And(_animation).Children(Card.And(_tone), _numbers);
        Enter(1);
    }

    public ActiveCardViewModel Card { get; }

    public SceneObject TotalTransform => _total;

    public AttackActiveCardModel? Model
    {
        get => _model;
        set
        {
            _model = value;
            if (value != null)
                Layout(value);
        }
    }

    public async Task TransitionToModel(AttackActiveCardModel? newModel)
    {
        if (newModel == null)
            return;
        if (_model != null && _model.Total.Value >= newModel.Total.Value)
        {
            Model = newModel;
            return;
        }
        var jump = _animation.PlayThrough(Jump);
        await this.Wait(AnimatedLayoutDelay);
        Model = newModel;
        await jump;
    }

    public async Task IncrementAttackTotal(int amount)
    {
        await _total.HighlightIncrementTotal(amount);
        ShowParts(areFlipsDone: false);
        if (amount == 0)
            return;
        this.PostSound(AudioIds.EVENTS.UI_ATTACKCOUNT_ADD);
        Pulse();
    }

    /// <summary>A goalkeeper's help is a number of its own below the total.</summary>
    public Task AddHelp(int amount)
    {
        _model?.Help += amount;
        return IncrementAttackTotal(amount);
    }

    public int GetAttackTotal() => _total.Model?.Value ?? 0;

    /// <summary>Marks the total of the card that attacks.</summary>
    public void HighlightAttackStat(bool highlight) => _total.HighlightStat(highlight && _model is { IsAttacking: true });

    /// <summary>Marks the total of the card that defends.</summary>
    public void HighlightDefenceStat(bool highlight) => _total.HighlightStat(highlight && _model is { IsAttacking: false });

    public void Pulse() => _animation.Play(Jump).RunOn();

    /// <summary>Says what the flips have added, also when that is nothing.</summary>
    public void ShowGain() => ShowParts(areFlipsDone: true);

    /// <summary>Flies in from its side while the total counts up.</summary>
    public void Enter(float share)
    {
        var away = 1 - Ease.Spring(share);
        Card.Turned(14 * away * _outwards).Object.Corner = _cardCorner + new Vector2(640 * away * _outwards, 0);
        _numbers.Corner = _numbersCorner - new Vector2(240 * away * _outwards, 0);
        _number.Text = MathF.Round(GetAttackTotal() * share).ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Frames the winner and lets the loser fade, by this share. After a draw both stay as they are.</summary>
    public void ShowOutcome(bool? won, float share)
    {
        var faded = won == false ? share : 0;
        Card.Frame.Colour = Inks.Mix(Palette.Chalk, Palette.Lamp, won == true ? share : 0);
        _tone.Brightness = float.Lerp(1, LoserBrightness, faded);
        _number.Alpha = float.Lerp(1, 0.55f, faded);
    }

    void Layout(AttackActiveCardModel model)
    {
        Card.Model = model.CardModel;
        Card.ShowCountingStat(model.IsAttacking);
        _total.Model = model.Total;
        _icon.Path = Art.Icons.Path(model.IsAttacking ? "soccer-ball" : "shield");
        _ownValue.Text = model.OwnValue.ToString(CultureInfo.InvariantCulture);
        ShowParts(areFlipsDone: false);
        ShowOutcome(null, 0);
    }

    /// <summary>How the total came about: the card's own value, a goalkeeper's help, the flips.</summary>
    void ShowParts(bool areFlipsDone)
    {
        FitNumber();
        var help = _model?.Help ?? 0;
        var gain = GetAttackTotal() - help - (_model?.OwnValue ?? 0);
        _help.Text = help.ToString("+0;-0", CultureInfo.InvariantCulture);
        _gain.Text = gain.ToString("+0;-0", CultureInfo.InvariantCulture);
        _gain.Colour = _gainIcon.Colour = gain == 0 ? Palette.Chalk.WithAlpha(150) : Palette.Lamp;
        _help.Object.Active = _helpIcon.Object.Active = help != 0;
        _gain.Object.Active = areFlipsDone || gain != 0;
        _gainIcon.Object.Active = _gain.Object.Active && help != 0;
    }

    /// <summary>Two digits only fit beside the card at full size while the first is the narrow 1.</summary>
    void FitNumber() => _number.Style = Letters.Dela(GetAttackTotal() < 20 ? 280 : 240);
}
