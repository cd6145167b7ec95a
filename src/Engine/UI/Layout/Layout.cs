using System.Numerics;

namespace Engine;

/// <summary>Places the elements directly below its object. All layouts are brought up to date once a frame, before it is drawn.</summary>
public abstract class Layout : Component, INeedsArea, ISized
{
    static readonly List<(int Depth, Layout Layout)> all = [];
    readonly List<SceneObject> items = [];

    /// <summary>Left, top, right and bottom.</summary>
    public Vector4 Padding;

    /// <summary>Makes the element itself as wide or high as its content needs.</summary>
    public bool FitWidth, FitHeight;

    /// <summary>The size that the content needs, with the padding round it.</summary>
    public Vector2 PreferredSize => Needed(Items()) + PaddingSize;

    /// <summary>The padding on both sides together.</summary>
    protected Vector2 PaddingSize => new(Padding.X + Padding.Z, Padding.Y + Padding.W);

    protected internal override void WhenEnabled()
    {
        var depth = 0;
        for (var o = Obj.Parent; o != null; o = o.Parent) depth++;
        var at = all.FindIndex(entry => entry.Depth > depth);
        all.Insert(at < 0 ? all.Count : at, (depth, this));
    }

    protected internal override void WhenDisabled() => all.RemoveAll(entry => entry.Layout == this);

    /// <summary>Places the content at once, for code that needs the result within the frame.</summary>
    public void ArrangeNow()
    {
        if (Obj.Area is not { } area) return;
        var list = Items();
        if (FitWidth || FitHeight)
        {
            var size = Needed(list) + PaddingSize;
            area.Resize(new(FitWidth ? size.X : area.Width, FitHeight ? size.Y : area.Height));
        }
        var rect = area.Rect;
        Arrange(list, new(rect.X + Padding.X, rect.Y + Padding.W, rect.Width - PaddingSize.X, rect.Height - PaddingSize.Y));
    }

    /// <summary>Brings all layouts of an object and below it up to date, the inner ones first: outer ones ask for their sizes.</summary>
    public static void ArrangeBelow(SceneObject root)
    {
        var layouts = root.FindAllInChildren<Component>().Where(static c => c is Layout or FitContent && c.IsEnabledInTree()).ToList();
        // Sizes come from within, and widths from without.
        for (var turn = 0; turn < 2; turn++)
            for (var i = layouts.Count - 1; i >= 0; i--)
                if (layouts[i] is Layout layout) layout.ArrangeNow();
                else ((FitContent)layouts[i]).Apply();
    }

    /// <summary>Outer layouts first, since they size the inner ones.</summary>
    internal static void ArrangeAll()
    {
        for (var i = 0; i < all.Count; i++)
            try { all[i].Layout.ArrangeNow(); }
            catch (Exception error) { ComponentLifecycle.LogFailure(all[i].Layout, nameof(ArrangeNow), error); }
    }

    /// <summary>The size that the items need.</summary>
    protected abstract Vector2 Needed(List<SceneObject> items);

    /// <summary>Places the items in a rectangle of the object's own space.</summary>
    protected abstract void Arrange(List<SceneObject> items, Rect within);

    List<SceneObject> Items()
    {
        items.Clear();
        foreach (var child in Obj.Children)
            if (child is { Active: true, Area: not null } && child.Get<LayoutItem>() is not { Ignore: true }) items.Add(child);
        return items;
    }

    /// <summary>The size that an item asks for.</summary>
    protected static Vector2 SizeOf(SceneObject item)
    {
        var area = item.Area!;
        var size = area.Size;
        var inner = item.Get<Layout>();
        // What stretches with its parent, or follows its content, has no size of its own: the content is asked.
        var asksWidth = area.AnchorMin.X != area.AnchorMax.X || size.X == 0 || inner is { FitWidth: true };
        var asksHeight = area.AnchorMin.Y != area.AnchorMax.Y || size.Y == 0 || inner is { FitHeight: true };
        if ((asksWidth || asksHeight) && (inner ?? item.Get<ISized>()) is { } content)
        {
            var preferred = content.PreferredSize;
            if (asksWidth) size.X = preferred.X;
            if (asksHeight) size.Y = preferred.Y;
        }
        var wish = item.Get<LayoutItem>();
        if (wish is { Width: >= 0 }) size.X = wish.Width;
        if (wish is { Height: >= 0 }) size.Y = wish.Height;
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
