namespace Fieldmark.Client.Ui.Score;

/// <summary>The score of a season's collection.</summary>
public sealed record CollectionValueModel(int CollectionScoreValue, bool IsVisible)
{
    public Action? OnPressed { get; init; }
}
