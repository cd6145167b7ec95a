namespace Engine;

/// <summary>A component that draws its object for every camera that sees its layer.</summary>
public abstract class Renderer : Component
{
    static readonly List<Renderer> enabledRenderers = [];

    Material[] materials = [];
    bool ownsMaterials;
    long lastVisibleFrame = -2;

    /// <summary>All enabled renderers.</summary>
    internal static List<Renderer> All => enabledRenderers;

    /// <summary>The materials, which can be shared with other renderers. Setting them discards the renderer's own copies.</summary>
    [Setting]
    public Material[] SharedMaterials
    {
        get => materials;
        set => (materials, ownsMaterials) = (value, false);
    }

    internal Material? SharedMaterial => materials.Length > 0 ? materials[0] : null;

    /// <summary>The renderer's own materials. The first access copies the shared ones.</summary>
    public Material[] Materials
    {
        get
        {
            if (!ownsMaterials) (materials, ownsMaterials) = ([.. materials.Select(material => new Material(material))], true);
            return materials;
        }
        set => (materials, ownsMaterials) = ([.. value], true);
    }

    /// <summary>The first of the renderer's own materials.</summary>
    public Material? Material
    {
        get => Materials.FirstOrDefault();
        set
        {
            if (value == null) return;
            materials = materials.Length == 0 ? [value] : [.. materials];
            materials[0] = value;
            ownsMaterials = true;
        }
    }

    public bool CastsShadow = true;

    /// <summary>Drawing order among transparent objects. Higher ones cover lower ones, regardless of their distance.</summary>
    public int SortingOrder;

    /// <summary>Whether any camera saw the object in the last frame. Works without a window.</summary>
    public bool IsVisible => lastVisibleFrame >= Time.Frame - 1;

    /// <summary>Raised when the object becomes visible (true) or invisible (false).</summary>
    public event Action<bool>? VisibleChanged;

    /// <summary>The bounding box of the drawn object in the world.</summary>
    public abstract Bounds WorldBounds { get; }

    /// <summary>Adds everything that the renderer draws to the view of a camera that sees it.</summary>
    internal abstract void Collect(CameraView view);

    protected internal override void WhenEnabled() => enabledRenderers.Add(this);

    protected internal override void WhenDisabled()
    {
        enabledRenderers.Remove(this);
        SetVisible(false);
    }

    bool wasVisible;

    internal void MarkVisible() => lastVisibleFrame = Time.Frame;

    /// <summary>
    /// Raises <see cref="VisibleChanged"/> where visibility has changed. Called after all cameras have collected what they see.
    /// </summary>
    internal static void NotifyVisibility()
    {
        for (var i = enabledRenderers.Count - 1; i >= 0; i--)
            if (i < enabledRenderers.Count) enabledRenderers[i].SetVisible(enabledRenderers[i].lastVisibleFrame == Time.Frame);
    }

    void SetVisible(bool visible)
    {
        if (wasVisible == visible) return;
        wasVisible = visible;
        Loop.Raise(VisibleChanged, nameof(VisibleChanged), visible ? static handler => handler(true) : static handler => handler(false));
    }
}
