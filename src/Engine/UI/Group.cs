namespace Engine;

/// <summary>Controls the opacity of its object and everything below it, and whether pointers can hit them.</summary>
public sealed class Group : Component, INeedsArea
{
    public float Opacity = 1;

    /// <summary>Whether controls below can be used; otherwise they look disabled.</summary>
    public bool Interactable = true;

    /// <summary>Whether pointers can hit the object and everything below it; otherwise they pass through.</summary>
    public bool Target = true;
}
