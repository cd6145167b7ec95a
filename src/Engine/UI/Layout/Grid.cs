using System.Numerics;

namespace Engine;

/// <summary>Places elements in cells of equal size, from the upper left, row by row or column by column.</summary>
public sealed class Grid : Layout
{
    public Vector2 Cell = new(100);
    public Vector2 Spacing;

    /// <summary>Whether to fill column by column instead of row by row.</summary>
    public bool ColumnsFirst;

    /// <summary>Number of cells in a row, or with <see cref="ColumnsFirst"/> in a column; 0 for as many as fit.</summary>
    public int Columns;

    /// <summary>Horizontal position of rows that don't fill the width, from 0 for left to 1 for right.</summary>
    public float Align;

    int GetCellsPerLine(Vector2 room)
    {
        var (length, step) = ColumnsFirst ? (room.Y + Spacing.Y, Cell.Y + Spacing.Y) : (room.X + Spacing.X, Cell.X + Spacing.X);
        return Columns > 0 ? Columns : Math.Max(1, (int)((length + 0.01f) / MathF.Max(step, 1)));
    }

    /// <summary>Returns the size that a number of cells needs, including the padding.</summary>
    public Vector2 SizeFor(int cells) => MeasureItems(cells) + PaddingSize;

    protected override Vector2 MeasureItems(List<SceneObject> items) => MeasureItems(items.Count);

    Vector2 MeasureItems(int count)
    {
        var cellsPerLine = Math.Min(GetCellsPerLine(Obj.Area!.Size - PaddingSize), Math.Max(count, 1));
        var lines = (count + cellsPerLine - 1) / cellsPerLine;
        var cells = ColumnsFirst ? new Vector2(lines, cellsPerLine) : new(cellsPerLine, lines);
        return Vector2.Max(cells * (Cell + Spacing) - Spacing, Vector2.Zero);
    }

    protected override void Arrange(List<SceneObject> items, Rect within)
    {
        var cellsPerLine = GetCellsPerLine(within.Size);
        var start = ColumnsFirst ? 0 : (within.Width - cellsPerLine * (Cell.X + Spacing.X) + Spacing.X) * Align;
        for (var i = 0; i < items.Count; i++)
        {
            var (column, row) = ColumnsFirst ? (i / cellsPerLine, i % cellsPerLine) : (i % cellsPerLine, i / cellsPerLine);
            var x = within.X + start + column * (Cell.X + Spacing.X);
            var y = within.Top - Cell.Y - row * (Cell.Y + Spacing.Y);
            PlaceItem(items[i], new(x, y, Cell.X, Cell.Y));
        }
    }
}
