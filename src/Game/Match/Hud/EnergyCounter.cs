using Fieldmark.Engine.Sound;

namespace Fieldmark.Game.Match.Hud;

/// <summary>A team's energy. It counts towards the newest value one unit at a time, while the match goes on.</summary>
sealed class EnergyCounter : Component
{
    const float UnitSeconds = 0.15f, StolenUnitSeconds = 0.3f, IconWay = 150, Arc = 160;

    readonly Label _number = Plain("", Letters.Dela(70, Palette.Ink), TextAlign.Centre);
    readonly Shape _icon = Icon("lightning", 56, Palette.Ink), _animatedIcon = Icon("lightning", 56, Palette.Lamp);
    readonly Box _highlight = new() { Colour = Palette.Chalk, Radius = 66, Alpha = 0 };

    /// <summary>Where units come from and go to: towards the middle of the stage.</summary>
    readonly Vector2 _outside;

    readonly SoundId _up, _down;

    bool _isStolen;
    int _shown;

    public EnergyCounter(bool isPlayer)
    {
        _outside = new Vector2(0, isPlayer ? -IconWay : IconWay);
        (_up, _down) = isPlayer ? ("ENERGY_UP", "ENERGY_DOWN") : ("ENERGY_UP_OPPONENT", "ENERGY_DOWN_OPPONENT");
        (_number.Wrap, _number.SmallestScale) = (false, 0.6f);
        // A unit on its way lies behind the pill, into which it vanishes.
        this.Children(
            _highlight.Fill(new Insets(-9)),
            _animatedIcon.At(90, 26, 56, 56).Hidden(),
            new Box { Colour = Palette.Lamp, Radius = 54 },
            _number.At(20, 0, 72, 102),
            _icon.At(90, 26, 56, 56));
    }

    /// <summary>The value that it is counting towards, or has reached.</summary>
    public int Target { get; private set; }

    /// <summary>Ends when the number has arrived.</summary>
    public Task Counting { get; private set; } = Task.CompletedTask;

    public Vector2 IconPosition => _icon.Object.StageMiddle;

    /// <summary>Where stolen units come from, on the stage.</summary>
    public Vector2 OtherIconPosition { get; set; }

    public bool IsHighlighted { set => _highlight.Alpha = value ? 1 : 0; }

    /// <summary>Shows a value without counting it.</summary>
    public void Set(int energy) => Show(_shown = Target = energy);

    public void CountTo(int energy, bool isStolen)
    {
        if (energy != Target)
            (Target, _isStolen) = (energy, isStolen);
        if (Counting.IsCompleted)
            Counting = Count();
    }

    void Show(int energy) => _number.Text = $"{energy}";

    async Task Count()
    {
        Show(_shown);
        while (_shown != Target && !IsDestroyed)
        {
            var (isGain, isStolen) = (Target > _shown, _isStolen);
            _shown += isGain ? 1 : -1;
            // A stolen unit is seen and heard once, on its way to the thief.
            _animatedIcon.Object.Active = isGain || !isStolen;
            if (_animatedIcon.Object.Active)
                this.PostSound(isStolen ? "ENERGY_STOLEN" : isGain ? _up : _down);
            await this.Play(isStolen ? StolenUnitSeconds : UnitSeconds, share => ShowUnit(share, isGain, isStolen));
        }
        _animatedIcon.Hidden();
    }

    void ShowUnit(float share, bool isGain, bool isStolen)
    {
        var swell = MathF.Sin(MathF.PI * share);
        if (share >= 0.5f)
            Show(_shown);
        _number.Scaled(1 + 0.5f * swell);
        _highlight.Alpha = Math.Max(0, swell);

        var away = isGain ? 1 - share : share;
        var offset = isStolen ? (OtherIconPosition - IconPosition) * Ease.InOut(away) - new Vector2(Arc * swell, 0) : _outside * away;
        _animatedIcon.Object.Position = _icon.Object.Position + offset;
        _animatedIcon.Scaled(1 + (isStolen ? 2 : 1) * swell);
        _animatedIcon.Alpha = isStolen ? 1 : 1 - away * away;
    }
}
