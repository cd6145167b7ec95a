namespace Engine;

/// <summary>Tells the layout above what to do with this element.</summary>
public sealed class LayoutItem : Component, INeedsArea
{
    /// <summary>The size to reserve; below 0 the element's own.</summary>
    public float Width = -1, Height = -1;

    /// <summary>The share of the free space that the element takes, against the others.</summary>
    public float Grow;

    /// <summary>Whether the layout leaves the element alone.</summary>
    public bool Ignore;
}
