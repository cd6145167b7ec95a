namespace Engine;

/// <summary>Governs its object and all below it: how much they cover, and whether pointers reach them.</summary>
public sealed class Group : Component, INeedsArea
{
    public float Opacity = 1;

    /// <summary>Whether controls below answer; else they look disabled.</summary>
    public bool Interactable = true;

    /// <summary>Whether pointers are caught here at all, rather than passing through.</summary>
    public bool Target = true;
}
