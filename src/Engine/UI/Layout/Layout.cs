using System.Numerics;

namespace Engine;

/// <summary>
/// Base class for layouts, which place the elements directly below their object.
/// All layouts are updated once per frame, before it is drawn.
/// </summary>
public abstract class Layout : Component, INeedsArea, ISized
{
    static readonly List<(int Depth, Layout Layout)> enabledLayouts = [];
    readonly List<SceneObject> items = [];

    /// <summary>Left, top, right and bottom.</summary>
    public Vector4 Padding;

    /// <summary>Whether the element itself becomes as wide or high as its content needs.</summary>
    public bool FitWidth, FitHeight;

    /// <summary>The size that the content needs, including the padding.</summary>
    public Vector2 PreferredSize => MeasureItems(CollectItems()) + PaddingSize;

    /// <summary>Total padding on both sides.</summary>
    protected Vector2 PaddingSize => new(Padding.X + Padding.Z, Padding.Y + Padding.W);

    protected internal override void WhenEnabled()
    {
        var depth = 0;
        for (var o = Obj.Parent; o != null; o = o.Parent) depth++;
        var at = enabledLayouts.FindIndex(entry => entry.Depth > depth);
        enabledLayouts.Insert(at < 0 ? enabledLayouts.Count : at, (depth, this));
    }

    protected internal override void WhenDisabled() => enabledLayouts.RemoveAll(entry => entry.Layout == this);

    /// <summary>Updates the layout immediately, for code that needs the result in the same frame.</summary>
    public void ArrangeNow()
    {
        if (Obj.Area is not { } area) return;
        var list = CollectItems();
        if (FitWidth || FitHeight)
        {
            var size = MeasureItems(list) + PaddingSize;
            area.Resize(new(FitWidth ? size.X : area.Width, FitHeight ? size.Y : area.Height));
        }
        var rect = area.Rect;
        Arrange(list, new(rect.X + Padding.X, rect.Y + Padding.W, rect.Width - PaddingSize.X, rect.Height - PaddingSize.Y));
    }

    /// <summary>Updates all layouts on and below an object, the inner ones first, because outer ones depend on their sizes.</summary>
    public static void ArrangeBelow(SceneObject root)
    {
        var layouts = root.FindAllInChildren<Component>().Where(static c => c is Layout or FitContent && c.IsEnabledInTree()).ToList();
        // Make two passes: outer sizes depend on inner ones, but the width at which inner text wraps depends on the outer layouts.
        for (var pass = 0; pass < 2; pass++)
            for (var i = layouts.Count - 1; i >= 0; i--)
                if (layouts[i] is Layout layout) layout.ArrangeNow();
                else ((FitContent)layouts[i]).Apply();
    }

    /// <summary>Updates all layouts, the outer ones first, because they determine the size of the inner ones.</summary>
    internal static void ArrangeAll()
    {
        for (var i = 0; i < enabledLayouts.Count; i++)
            try { enabledLayouts[i].Layout.ArrangeNow(); }
            catch (Exception error) { ComponentLifecycle.LogFailure(enabledLayouts[i].Layout, nameof(ArrangeNow), error); }
    }

    /// <summary>Returns the size that the items need.</summary>
    protected abstract Vector2 MeasureItems(List<SceneObject> items);

    /// <summary>Places the items in a rectangle in the object's local space.</summary>
    protected abstract void Arrange(List<SceneObject> items, Rect within);

    List<SceneObject> CollectItems()
    {
        items.Clear();
        foreach (var child in Obj.Children)
            if (child is { Active: true, Area: not null } && child.Get<LayoutItem>() is not { Ignore: true }) items.Add(child);
        return items;
    }

    /// <summary>Returns the size that an item needs.</summary>
    protected static Vector2 MeasureItem(SceneObject item)
    {
        var area = item.Area!;
        var size = area.Size;
        var inner = item.Get<Layout>();
        // An item that stretches with its parent or fits its content has no fixed size, so use the size of its content.
        var usesContentWidth = area.AnchorMin.X != area.AnchorMax.X || size.X == 0 || inner is { FitWidth: true };
        var usesContentHeight = area.AnchorMin.Y != area.AnchorMax.Y || size.Y == 0 || inner is { FitHeight: true };
        if ((usesContentWidth || usesContentHeight) && (inner ?? item.Get<ISized>()) is { } content)
        {
            var preferred = content.PreferredSize;
            if (usesContentWidth) size.X = preferred.X;
            if (usesContentHeight) size.Y = preferred.Y;
        }
        var layoutItem = item.Get<LayoutItem>();
        if (layoutItem is { Width: >= 0 }) size.X = layoutItem.Width;
        if (layoutItem is { Height: >= 0 }) size.Y = layoutItem.Height;
        return size;
    }

    protected static void PlaceItem(SceneObject item, Rect at)
    {
        var area = item.Area!;
        area.AnchorMin = area.AnchorMax = new(0.5f);
        area.SizeDelta = at.Size;
        var parent = item.Parent!.Area!;
        area.AnchoredPosition = at.Min + area.Pivot * at.Size - parent.Rect.Centre;
    }
}
