/*
 * Collects the index ranges of painted shapes and regroups them so that shapes with equal keys can
 * be drawn together. Add puts each shape in a group, Write then copies the indices out group by
 * group, and Clear starts over with the same arrays. Each group is a linked list through the items
 * array, in the order of painting.
 */
using System.Numerics;

namespace Engine;

/// <summary>
/// Painted shapes, sorted into as few batches as possible. A shape joins an earlier batch of its kind
/// if it doesn't overlap anything painted since. Unless everything is flat, it can only join the last batch.
/// </summary>
sealed class PaintBatcher(bool flat)
{
    /// <summary>
    /// Bounds the work for each shape. A matching group further back isn't found, which costs an
    /// extra batch but doesn't change the picture.
    /// </summary>
    const int MaxGroupsToSearch = 12;

    /// <summary>
    /// Next is the number of the following item in the same group, or -1 at the end.
    /// </summary>
    struct Item { public int FirstIndex, IndexCount, Next; public Vector2 Min, Max; }
    struct Group { public PaintKey Key; public int First, Last, IndexCount; public Vector2 Min, Max; }

    Item[] items = new Item[256];
    Group[] groups = new Group[64];
    int itemCount, groupCount;

    public int BatchCount => groupCount;

    public void Clear()
    {
        Array.Clear(groups, 0, groupCount);
        // Old items can stay, because Add overwrites them whole.
        itemCount = groupCount = 0;
    }

    public void Add(in PaintKey key, int firstIndex, int indexCount, Vector2 min, Vector2 max)
    {
        if (itemCount == items.Length) Array.Resize(ref items, itemCount * 2);
        items[itemCount] = new() { FirstIndex = firstIndex, IndexCount = indexCount, Next = -1, Min = min, Max = max };
        var index = FindGroup(key, min, max);
        if (index < 0)
        {
            if (groupCount == groups.Length) Array.Resize(ref groups, groupCount * 2);
            groups[groupCount++] = new() { Key = key, First = itemCount, Last = itemCount, IndexCount = indexCount, Min = min, Max = max };
        }
        else
        {
            ref var group = ref groups[index];
            items[group.Last].Next = itemCount;
            group.Last = itemCount;
            group.IndexCount += indexCount;
            group.Min = Vector2.Min(group.Min, min);
            group.Max = Vector2.Max(group.Max, max);
        }
        itemCount++;
    }

    int FindGroup(in PaintKey key, Vector2 min, Vector2 max)
    {
        for (var i = groupCount - 1; i >= Math.Max(0, groupCount - MaxGroupsToSearch); i--)
        {
            // The key is tested before the overlap, because a group keeps its shapes in painting
            // order. For kinds A, B, A, the last shape joins the first group if it is clear of B;
            // otherwise it starts a third.
            if (groups[i].Key == key) return i;
            if (!flat || OverlapsAny(groups[i], min, max)) return -1;
        }
        return -1;
    }

    bool OverlapsAny(in Group group, Vector2 min, Vector2 max)
    {
        // The group's bounds rule out most cases quickly, but they can span gaps, so a hit is
        // confirmed item by item.
        if (!Overlap(group.Min, group.Max, min, max)) return false;
        for (var i = group.First; i >= 0; i = items[i].Next)
            if (Overlap(items[i].Min, items[i].Max, min, max)) return true;
        return false;
    }

    /// <summary>
    /// The comparisons are strict, so shapes that only share an edge don't overlap.
    /// </summary>
    static bool Overlap(Vector2 aMin, Vector2 aMax, Vector2 bMin, Vector2 bMax) =>
        aMin.X < bMax.X && bMin.X < aMax.X && aMin.Y < bMax.Y && bMin.Y < aMax.Y;

    /// <summary>Copies the indices in the order of the batches, and lists the batches.</summary>
    public void Write(ReadOnlySpan<uint> indices, Span<uint> sorted, List<PaintBatch> batches)
    {
        // The sorted span needs room for the indices of all items. Groups with 6 and 12 indices
        // start at 0 and 6.
        batches.Clear();
        var at = 0;
        for (var g = 0; g < groupCount; g++)
        {
            batches.Add(new(groups[g].Key, at, groups[g].IndexCount));
            for (var i = groups[g].First; i >= 0; i = items[i].Next)
            {
                indices.Slice(items[i].FirstIndex, items[i].IndexCount).CopyTo(sorted[at..]);
                at += items[i].IndexCount;
            }
        }
    }
}
