namespace Engine;

/// <summary>Sets the opacity of its object and all descendants, and whether they can be used.</summary>
public sealed class Group : Component, INeedsArea
{
    public float Opacity = 1;

    /// <summary>Whether the controls in the group can be used; otherwise they look disabled.</summary>
    public bool Interactable = true;

    /// <summary>Whether pointers can hit the object and its descendants; otherwise they pass through.</summary>
    public bool Target = true;
}
