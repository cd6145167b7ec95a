/*
 * Packs first-fit: a rectangle goes to the right end of the lowest shelf that suits it, or else
 * opens a new shelf above the others.
 */
namespace Engine;

/// <summary>Finds room for small rectangles in a large square, on shelves of about their height.</summary>
sealed class Shelves(int side)
{
    readonly List<(int Y, int Height, int Used)> shelves = [];
    int top;

    public bool TryPlace(int width, int height, out int x, out int y)
    {
        (x, y) = (0, 0);
        if (width > side || height > side) return false;
        for (var i = 0; i < shelves.Count; i++)
        {
            var shelf = shelves[i];
            // A shelf of height 20 takes heights 15 to 20; lower ones would waste space above
            // them.
            if (height > shelf.Height || height * 4 < shelf.Height * 3 || shelf.Used + width > side) continue;
            (x, y) = (shelf.Used, shelf.Y);
            shelves[i] = shelf with { Used = shelf.Used + width };
            return true;
        }
        // Failing here changes nothing, so smaller rectangles may still fit.
        if (top + height > side) return false;
        y = top;
        shelves.Add((top, height, width));
        top += height;
        return true;
    }
}
