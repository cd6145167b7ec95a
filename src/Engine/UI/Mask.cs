namespace Engine;

/// <summary>Clips all descendants of its object to the object's rectangle, or to the shape of a sprite.</summary>
public sealed class Mask : Component, INeedsArea
{
    public Sprite? Shape;
}
