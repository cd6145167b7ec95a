namespace Engine;

/// <summary>Sets the look of its object and all descendants, and whether they can be used.</summary>
public sealed class Group : Component, INeedsArea
{
    public float Opacity = 1;

    /// <summary>Whether the controls in the group can be used; otherwise they look disabled.</summary>
    public bool Interactable = true;

    /// <summary>The material for elements that have none of their own; null for the default.</summary>
    public Material? Material;

    /// <summary>Whether pointers can hit the object and its descendants; otherwise they pass through.</summary>
    public bool Target = true;
}
