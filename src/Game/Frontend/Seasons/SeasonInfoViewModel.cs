/*
 * Fills one popup from a model: the constructor lays out countdown and text once, and Show only
 * swaps what they say.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.Seasons;

/// <summary>Names a season, counts down to its end, and says what seasons are for.</summary>
public sealed class SeasonInfoViewModel : ModelView<SeasonInfoModel>
{
    readonly Countdown _seasonTimeRemaining = new("left", Letters.Bold(40, Palette.Lamp), "clock-countdown");
    readonly Label _text = InfoPopup.Sentence("");
    readonly Popup _popup;

    public SeasonInfoViewModel() => this.Children(InfoPopup.Build(_seasonTimeRemaining.Tall(52), _text).Out(out _popup));

    protected override void Show(SeasonInfoModel model)
    {
        _popup.Title.Text = model.SeasonName;
        // A season that is over gets null, so that no time from a model shown earlier stays
        // behind.
        _seasonTimeRemaining.Model = model.IsOver ? null : model.SeasonTimeRemainingModel;
        _text.LocText = model.IsOver ? "seasonInfo.over" : "seasonInfo.text";
    }
}
