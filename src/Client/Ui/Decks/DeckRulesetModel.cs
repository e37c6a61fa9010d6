using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Decks;

/// <summary>Whether a deck may be played in one kind of match.</summary>
/// <param name="BrokenRules">The server's reason codes: null for none, empty while it has not said yet.</param>
public sealed record DeckRulesetModel(MatchType MatchType, IObservable<IReadOnlyList<string>?> BrokenRules);

public sealed class DeckRulesetContainerModel : BaseContainerModel<DeckRulesetModel>;
