/*
 * Puts the rules that a deck breaks into words: the container makes a view for each model, and the
 * view shows the description that the shared error mapping gives for the server's code.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Decks;

/// <summary>A rule that a deck breaks, by the server's code for it.</summary>
public sealed record DeckRuleModel(string RuleCode)
{
    public LocalizedString Description => ErrorOptions.ErrorCodeMapping.GetErrorInfoForErrorCode(RuleCode).Description;
}

public sealed class DeckRuleContainerModel : BaseContainerModel<DeckRuleModel>;

/// <summary>A broken rule in words.</summary>
public sealed class DeckRuleViewModel : ModelView<DeckRuleModel>
{
    readonly Label _text;

    public DeckRuleViewModel(TextStyle style) => _text = this.With(Text("", style));

    protected override void Show(DeckRuleModel model) => _text.LocText = model.Description;
}

public sealed class DeckRuleContainerViewModel : BaseContainerViewModel<DeckRuleViewModel, DeckRuleContainerModel, DeckRuleModel>
{
    public DeckRuleContainerViewModel(TextStyle style)
    {
        // The view's constructor needs a style, so the template captures the container's, and its
        // rows all look alike.
        Template = () => new DeckRuleViewModel(style);
        this.And(new Column { Alignment = new Vector2(0, 0.5f) });
    }
}
