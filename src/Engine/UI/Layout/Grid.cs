using System.Numerics;

namespace Engine;

/// <summary>Places elements in cells of one size from the upper left, row by row or column by column.</summary>
public sealed class Grid : Layout
{
    public Vector2 Cell = new(100);
    public Vector2 Spacing;

    /// <summary>Fills one column after the other, rather than rows.</summary>
    public bool ColumnsFirst;

    /// <summary>How many cells make a row, or with <see cref="ColumnsFirst"/> a column; 0 takes as many as fit.</summary>
    public int Columns;

    /// <summary>Where rows stand that don't fill the width: 0 left, 1 right.</summary>
    public float Align;

    int CellsIn(Vector2 room)
    {
        var (length, step) = ColumnsFirst ? (room.Y + Spacing.Y, Cell.Y + Spacing.Y) : (room.X + Spacing.X, Cell.X + Spacing.X);
        return Columns > 0 ? Columns : Math.Max(1, (int)((length + 0.01f) / MathF.Max(step, 1)));
    }

    /// <summary>The size that so many cells need, with the padding round them.</summary>
    public Vector2 SizeFor(int cells) => Needed(cells) + PaddingSize;

    protected override Vector2 Needed(List<SceneObject> items) => Needed(items.Count);

    Vector2 Needed(int count)
    {
        var first = Math.Min(CellsIn(Obj.Area!.Size - PaddingSize), Math.Max(count, 1));
        var lines = (count + first - 1) / first;
        var cells = ColumnsFirst ? new Vector2(lines, first) : new(first, lines);
        return Vector2.Max(cells * (Cell + Spacing) - Spacing, Vector2.Zero);
    }

    protected override void Arrange(List<SceneObject> items, Rect within)
    {
        var first = CellsIn(within.Size);
        var start = ColumnsFirst ? 0 : (within.Width - first * (Cell.X + Spacing.X) + Spacing.X) * Align;
        for (var i = 0; i < items.Count; i++)
        {
            var (column, row) = ColumnsFirst ? (i / first, i % first) : (i % first, i / first);
            var x = within.X + start + column * (Cell.X + Spacing.X);
            var y = within.Top - Cell.Y - row * (Cell.Y + Spacing.Y);
            PlaceItem(items[i], new(x, y, Cell.X, Cell.Y));
        }
    }
}
