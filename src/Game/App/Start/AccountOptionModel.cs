using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.App.Start;

/// <summary>An account that the player may choose.</summary>
/// <param name="IsNew">Whether this device sees it for the first time.</param>
public sealed record AccountOptionModel(bool IsNew, string AccountId, Action OnPressed)
{
    public string Name { get; init; } = "";

    public DateTime? LastUsedTime { get; init; }

    public DateTime? CreatedAtTime { get; init; }

    /// <summary>Yields the same option again once more is known of it.</summary>
    public IObservable<AccountOptionModel>? Observable { get; init; }

    public CtaModel CtaModel => new(IsNew);
}
