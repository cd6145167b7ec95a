using System.Numerics;

namespace Engine;

/// <summary>Base class for layouts that place elements one after the other.</summary>
public abstract class LinearLayout : Layout
{
    public float Spacing;

    /// <summary>Whether elements without a fixed length share the free space as if their <see cref="LayoutItem.Grow"/> were 1.</summary>
    public bool Fill;

    /// <summary>Whether elements are stretched across the row or column.</summary>
    public bool Stretch = true;

    /// <summary>Alignment of the elements if they don't fill the length, from 0 for the start to 1 for the end.</summary>
    public float Align;

    /// <summary>Alignment across the row or column if elements aren't stretched, from 0 to 1.</summary>
    public float CrossAlign = 0.5f;

    /// <summary>Whether elements are placed side by side instead of one below the other.</summary>
    protected abstract bool IsHorizontal { get; }

    float Along(Vector2 v) => IsHorizontal ? v.X : v.Y;
    float Cross(Vector2 v) => IsHorizontal ? v.Y : v.X;

    protected override Vector2 MeasureItems(List<SceneObject> items)
    {
        float length = Math.Max(items.Count - 1, 0) * Spacing, width = 0;
        foreach (var item in items)
        {
            var size = MeasureItem(item);
            length += Along(size);
            width = MathF.Max(width, Cross(size));
        }
        return IsHorizontal ? new(length, width) : new(width, length);
    }

    protected override void Arrange(List<SceneObject> items, Rect within)
    {
        if (items.Count == 0) return;
        var room = Along(within.Size);
        float usedLength = (items.Count - 1) * Spacing, totalWeight = 0;
        foreach (var item in items)
        {
            var weight = GetGrowFactor(item);
            totalWeight += weight;
            if (weight == 0) usedLength += Along(MeasureItem(item));
        }
        var free = MathF.Max(room - usedLength, 0);
        var offset = totalWeight > 0 ? 0 : free * Align;
        foreach (var item in items)
        {
            var size = MeasureItem(item);
            var weight = GetGrowFactor(item);
            var length = weight > 0 ? free * weight / totalWeight : Along(size);
            var width = Stretch ? Cross(within.Size) : MathF.Min(Cross(size), Cross(within.Size));
            var crossOffset = (Cross(within.Size) - width) * CrossAlign;
            PlaceItem(item, IsHorizontal
                ? new(within.X + offset, within.Y + crossOffset, length, width)
                : new(within.X + crossOffset, within.Top - offset - length, width, length));
            offset += length + Spacing;
        }
    }

    float GetGrowFactor(SceneObject item)
    {
        var layoutItem = item.Get<LayoutItem>();
        if (layoutItem is { Grow: > 0 }) return layoutItem.Grow;
        var hasLength = layoutItem != null && (IsHorizontal ? layoutItem.Width : layoutItem.Height) >= 0;
        return Fill && !hasLength ? 1 : 0;
    }
}

/// <summary>Places elements from left to right.</summary>
public sealed class Row : LinearLayout
{
    protected override bool IsHorizontal => true;
}

/// <summary>Places elements from top to bottom.</summary>
public sealed class Column : LinearLayout
{
    protected override bool IsHorizontal => false;
}
