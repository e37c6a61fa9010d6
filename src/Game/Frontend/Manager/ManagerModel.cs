using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Frontend.Manager;

/// <summary>One dialogue of the manager.</summary>
public sealed record ManagerModel(string SelectedLanguage, IReadOnlyList<ManagerPhrase> Phrases, Action OnFinishedSequence)
{
    /// <summary>In the player's language, else in English; null for a phrase that has neither.</summary>
    public string? TextOf(ManagerPhrase phrase) =>
        phrase.LocalisedText?.GetValueOrDefault(SelectedLanguage) ?? phrase.LocalisedText?.GetValueOrDefault("en");
}
