/*
 * Takes due notifications from the service and slides a card in for each, one after another.
 * Update drives it all: while the game is paused it passes the work to the desktop, otherwise it
 * counts down the card on show or looks for the next one. Show and Leave move the card, and a
 * click on it tells the service which notification the player followed.
 */
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Platform.Notifications;

/// <summary>
/// Shows notifications whose time has come: on the desktop while the game is minimised, else at the top of the home screen.
/// </summary>
public sealed class ReminderBanner : Component
{
    /// <summary>
    /// Away is -190 - 60 = -250, so the card's lower edge rests 60 above the top, leaving room for
    /// its shadow.
    /// </summary>
    const float Stay = 7, Height = 190, Away = -Height - 60;

    readonly Button _card = new();
    readonly Label _title = Text("notifications.Test.title", Letters.Dela(40, Palette.Ink)),
        _text = Text("notifications.Test.text", Letters.Condensed(36, Palette.Raised));
    readonly Glide _place;
    NotificationsService? _notifications;
    /// <summary>
    /// Null as soon as the card starts to leave, though the card itself stays active until it has
    /// slid out.
    /// </summary>
    Notification? _shown;
    bool _isHome;
    float _left;

    public ReminderBanner()
    {
        _title.Wrap = false;
        _text.VerticalAlign = 0;
        _place = new Glide(this, y => _card.Object.Corner = new Vector2(32, y));
        this.Named("Reminders")
            .Children(_card.And(new ButtonAudio()).And(new PressLook())
                .And(new Box { Colour = Palette.Chalk, Radius = 40, Shadow = new Shadow(0, 20, 60, Palette.Shadow) })
                .At(32, Away, 1016, Height).Hidden().Children(
                    Disc("bell", 110, Palette.Lamp, Palette.Ink, iconSize: 62).At(36, 40, 110, 110),
                    _title.At(176, 30, 800, 54),
                    _text.At(176, 88, 800, 90)));
    }

    void Initialise(NotificationsService? notifications, IFrontendService? frontendService)
    {
        _notifications = notifications;
        if (frontendService?.FrontendInFocus.Subscribe(isHome => _isHome = isHome) is { } subscription)
            Destroyed.Register(subscription.Dispose);
    }

    protected override void Awake() => _card.Clicked += () =>
    {
        if (_shown != null)
            _notifications?.Follow(_shown);
        // Only ends the stay; the next Update finds no time left and calls Leave.
        _left = 0;
    };

    protected override void Update()
    {
        if (_notifications == null)
            return;
        if (Runtime.IsPaused)
            _notifications.TellDesktop();
        else if (_shown != null)
        {
            _left -= Runtime.Time.Delta;
            // Leaving the home screen also ends the stay, whatever time is left.
            if (_left <= 0 || !_isHome)
                Leave();
        }
        else if (_isHome && !_card.Object.Active && _notifications.TakeDue() is { } due)
            Show(due);
    }

    void Show(Notification notification)
    {
        (_shown, _left) = (notification, Stay);
        (_title.LocText, _text.LocText) = (notification.Title, notification.Text);
        _card.Object.Active = true;
        _place.Set(Away);
        _place.To(32, 0.35f).RunOn();
    }

    async void Leave()
    {
        // Cleared before the wait, or Update would call Leave again in each frame of the slide.
        _shown = null;
        await _place.To(Away, 0.25f);
        _card.Object.Active = false;
    }

    [TestScene("reminder")]
    static SceneObject Try()
    {
        var banner = new ReminderBanner();
        var scene = new SceneObject("Scene", new GroundRings(), banner);
        banner.Show(new Notification(1, "FreePack", default, null, false));
        return scene;
    }
}
