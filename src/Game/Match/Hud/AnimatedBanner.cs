using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Game.Match.Hud;

/// <summary>Brings a ribbon across the stage: in along its slant, held, and out at the other side. Pointers pass through it.</summary>
public sealed class AnimatedBanner : Component
{
    /// <summary>What a caller waits for.</summary>
    public enum PlayMode
    {
        /// <summary>For the whole run.</summary>
        Block = 0,

        /// <summary>Only for the run before.</summary>
        WaitForLast = 1,

        /// <summary>For nothing: the run before is cut off.</summary>
        Reset = 2,
    }

    /// <summary>What a ribbon is about, which gives it its colour.</summary>
    public enum BannerType { Normal = 0, Action = 1, Warning = 2, NewCard = 3 }

    /// <summary>Where a ribbon crosses one side's cards and leaves those of the other free.</summary>
    public const float OpponentsHalf = 350, PlayersHalf = 1000;

    const float InSeconds = 0.25f, OutSeconds = 0.2f, HurriedOutSeconds = 0.1f;

    readonly SceneObject _root;
    readonly Box _shade = new() { Colour = Palette.Shadow };

    /// <summary>-1 before the stage, 0 on it, 1 beyond.</summary>
    readonly Glide _place;

    Task? _currentAnim;
    float _waitTime;
    int _run, _hurriedRun;

    public AnimatedBanner(float centreY = 835, float height = 270)
    {
        CentreY = centreY;
        Ribbon = Ribbon(BannerColours.NeutralColour, height);
        _place = new Glide(this, Place, -1);
        _root = new SceneObject("Root", _shade, Ribbon).Hidden();
        this.Children(_root);
    }

    public Ribbon Ribbon { get; }

    public PlayMode Mode { get; init; }

    /// <summary>Seconds between in and out.</summary>
    public float WaitTime { get => _waitTime; init => _waitTime = value; }

    /// <summary>How much the stage behind the ribbon is darkened, from 0 to 1.</summary>
    public float Shade { get; set; }

    /// <summary>The ribbon leaves as soon as the player touches anything.</summary>
    public bool GivesWay { get; init; }

    public float CentreY { get; set; }

    /// <summary>Ends when the latest run has.</summary>
    public Task Passed => _currentAnim ?? Task.CompletedTask;

    /// <param name="layout">Writes the ribbon when its turn has come.</param>
    /// <param name="tooltip">Holds the ribbon, instead of the time, until the player has confirmed it.</param>
    public async Task Play(Action layout, Tooltip? tooltip = null)
    {
        while (Mode == PlayMode.WaitForLast && _currentAnim is { IsCompleted: false } last)
            await last;
        Destroyed.ThrowIfCancellationRequested();
        layout();
        _currentAnim = Animate(tooltip);
        if (Mode == PlayMode.Block)
            await _currentAnim;
    }

    /// <summary>Only the way in, for whoever holds the ribbon himself.</summary>
    public Task Show()
    {
        CancelTasks();
        _place.Set(-1);
        _root.Active = true;
        this.PostSound(AudioIds.EVENTS.UI_BANNERWHOOSH_IN);
        return _place.To(0, InSeconds);
    }

    public async Task Hide()
    {
        // The next one is on its way in already.
        var seconds = _run == _hurriedRun ? HurriedOutSeconds : OutSeconds;
        var run = ++_run;
        this.PostSound(AudioIds.EVENTS.UI_BANNERWHOOSH_OUT);
        await _place.To(1, seconds, Ease.In);
        if (run == _run)
            _root.Active = false;
    }

    /// <summary>The ribbon that is on its way goes out again without being held.</summary>
    public void Hurry() => _hurriedRun = _run;

    public void OverrideWaitTime(float seconds) => _waitTime = seconds;

    /// <summary>Takes the ribbon away at once.</summary>
    public void CancelAnimation()
    {
        CancelTasks();
        _place.Set(-1);
        _root.Active = false;
    }

    /// <summary>Ends the run where it is. Whoever waits for it goes on.</summary>
    public void CancelTasks() => _run++;

    public void SetBannerType(BannerType bannerType, bool? isPlayer = null) => Ribbon.Colour = (bannerType, isPlayer) switch
    {
        (BannerType.Warning, _) => BannerColours.WarningColour,
        (BannerType.NewCard, _) => BannerColours.NotificationColour,
        (BannerType.Action, true) => BannerColours.PlayerActionColour,
        (BannerType.Action, false) => BannerColours.OpponentActionColour,
        _ => BannerColours.Of(isPlayer),
    };

    protected override void OnDestroy() => CancelTasks();

    async Task Animate(Tooltip? tooltip)
    {
        var comingIn = Show();
        var run = _run;
        await comingIn;
        if (run == _run)
            await (tooltip?.Block() ?? Hold(run));
        if (run == _run)
            await Hide();
    }

    async Task Hold(int run)
    {
        var end = Runtime.Time.Now + WaitTime;
        if (WaitTime > 0)
            await Runtime.Frames.Until(() => run != _run || run == _hurriedRun || Runtime.Time.Now >= end || IsTouched());

        bool IsTouched() => GivesWay && Runtime.Input.Touches > 0;
    }

    void Place(float place)
    {
        Ribbon.Slide(CentreY, place);
        _shade.Alpha = Shade * (1 - Math.Abs(place));
        _shade.Object.Active = Shade > 0;
    }
}
