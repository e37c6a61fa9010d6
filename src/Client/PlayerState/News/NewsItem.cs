namespace Fieldmark.Client.PlayerState.News;

/// <summary>Something that the makers of the game tell all players.</summary>
public sealed record NewsItem(string ItemId, string Heading, string Body, DateTime VisibleFrom, DateTime ExpiresAt);
