using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Decks;

/// <summary>The server's verdict on a deck for one kind of match, with the rules that it breaks. The client checks none itself.</summary>
public sealed class DeckRulesetViewModel : ModelView<DeckRulesetModel>
{
    readonly Shape _image;
    readonly Label? _nameText;
    readonly Label _summaryText;
    readonly DeckRuleContainerViewModel _rules;

    DeckRulesetViewModel(Shape image, Label? nameText, Label summaryText, DeckRuleContainerViewModel rules) =>
        (_image, _nameText, _summaryText, _rules) = (image, nameText, summaryText, rules);

    /// <summary>The verdict in a line.</summary>
    /// <param name="rules">The broken rules, to be put where they are in the way of what can't be done.</param>
    public static DeckRulesetViewModel Line(out DeckRuleContainerViewModel rules)
    {
        var (image, summary) = (Icon("dots-three", 52).At(0, 0, 52, 52), Text("", Letters.Bold(42)).Fill(new Insets(72, 0, 0, 0)));
        rules = new DeckRuleContainerViewModel(Letters.Condensed(38, Palette.Error));
        return new DeckRulesetViewModel(image, null, summary, rules).Children(image, summary);
    }

    /// <summary>A small button with the name of the match; a press shows the verdict in a bubble above it.</summary>
    public static DeckRulesetViewModel Chip()
    {
        var (image, name) = (Icon("dots-three", 36), Text("", Letters.Condensed(32)));
        var summary = Text("", Letters.Bold(40, Palette.Ink));
        var rules = new DeckRuleContainerViewModel(Letters.Condensed(36, Palette.WeakenedOnChalk));
        name.Wrap = false;
        var button = new Button().And(new Box { Colour = Palette.Ink, Radius = 24 }).And(new ButtonAudio()).And(new PressLook());
        return button.And(new Row { Spacing = 8, Padding = new Insets(14, 0), Alignment = new Vector2(0.5f) }).Grow()
            .Children(image, name).Explained(summary, rules).With(new DeckRulesetViewModel(image, name, summary, rules));
    }

    protected override void Show(DeckRulesetModel model)
    {
        _nameText?.LocText = MatchTypeNames.MatchTypeToLocalizedStringMapping.GetDataForId(model.MatchType);
        Follow(model.BrokenRules, broken => ShowVerdict(model.MatchType, broken));
    }

    void ShowVerdict(MatchType matchType, IReadOnlyList<string>? broken)
    {
        var (icon, colour, summary) = broken switch
        {
            null => ("check-circle", Palette.Go, "decks.valid"),
            [] => ("dots-three", Palette.Quiet, "decks.pending"),
            _ => ("warning", Palette.Error, "decks.invalid"),
        };
        (_image.Path, _image.Colour) = (Art.Icons.Path(icon), colour);
        _summaryText.LocText = new(summary, MatchTypeNames.MatchTypeToLocalizedStringMapping.GetDataForId(matchType));
        _rules.Model = new() { Models = [.. (broken ?? []).Select(code => new DeckRuleModel(code))] };
    }
}

public sealed class DeckRulesetContainerViewModel
    : BaseContainerViewModel<DeckRulesetViewModel, DeckRulesetContainerModel, DeckRulesetModel>;
