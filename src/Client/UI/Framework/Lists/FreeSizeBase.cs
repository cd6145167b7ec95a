using Engine;

namespace Client;

/// <summary>
/// An element that takes the size of its content. Such elements nest: each stands directly below the next, and whoever changes a text or
/// shows a part calls <see cref="ResizeTree"/> on any of them; all have their final sizes when it returns.
/// </summary>
/// <remarks>An heir measures and places its own children. These keep anchors and pivots in their middle.</remarks>
public abstract class FreeSizeBase : Component, INeedsArea
{
    /// <summary>Whether the element follows changes by itself, once a frame.</summary>
    public bool myAutoResize;

    FreeSizeBase? myParent;
    bool myDirty;

    /// <summary>Raised each time the element has taken its size.</summary>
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

    /// <summary>Resizes this element and those that hold it.</summary>
    public void ResizeLine()
    {
        for (var element = this; element != null; element = element.myParent)
        {
            element.myDirty = false;
            element.Init();
            element.Resize();
        }
    }

    /// <summary>Resizes all elements of the tree that this one belongs to, the inner ones first.</summary>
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
        for (var level = root.Depth(); level >= 0; level--) root.ResizeLevel(level);
    }

    /// <summary>How many levels of elements lie below this one.</summary>
    int Depth()
    {
        var depth = 0;
        foreach (var child in Obj.Children)
            if (child.Active && child.Get<FreeSizeBase>() is { } element) depth = Math.Max(depth, element.Depth() + 1);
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

    /// <summary>Whether a child takes room and is placed.</summary>
    protected static bool IsInLayout(SceneObject child) => child is { Active: true, Area: not null } && child.IsAlive();
}
