/*
 * Shows a season's name with a countdown, and passes a press on to the model's OnPressed. The
 * constructor picks one of two layouts for good: a centred column without a panel of its own, or a
 * row on a panel. Show then fills either layout in the same way, handing the remaining time to a
 * nested TimeRemainingViewModel that writes into _timeText.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Client.Ui.Panels;

/// <summary>The name of a season and the time that it has left. A press tells more about it.</summary>
public sealed class SeasonButtonViewModel : ModelView<SeasonButtonModel>
{
    readonly Button _button = new();
    readonly Label _nameText = Plain("", Letters.Bold(38)), _timeText = Plain("", Letters.Condensed(34, Palette.Quiet));
    readonly SceneObject _infoImage = Icon("info", 44);
    readonly TimeRemainingViewModel _seasonEndTime;

    /// <param name="isCentred">For a narrow place on somebody else's panel: the time stands below the name.</param>
    public SeasonButtonViewModel(bool isCentred = false)
    {
        (_nameText.Wrap, _timeText.Wrap) = (false, false);
        _seasonEndTime = new TimeRemainingViewModel
        {
            TimeText = _timeText, TimeFormatStrings = ["countdown.left.days", "countdown.left.hours", "countdown.left.minutes"],
            ExpiredString = "time.over", MaxTimeUnits = UiUtils.TimeUnits.Days,
        };
        // The countdown component sits on this row itself, so switching off its object in Show
        // hides the time and, in the wide layout, the clock icon beside it.
        var time = new Row { Spacing = 10, Alignment = new Vector2(isCentred ? 0.5f : 0, 0.5f) }.And(_seasonEndTime);
        this.And(_button).And(new ButtonAudio()).And(new PressLook());
        if (isCentred)
        {
            (_nameText.Align, _timeText.Style) = (TextAlign.Centre, Letters.Condensed(30, Palette.Quiet));
            this.Children(
                new Column { Spacing = -6, Padding = new Insets(36, 0), Alignment = new Vector2(0.5f) }
                    .Children(_nameText.Tall(44), time.Tall(34).Children(_timeText)),
                _infoImage.Centred(36, 36, 1, 0.5f, -14));
            return;
        }
        this.And(Panel(24)).Children(new Row { Spacing = 14, Padding = new Insets(26, 0), Alignment = new Vector2(0, 0.5f) }.Children(
            _nameText.Grow(), time.Children(Icon("clock-countdown", 34, Palette.Quiet), _timeText), _infoImage));
    }

    protected override void Awake() => _button.Clicked += () => Model?.OnPressed?.Invoke();

    protected override void Show(SeasonButtonModel model)
    {
        _nameText.Text = model.Name;
        // One flag rules both the icon and the press: a model with OnPressed but without
        // InfoEnabled cannot be pressed.
        _infoImage.Active = _button.Interactable = model.InfoEnabled;
        // A season without an end, or one shown without info, has no time model and so loses the
        // whole time row.
        _seasonEndTime.Object.Active = model.SeasonEndTimeRemainingModel != null;
        _seasonEndTime.Model = model.SeasonEndTimeRemainingModel;
    }
}
