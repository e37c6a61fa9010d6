using Fieldmark.Client.Core.Utilities;

namespace Fieldmark.Client.PlayerState.Saved;

/// <summary>A switch of the settings. Whoever registers one has it on their page, and it is kept over restarts.</summary>
/// <param name="Name">What the saved data calls it.</param>
/// <param name="Apply">Is told how it stands: at the start, and whenever that changes.</param>
public sealed record OptionSwitch(string Name, string Icon, LocalizedString Text, bool IsOnAtFirst, Action<Runtime, bool>? Apply = null)
{
    public ReactiveProperty<bool> IsOn { get; } = new(IsOnAtFirst);
}
