using System.Numerics;

namespace Engine;

/// <summary>Places elements in cells of one size, row by row from the upper left.</summary>
public sealed class Grid : Layout
{
    public Vector2 Cell = new(100);
    public Vector2 Spacing;

    /// <summary>How many columns; 0 takes as many as fit.</summary>
    public int Columns;

    /// <summary>Where rows stand that don't fill the width: 0 left, 1 right.</summary>
    public float Align;

    int ColumnsIn(float width) => Columns > 0 ? Columns : Math.Max(1, (int)((width + Spacing.X + 0.01f) / MathF.Max(Cell.X + Spacing.X, 1)));

    protected override Vector2 Needed(List<SceneObject> items)
    {
        var columns = Math.Min(ColumnsIn(Obj.Area!.Width - Padding.X - Padding.Z), Math.Max(items.Count, 1));
        var rows = (items.Count + columns - 1) / columns;
        return new(columns * (Cell.X + Spacing.X) - Spacing.X, MathF.Max(rows * (Cell.Y + Spacing.Y) - Spacing.Y, 0));
    }

    protected override void Arrange(List<SceneObject> items, Rect within)
    {
        var columns = ColumnsIn(within.Width);
        var start = (within.Width - columns * (Cell.X + Spacing.X) + Spacing.X) * Align;
        for (var i = 0; i < items.Count; i++)
            Put(items[i], new(
                within.X + start + i % columns * (Cell.X + Spacing.X),
                within.Top - Cell.Y - i / columns * (Cell.Y + Spacing.Y), Cell.X, Cell.Y));
    }
}
