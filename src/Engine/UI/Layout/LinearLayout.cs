using System.Numerics;

namespace Engine;

/// <summary>Places elements one after the other.</summary>
public abstract class LinearLayout : Layout
{
    public float Spacing;

    /// <summary>Shares the whole length among the elements, those with a share first.</summary>
    public bool Fill;

    /// <summary>Stretches the elements across the line.</summary>
    public bool Stretch = true;

    /// <summary>Where elements stand that don't fill the length: 0 at the beginning, 1 at the end.</summary>
    public float Align;

    /// <summary>Where elements stand that are not stretched across the line.</summary>
    public float CrossAlign = 0.5f;

    /// <summary>Whether elements stand side by side, rather than one below the other.</summary>
    protected abstract bool IsHorizontal { get; }

    float Along(Vector2 v) => IsHorizontal ? v.X : v.Y;
    float Cross(Vector2 v) => IsHorizontal ? v.Y : v.X;

    protected override Vector2 Needed(List<SceneObject> items)
    {
        float length = Math.Max(items.Count - 1, 0) * Spacing, width = 0;
        foreach (var item in items)
        {
            var size = SizeOf(item);
            length += Along(size);
            width = MathF.Max(width, Cross(size));
        }
        return IsHorizontal ? new(length, width) : new(width, length);
    }

    protected override void Arrange(List<SceneObject> items, Rect within)
    {
        if (items.Count == 0) return;
        var room = Along(within.Size);
        float used = (items.Count - 1) * Spacing, shares = 0;
        foreach (var item in items)
        {
            var share = GrowFactor(item);
            shares += share;
            if (share == 0) used += Along(SizeOf(item));
        }
        var free = MathF.Max(room - used, 0);
        var at = shares > 0 ? 0 : free * Align;
        foreach (var item in items)
        {
            var size = SizeOf(item);
            var share = GrowFactor(item);
            var length = share > 0 ? free * share / shares : Along(size);
            var width = Stretch ? Cross(within.Size) : MathF.Min(Cross(size), Cross(within.Size));
            var aside = (Cross(within.Size) - width) * CrossAlign;
            PlaceItem(item, IsHorizontal
                ? new(within.X + at, within.Y + aside, length, width)
                : new(within.X + aside, within.Top - at - length, width, length));
            at += length + Spacing;
        }
    }

    float GrowFactor(SceneObject item)
    {
        var wish = item.Get<LayoutItem>();
        if (wish is { Grow: > 0 }) return wish.Grow;
        var hasLength = wish != null && (IsHorizontal ? wish.Width : wish.Height) >= 0;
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
