namespace Engine;

/// <summary>Draws its object for every camera that sees its layer.</summary>
public abstract class Renderer : Component
{
    static readonly List<Renderer> live = [];

    Material[] materials = [];
    bool ownsMaterials;
    long lastVisibleFrame = -2;

    /// <summary>All renderers at work.</summary>
    internal static List<Renderer> Live => live;

    /// <summary>The materials that the renderer shares with others. Setting them gives up its own ones.</summary>
    [Setting]
    public Material[] SharedMaterials
    {
        get => materials;
        set => (materials, ownsMaterials) = (value, false);
    }

    internal Material? SharedMaterial => materials.Length > 0 ? materials[0] : null;

    /// <summary>The renderer's own materials: the first call copies the shared ones.</summary>
    public Material[] Materials
    {
        get
        {
            if (!ownsMaterials) (materials, ownsMaterials) = ([.. materials.Select(material => new Material(material))], true);
            return materials;
        }
        set => (materials, ownsMaterials) = ([.. value], true);
    }

    /// <summary>The first of its own materials.</summary>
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

    /// <summary>Of things that one can see through, higher ones cover lower ones, however far away they are.</summary>
    public int SortingOrder;

    /// <summary>Whether any camera saw it in the last frame that was drawn. It needs no window.</summary>
    public bool IsVisible => lastVisibleFrame >= Time.Frame - 1;

    /// <summary>Raised when it comes into sight (true) or leaves it.</summary>
    public event Action<bool>? VisibleChanged;

    /// <summary>The box in the world that it fills.</summary>
    public abstract Bounds WorldBounds { get; }

    /// <summary>Adds what is to be drawn to the picture of a camera that sees it.</summary>
    internal abstract void Collect(CameraView view);

    protected internal override void WhenEnabled() => live.Add(this);

    protected internal override void WhenDisabled()
    {
        live.Remove(this);
        SetVisible(false);
    }

    bool wasVisible;

    internal void See() => lastVisibleFrame = Time.Frame;

    /// <summary>After all cameras: tells who has come into sight or left it.</summary>
    internal static void NotifyVisibility()
    {
        for (var i = live.Count - 1; i >= 0; i--)
            if (i < live.Count) live[i].SetVisible(live[i].lastVisibleFrame == Time.Frame);
    }

    void SetVisible(bool visible)
    {
        if (wasVisible == visible) return;
        wasVisible = visible;
        Loop.Raise(VisibleChanged, nameof(VisibleChanged), visible ? static handler => handler(true) : static handler => handler(false));
    }
}
