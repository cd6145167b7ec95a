/*
 * Keeps the set of registered nodes and a static switch, and passes each change of the switch on
 * to the nodes. A node that registers while the switch is on gets its circle at once.
 */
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
            // Without an instance this loops over nothing, but the value is still stored for nodes
            // that register later.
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
