using Engine;

namespace Client;

/// <summary>Draws a dark circle under each toy at quality levels that have no better shadows.</summary>
public sealed class CircleShadowSystem : Component
{
    static bool myEnableShadow;

    readonly HashSet<CircleNode> myNodes = [];

    public SceneObject? CirclePrefab;

    public static CircleShadowSystem? Instance { get; private set; }

    public static bool EnableShadow
    {
        get => myEnableShadow;
        set
        {
            if (myEnableShadow == value) return;
            foreach (var node in Instance?.myNodes ?? [])
                if (value) node.NotifyCreate();
                else node.NotifyDestroy();
            myEnableShadow = value;
        }
    }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void NotifyAdd(CircleNode node)
    {
        myNodes.Add(node);
        if (myEnableShadow) node.NotifyCreate();
    }

    public void NotifyRemove(CircleNode node) => myNodes.Remove(node);
}

/// <summary>Marks where a toy gets its circle shadow.</summary>
public sealed class CircleNode : Component
{
    SceneObject? myCircle;
    bool myVisible = true;

    public float scale = 0.3f;

    protected override void WhenStarted() => CircleShadowSystem.Instance?.NotifyAdd(this);
    protected override void WhenDestroyed() => CircleShadowSystem.Instance?.NotifyRemove(this);

    public void SetVisible(bool visible)
    {
        myVisible = visible;
        myCircle?.Active = visible;
    }

    public void NotifyCreate()
    {
        myCircle ??= CircleShadowSystem.Instance?.CirclePrefab?.Copy(Obj, circle => circle.LocalScale = new(scale, scale, 1));
        SetVisible(myVisible);
    }

    public void NotifyDestroy()
    {
        myCircle?.Destroy();
        myCircle = null;
    }
}
