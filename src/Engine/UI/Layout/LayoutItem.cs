namespace Engine;

/// <summary>Options of an element for the layout that contains it.</summary>
public sealed class LayoutItem : Component, INeedsArea
{
    /// <summary>The size to reserve. If it is negative, the element's own size is used.</summary>
    public float Width = -1, Height = -1;

    /// <summary>Weight for dividing the free space among the elements; 0 to get none of it.</summary>
    public float Grow;

    /// <summary>Whether the layout leaves the element where it is.</summary>
    public bool Ignore;
}
