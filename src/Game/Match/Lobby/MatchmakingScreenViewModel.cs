/*
 * Shows the wait for an opponent, driven by models that are replaced as the search goes on. The
 * constructor lays the widgets out once; Show then writes each new model into them, and Update
 * advances the timer from the model's StartTime. Whether OnCancelClicked is set decides between
 * the searching look, with a cancel button, and the joining look without one.
 */
using System.Globalization;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Match.Lobby;

/// <summary>The wait for an opponent: which mode, for how long, and the way out.</summary>
public sealed class MatchmakingScreenViewModel : ModelView<MatchmakingScreenModel>
{
    readonly SearchRadar _radar = new();
    readonly Label _title = Text("lobby.title.Training", Letters.Bold(44), TextAlign.Centre);
    readonly Label _gameModeTitle = Text("matchTypes.match", Letters.Dela(84), TextAlign.Centre);
    readonly Label _status = Plain("", Letters.Dela(84), TextAlign.Centre);
    readonly Label _description = Text("lobby.search.Training", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre);
    readonly Label _timer = Plain("0", Letters.Dela(180));
    readonly Button _cancel = Button("common.cancel", ButtonLook.Raised);
    int _seconds;

    public MatchmakingScreenViewModel()
    {
        var unit = Text("lobby.seconds", Letters.Condensed(44, Palette.Quiet));
        _title.Wrap = _gameModeTitle.Wrap = _status.Wrap = _timer.Wrap = unit.Wrap = false;
        // The handler is looked up at the click, so the newest model's one runs; without a model
        // or a handler the click does nothing.
        _cancel.Clicked += () => Model?.OnCancelClicked?.Invoke();
        this.And(new ScreenTimeoutDisabler()).Children(
            _radar,
            _title.At(40, 18, 1000, 60),
            new Hill().At(0, 1250, 1080, 670),
            _gameModeTitle.At(40, 1244, 1000, 100),
            _status.At(40, 1244, 1000, 100),
            _description.At(40, 1346, 1000, 56),
            new Row { Spacing = 20, Padding = new Insets(40, 0, 0, 0), Alignment = new Vector2(0.5f) }.At(40, 1424, 1000, 200)
                .Children(_timer, unit),
            _cancel.At(290, 1716, 500, 116));
    }

    protected override void Show(MatchmakingScreenModel model)
    {
        _radar.Show(model.GameMode, model.AvatarId);
        _title.LocText = $"lobby.title.{model.GameMode}";
        _gameModeTitle.LocText = $"matchTypes.{model.GameMode.ToString().ToLowerInvariant()}";
        _cancel.Object.Active = model.OnCancelClicked != null;
        _description.LocText = model.OnCancelClicked != null ? $"lobby.search.{model.GameMode}" : "lobby.joining";
        // Status and mode title lie in the same place, so a non-empty status hides the title; null
        // or empty brings it back.
        _status.Text = model.Status ?? "";
        _gameModeTitle.Object.Active = string.IsNullOrEmpty(model.Status);
    }

    protected override void Start() => this.PostSound(AudioIds.EVENTS.BTN_MATCH_FIND);

    protected override void Update()
    {
        // Rounding up makes 12.3 seconds read 13. Without a model the result is 0, which is never
        // above _seconds, so the label keeps its text. It is rewritten only when the number rises,
        // not in every frame.
        var seconds = Model == null ? 0 : (int)Math.Ceiling((Runtime.TimeProvider.GetUtcNow() - Model.StartTime).TotalSeconds);
        if (seconds > _seconds)
            _timer.Text = (_seconds = seconds).ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnDestroy() => this.PostSound(AudioIds.EVENTS.STOP_BTN_MATCH_FIND);

    [TestScene("match-search")]
    static SceneObject Sample() =>
        new MatchmakingScreenViewModel { Model = new(GameMode.Competitive, DateTimeOffset.UtcNow.AddSeconds(-12)) { OnCancelClicked = static () => { } } };
}
