/*
 * Places children in equal cells, filling each row before the next. Measure and Arrange both take
 * their counts from Cells, which reads the object's width when no column number is set, so widths
 * must be settled before heights are asked for.
 */
namespace Fieldmark.Engine.Layout;

/// <summary>Puts the children into cells of one size, row by row.</summary>
public sealed class Grid : LayoutGroup
{
    Vector2 _cellSize = new(100), _spacing;
    int _columns;

    public Vector2 CellSize
    {
        get => _cellSize;
        set => Set(ref _cellSize, value);
    }

    public Vector2 Spacing
    {
        get => _spacing;
        set => Set(ref _spacing, value);
    }

    /// <summary>Puts a last row that isn't full where the alignment says, instead of below the first columns.</summary>
    public bool AlignsLastRow { get; init; }

    /// <summary>A fixed number of columns; 0 takes as many as fit.</summary>
    public int Columns
    {
        get => _columns;
        set => Set(ref _columns, value);
    }

    public override LayoutSize Measure(Axis axis)
    {
        var count = Items().Count;
        // The width isn't known yet, so this asks for one column at least and a roughly square
        // block at best: 10 children prefer 4 columns.
        if (axis == Axis.Horizontal && _columns == 0)
            return new LayoutSize(Length(axis, Math.Min(count, 1)), Length(axis, (int)MathF.Ceiling(MathF.Sqrt(count))), -1);
        var (columns, rows) = Cells(count);
        var length = Length(axis, axis == Axis.Horizontal ? columns : rows);
        return new LayoutSize(length, length, -1);
    }

    public override void Arrange(Axis axis)
    {
        var items = Items();
        var (columns, rows) = Cells(items.Count);
        var free = axis.Of(Object.Size) - Length(axis, axis == Axis.Horizontal ? columns : rows);
        var start = Padding.Before(axis) + free * axis.Of(Alignment);
        // With 7 children in 3 columns, 2 cells are missing, so a centred last row moves right by
        // one cell.
        var missing = AlignsLastRow && axis == Axis.Horizontal ? rows * columns - items.Count : 0;
        for (var i = 0; i < items.Count; i++)
        {
            var cell = axis == Axis.Horizontal ? i % columns : i / columns;
            var shift = i / columns == rows - 1 ? missing * Alignment.X : 0;
            items[i].Arrange(axis, start + (cell + shift) * axis.Of(_cellSize + _spacing), axis.Of(_cellSize));
        }
    }

    (int Columns, int Rows) Cells(int count)
    {
        // The last column needs no gap after it, hence the extra spacing; the small addend absorbs
        // rounding. Width 320 without padding, cells of 100 and gaps of 10 give 330 / 110, so 3
        // columns.
        var fitting = (Object.Width - Padding.Sum(Axis.Horizontal) + _spacing.X + 0.001f) / (_cellSize.X + _spacing.X);
        var columns = _columns > 0 ? _columns : Math.Max(1, float.IsFinite(fitting) ? (int)fitting : 1);
        // Columns beyond the number of children are dropped, so that alignment sees the space they
        // leave. No children give one column and no rows.
        return (Math.Min(columns, Math.Max(1, count)), (count + columns - 1) / columns);
    }

    float Length(Axis axis, int cells) =>
        Padding.Sum(axis) + Math.Max(0, cells * axis.Of(_cellSize) + Math.Max(0, cells - 1) * axis.Of(_spacing));
}
