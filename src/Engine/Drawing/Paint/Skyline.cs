namespace Engine;

/// <summary>Finds room for small rectangles in a large one: each comes to lie as low as it can, on those that are there.</summary>
sealed class Skyline(int width, int height)
{
    /// <summary>How high it is filled from a place on, from left to right.</summary>
    readonly List<(int X, int Top)> line = [(0, 0)];

    public bool TryPlace(int wide, int high, out int x, out int y)
    {
        (x, y) = (0, height);
        var first = 0;
        for (var i = 0; i < line.Count && line[i].X + wide <= width; i++)
        {
            var (from, top) = line[i];
            for (var j = i + 1; j < line.Count && line[j].X < from + wide; j++) top = Math.Max(top, line[j].Top);
            if (top < y) (first, x, y) = (i, from, top);
        }
        if (y + high > height) return false;
        var end = x + wide;
        var next = first;
        while (next < line.Count && line[next].X < end) next++;
        // Behind it the line goes on as it was.
        if (end < width && (next == line.Count || line[next].X > end)) line.Insert(next, (end, line[next - 1].Top));
        line.RemoveRange(first, next - first);
        line.Insert(first, (x, y + high));
        return true;
    }
}
