using Engine;

namespace Client;

/// <summary>Gives toys their shadow, if the quality of the picture allows it.</summary>
public sealed class CircleShadowSystem : Component
{
    static bool myEnableShadow = true;

    readonly HashSet<CircleNode> myNodes = [];

    public static CircleShadowSystem? Instance { get; private set; }

    public static bool EnableShadow
    {
        get => myEnableShadow;
        set
        {
            if (myEnableShadow == value) return;
            myEnableShadow = value;
            foreach (var node in Instance?.myNodes ?? []) node.Apply();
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
        node.Apply();
    }

    public void NotifyRemove(CircleNode node) => myNodes.Remove(node);
}

/// <summary>The shadow of a toy. The engine draws it, with a soft shade under the body, for all that casts one.</summary>
public sealed class CircleNode : Component
{
    bool myVisible = true;

    public List<MeshRenderer> myRenderers;

    protected override void WhenStarted() => CircleShadowSystem.Instance?.NotifyAdd(this);
    protected override void WhenDestroyed() => CircleShadowSystem.Instance?.NotifyRemove(this);

    public void SetVisible(bool visible)
    {
        myVisible = visible;
        Apply();
    }

    internal void Apply()
    {
        foreach (var renderer in myRenderers) renderer.CastsShadow = myVisible && CircleShadowSystem.EnableShadow;
    }
}
