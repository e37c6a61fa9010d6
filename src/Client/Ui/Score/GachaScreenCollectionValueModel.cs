namespace Fieldmark.Client.Ui.Score;

/// <summary>The score of the collection before new cards raise it.</summary>
public sealed record GachaScreenCollectionValueModel(bool Show, int CollectionScoreValue = 0);
