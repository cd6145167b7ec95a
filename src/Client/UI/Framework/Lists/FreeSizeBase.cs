using Engine;

namespace Client;

/// <summary>
/// Element that fits its size to its content. Nested elements must be direct children of each other. After changing a text or showing a
/// part, call <see cref="ResizeTree"/> on any of them, which immediately gives all of them their final sizes.
/// </summary>
/// <remarks>Subclasses measure and position their own children, whose anchors and pivots must stay in the middle.</remarks>
public abstract class FreeSizeBase : Component, INeedsArea
{
    /// <summary>Whether the element resizes itself after changes, once per frame.</summary>
    public bool myAutoResize;

    FreeSizeBase? myParent;
    bool myDirty;

    public event Action<FreeSizeBase>? OnResize;

    protected override void WhenCreated()
    {
        Obj.ChildrenChanged += () => myDirty = true;
        Obj.Area!.Resized += () => myDirty = true;
    }

    protected override void EachFrame()
    {
        if (myAutoResize && myDirty) ResizeLine();
    }

    protected abstract void ResizeImpl();

    public void Init() => myParent = Obj.Parent?.Get<FreeSizeBase>();

    public void Resize()
    {
        ResizeImpl();
        OnResize?.Invoke(this);
    }

    /// <summary>Resizes this element, and then each element that contains it.</summary>
    public void ResizeLine()
    {
        for (var element = this; element != null; element = element.myParent)
        {
            element.myDirty = false;
            element.Init();
            element.Resize();
        }
    }

    /// <summary>Resizes all elements of the tree that this one belongs to, innermost first.</summary>
    public void ResizeTree()
    {
        myDirty = false;
        var root = this;
        root.Init();
        while (root.myParent != null)
        {
            root = root.myParent;
            root.Init();
        }
        for (var level = root.GetDepth(); level >= 0; level--) root.ResizeLevel(level);
    }

    /// <summary>Returns the number of nested levels below this element.</summary>
    int GetDepth()
    {
        var depth = 0;
        foreach (var child in Obj.Children)
            if (child.Active && child.Get<FreeSizeBase>() is { } element) depth = Math.Max(depth, element.GetDepth() + 1);
        return depth;
    }

    void ResizeLevel(int level)
    {
        if (level == 0)
        {
            Resize();
            return;
        }
        for (var i = 0; i < Obj.Children.Count; i++)
            if (Obj.Children[i] is { Active: true } child) child.Get<FreeSizeBase>()?.ResizeLevel(level - 1);
    }

    /// <summary>Whether a child takes up space and is positioned by the layout.</summary>
    protected static bool IsInLayout(SceneObject child) => child is { Active: true, Area: not null } && child.IsAlive();
}
