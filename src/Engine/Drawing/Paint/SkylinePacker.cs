namespace Engine;

/// <summary>A packer that places small rectangles in a large one, each as low as possible above the existing ones.</summary>
sealed class SkylinePacker(int width, int height)
{
    /// <summary>The height up to which the rectangle is filled, from each X to the next, from left to right.</summary>
    readonly List<(int X, int Top)> skyline = [(0, 0)];

    public bool TryPlace(int itemWidth, int itemHeight, out int x, out int y)
    {
        (x, y) = (0, height);
        var first = 0;
        for (var i = 0; i < skyline.Count && skyline[i].X + itemWidth <= width; i++)
        {
            var (from, top) = skyline[i];
            for (var j = i + 1; j < skyline.Count && skyline[j].X < from + itemWidth; j++) top = Math.Max(top, skyline[j].Top);
            if (top < y) (first, x, y) = (i, from, top);
        }
        if (y + itemHeight > height) return false;
        var end = x + itemWidth;
        var next = first;
        while (next < skyline.Count && skyline[next].X < end) next++;
        // Keep the skyline to the right of the new rectangle as it was.
        if (end < width && (next == skyline.Count || skyline[next].X > end)) skyline.Insert(next, (end, skyline[next - 1].Top));
        skyline.RemoveRange(first, next - first);
        skyline.Insert(first, (x, y + itemHeight));
        return true;
    }
}
