namespace Fieldmark.Client.Core.Tables;

/// <summary>Row of a lookup table.</summary>
public readonly record struct BaseIdDataPair<TId, TData>(TId Id, TData Data);

/// <summary>
/// A lookup table written in code: the first row with an equal key wins, and what no row has gives the fallback. A row may hold
/// nothing on purpose.
/// </summary>
public sealed class BaseMapping<TId, TData>(TId fallbackId, TData fallbackData, params BaseIdDataPair<TId, TData>[] data)
{
    public IReadOnlyList<BaseIdDataPair<TId, TData>> Data => data;

    public TData GetDataForId(TId id) => GetDataForIndex(Find(id));

    /// <summary>The place of the row with this key, or else of the fallback's; the first one if that has no row either.</summary>
    public int GetIndexForId(TId id) => Find(id) is >= 0 and var index ? index : Math.Max(0, Find(fallbackId));

    public TData GetDataForIndex(int index) => index >= 0 && index < data.Length ? data[index].Data : fallbackData;

    public TId GetIdForIndex(int index) => index >= 0 && index < data.Length ? data[index].Id : fallbackId;

    public TId[] GetKeys() => [.. data.Select(row => row.Id)];

    int Find(TId id) => Array.FindIndex(data, row => EqualityComparer<TId>.Default.Equals(row.Id, id));
}
