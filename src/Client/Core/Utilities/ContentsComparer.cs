namespace Fieldmark.Client.Core.Utilities;

/// <summary>
/// Compares lists by what they hold; none counts as empty. For telling a repeated value in a stream, not for keys of hash tables:
/// every list has the same hash code.
/// </summary>
public abstract class ContentsComparer<TList, T> : IEqualityComparer<TList> where TList : IReadOnlyList<T>
{
    public bool Equals(TList? x, TList? y)
    {
        var count = x?.Count ?? 0;
        if (count != (y?.Count ?? 0))
            return false;
        for (var i = 0; i < count; i++)
            if (!EqualityComparer<T>.Default.Equals(x![i], y![i]))
                return false;
        return true;
    }

    public int GetHashCode(TList obj) => 0;
}

/// <inheritdoc/>
public sealed class ListContentsComparer<T> : ContentsComparer<List<T>, T>;

/// <inheritdoc/>
public sealed class ArrayContentsComparer<T> : ContentsComparer<T[], T>;
