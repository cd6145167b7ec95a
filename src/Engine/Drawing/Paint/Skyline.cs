namespace Engine;

/// <summary>Finds room for small rectangles in a large square: each comes to lie as low as it can, on those that are there.</summary>
sealed class Skyline(int side)
{
    /// <summary>How high the square is filled from a place on, from left to right.</summary>
    readonly List<(int X, int Top)> line = [(0, 0)];

    public bool TryPlace(int width, int height, out int x, out int y)
    {
        (x, y) = (0, side);
        var first = 0;
        for (var i = 0; i < line.Count && line[i].X + width <= side; i++)
        {
            var (from, top) = line[i];
            for (var j = i + 1; j < line.Count && line[j].X < from + width; j++) top = Math.Max(top, line[j].Top);
            if (top < y) (first, x, y) = (i, from, top);
        }
        if (y + height > side) return false;
        var end = x + width;
        var next = first;
        while (next < line.Count && line[next].X < end) next++;
        // Behind it the line goes on as it was.
        if (end < side && (next == line.Count || line[next].X > end)) line.Insert(next, (end, line[next - 1].Top));
        line.RemoveRange(first, next - first);
        line.Insert(first, (x, y + height));
        return true;
    }
}
