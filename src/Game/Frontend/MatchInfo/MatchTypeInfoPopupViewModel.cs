/*
 * Builds an info popup once and lets Show fill its title, description and note on challenges from
 * the model. The texts are set as localisation keys, not as finished words.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.MatchInfo;

/// <summary>Says what a mode is, and whether it counts towards challenges.</summary>
public sealed class MatchTypeInfoPopupViewModel : ModelView<MatchTypeInfoPopupModel>
{
    readonly Label _descriptionText = InfoPopup.Sentence(""), _challengeInfoText = Text("");
    readonly Popup _popup;

    public MatchTypeInfoPopupViewModel() =>
        this.Children(InfoPopup.Build(_descriptionText, Gap(), InfoPopup.Fact("list-checks", _challengeInfoText)).Out(out _popup));

    protected override void Show(MatchTypeInfoPopupModel model)
    {
        // Friendly, for example, gives matchTypes.friendly, matchInfo.friendly and
        // matchInfo.counts. A mode that isn't listed is explained as training, which doesn't
        // count.
        var (mode, counts) = model.MatchType switch
        {
            MatchType.Academy => ("academy", false),
            MatchType.Friendly => ("friendly", true),
            MatchType.Competitive => ("competitive", true),
            _ => ("training", false),
        };
        _popup.Title.LocText = $"matchTypes.{mode}";
        _descriptionText.LocText = $"matchInfo.{mode}";
        _challengeInfoText.LocText = counts ? "matchInfo.counts" : "matchInfo.countsNot";
    }
}
